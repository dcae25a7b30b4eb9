import { placedName } from '@/common/photos'
import type { PickedProduct } from '@/common/products'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { mapData, type CallResult } from '@/core/request'
import { productSources } from '@facts/orders'
import { loadSelectionProducts, type SelectionProduct } from '../../selectionProducts'
import { isIn, listView, orders } from '../../window/views'
import { loadOrder, selectionCall, type OrderLine } from '../result.api'
import type { SettledRound } from '../settlement'

/** 入底 and 入册 are no lines of the order. */
export interface SettledProduct extends SelectionProduct, Partial<Omit<OrderLine, 'id' | 'productName'>> {
  /** Of the films and photos that are picked into it. */
  fileNames: string[]
}

export const lineOf = ({ rounds }: { rounds: { products: OrderLine[] }[] }, detailId: number) =>
  rounds.flatMap(({ products }) => products).find(({ id }) => id === detailId)

/** The products of a round, as its order has them, and what is picked into them. */
export async function loadSettledProducts({
  selectImgStatus: source,
  ...round
}: SettledRound): Promise<CallResult<SettledProduct[]>> {
  const [products, order, photos] = await Promise.all([
    loadSelectionProducts(round),
    loadOrder(round.orderId),
    listView({ kind: 'all' }, { round: roundKeyOf(round), source, sort: orders.opening, isAfresh: 1 }),
  ])
  if (!order.ok) return order as CallResult<never>
  if (!photos.ok) return photos as CallResult<never>
  const filmsFirst = photos.data.toSorted((one, other) => other.kind.localeCompare(one.kind))
  return mapData(products, (rows) =>
    (rows ?? []).map((row) => ({
      ...lineOf(order.data, row.detailId),
      ...row,
      fileNames: filmsFirst
        .filter((photo) => isIn(photo, row.detailId))
        .map(({ name, shownFolder }) => placedName({ imgName: name, folder: shownFolder })),
    })),
  )
}

export const addProducts = (round: RoundKey, products: PickedProduct[]) =>
  selectionCall('addPickProducts', {
    ...roundKeyOf(round),
    products: products.map(({ id, productName, productPrice, pnumber, remark }) => ({
      productId: id,
      productName,
      productPrice,
      pnumber,
      remark,
      source: productSources.boughtOnTop,
      productNum: 1,
      orderId: round.orderId,
    })),
  })

/** The service reads two styles of names in it. */
export const upgradeProduct = ({ orderId, growNum }: RoundKey, delDetailId: number, product: PickedProduct) =>
  selectionCall('upgradeProduct', {
    delDetailId,
    productId: product.id,
    store_id: product.storeId,
    order_id: orderId,
    product_name: product.productName,
    product_price: product.productPrice,
    source: productSources.upgraded,
    num: 1,
    growNum,
    pnumber: product.pnumber,
    remark: product.remark,
  })

export const removeProducts = (round: RoundKey, delDetailIds: number[]) =>
  selectionCall('delAddPickProducts', { ...roundKeyOf(round), delDetailIds })

export const emptyProducts = (round: RoundKey, detailIds: number[]) =>
  selectionCall('reSelect', { ...roundKeyOf(round), detailIds })

export const moveToNextRound = ({ growNum }: RoundKey, detailIds: number[]) =>
  selectionCall('switchNext', { detailIds, growNum })

export type ProductNote = 'pNumber' | 'remark'
export const saveProductNote = (detailId: number, field: ProductNote, text: string) =>
  selectionCall('updateProductNote', { detailId, field, text })
