import { erpApi } from '@/common/apis'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { mapData, withLists } from '@/core/request'
import type { AddOnSale } from '@/payments'
import { productSources } from '@facts/orders'

type Count = number | string | null
type Moment = string | null

interface UnchargedProduct {
  detailId: number
  productName: string
  /** Null where it isn't known. */
  price: Count
}

/** What was agreed at the selection of one round, with its figures. */
export interface SelectionResult
  extends
    Record<`${'refiner' | 'designer' | 'rong' | 'duibi' | 'paiban'}Count` | 'refinedNum', Count>,
    Record<`look${'Refiner' | 'Designer'}${'Start' | 'End'}Date`, Moment>,
    Record<`look${'Refiner' | 'Designer'}SubId`, number | null>,
    Record<'bookingPickUp' | 'designerDate' | 'takedTime', Moment> {
  tSorvaneRemarks: string | null
  customerName: string
  /** What she has bought on top, and nobody has asked money for: the price of a product, or what an upgrade costs more. */
  uncharged: UnchargedProduct[]
  /** What the add-ons of the round cost. */
  addMoneyCount: Count
  arrears: Count
  /** Photos in all, those beyond the package, and those for 入底 and 入册. */
  imgTotal: Count
  addImgCount: Count
  imgAddDiCount: Count
  imgAddCeCount: Count
}

export const selectionCall = <T>(name: string, body: object, how?: { quiet: true }) =>
  erpApi.post<T>(`/sorvane/selectedFilm/${name}`, body, how)

export const loadSales = (of: Partial<RoundKey>, how?: { quiet: true }) =>
  selectionCall<AddOnSale[] | null>('getPickOrderTrades', of, how)

/**
 * What the order's lines say of it to services that don't tell. A product is taken for charged where a sale names it, or
 * costs as much under other words.
 */
async function loadUncharged(round: RoundKey, { rounds }: SettledOrder): Promise<UnchargedProduct[] | undefined> {
  const found = await loadSales(roundKeyOf(round), { quiet: true })
  // nobody is reminded of sales that they may not see, and the selection can be ended without them
  if (!found.ok) return found.why === 'refused' ? [] : undefined
  const sales = (found.data ?? []).map(({ addProduct, productName, receivables }) => ({
    text: addProduct || productName || '',
    receivables: Number(receivables),
    namesOne: false,
  }))
  function isNamed({ productName }: OrderLine) {
    const sale = sales.find(({ text }) => text.includes(productName))
    if (sale) Object.assign(sale, { text: sale.text.replace(productName, ''), namesOne: true })
    return Boolean(sale)
  }
  function isPaidLike({ productPrice }: OrderLine) {
    const place = sales.findIndex(({ receivables, namesOne }) => !namesOne && receivables === Number(productPrice))
    if (place >= 0) sales.splice(place, 1)
    return place >= 0
  }
  return rounds
    .filter(({ growNum }) => Number(growNum) === round.growNum)
    .flatMap(({ products }) => products)
    .filter(({ source }) => source === productSources.boughtOnTop || source === productSources.upgraded)
    .filter((line) => !isNamed(line))
    .filter((line) => !isPaidLike(line))
    .map(({ id: detailId, productName, productPrice, source }) => ({
      detailId,
      productName,
      // of an upgrade only the difference is paid
      price: source === productSources.upgraded ? null : productPrice,
    }))
}

/** With the order, which a colleague may have changed as well. Nothing where the service has no result. */
export async function loadResult(round: RoundKey) {
  type Told = Omit<SelectionResult, 'uncharged'> & { uncharged?: UnchargedProduct[] | null }
  const [order, told] = await Promise.all([
    loadOrder(round.orderId),
    selectionCall<Told | null>('getSelectedFilmInfo', roundKeyOf(round)),
  ])
  if (!order.ok || !told.ok || !told.data) return undefined
  const uncharged = told.data.uncharged ?? (await loadUncharged(round, order.data))
  return uncharged && { order: order.data, info: { ...told.data, uncharged } }
}

export const saveResult = (result: object) => selectionCall('saveSelectInfo', result)

/** The service wants the slash. */
export const endSelection = (result: object, completeStatus: number) =>
  selectionCall('selectEnd/', { ...result, completeStatus })

export interface OrderLine {
  id: number
  productName: string
  /** The product that an upgrade has replaced. */
  beforeProductName?: string | null
  productPrice: Count
  productNum: Count
  /** Its size, material and the like. */
  pNumber: string | null
  remark: string | null
  source: string
  isReceipt?: number
  arrearsStatus?: boolean
}

interface OrderInfo {
  order: { orderNum: string; storeId: number; seryId: number; seryName: string; seryPrice: Count }
  orderGrowScenics: { growNum: number }[]
  orderGrowProducts: { growNum: number; timeName: string; products?: OrderLine[] }[]
}

export async function loadOrder(orderId: number) {
  const result = await erpApi.post<OrderInfo>('/sorvane/erpOrder/getOrderInfo', { orderId })
  const info = withLists(result, 'orderGrowScenics', 'orderGrowProducts', 'products')
  return mapData(info, ({ order, orderGrowScenics, orderGrowProducts }) => ({
    ...order,
    growNums: orderGrowScenics.map(({ growNum }) => growNum),
    rounds: orderGrowProducts.map((round) => ({ ...round, products: round.products ?? [] })),
  }))
}
export type SettledOrder = Extract<Awaited<ReturnType<typeof loadOrder>>, { ok: true }>['data']
