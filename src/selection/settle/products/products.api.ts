import type { PickedProduct } from '@/common/products'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { selectionCall } from '../result.api'

export const addProducts = (round: RoundKey, products: PickedProduct[]) =>
  selectionCall('addPickProducts', {
    ...roundKeyOf(round),
    products: products.map(({ id, productName, productPrice, pnumber, remark }) => ({
      productId: id,
      productName,
      productPrice,
      pnumber,
      remark,
      source: '加挑',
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
    source: '升级',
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
