import { erpApi } from '@/common/apis'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { mapData, withLists } from '@/core/request'
import type { AddOnSale } from '@/payments'
import { productSources } from '@facts/orders'

type Count = number | string | null
type Moment = string | null

export interface UnchargedProduct {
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
  /**
   * What she has bought on top, and nobody has asked money for: the price of a product, or what an upgrade costs more. Not
   * every service tells.
   */
  uncharged?: UnchargedProduct[] | null
  /** What the add-ons of the round cost. */
  addMoneyCount: Count
  arrears: Count
  /** Photos in all, those beyond the package, and those for 入底 and 入册. */
  imgTotal: Count
  addImgCount: Count
  imgAddDiCount: Count
  imgAddCeCount: Count
}

export const selectionCall = <T>(name: string, body: object) => erpApi.post<T>(`/sorvane/selectedFilm/${name}`, body)

export const loadSales = (of: Partial<RoundKey>) => selectionCall<AddOnSale[] | null>('getPickOrderTrades', of)

/** With the order, which a colleague may have changed as well. Nothing where the service has no result. */
export async function loadResult(round: RoundKey) {
  const [order, told] = await Promise.all([
    loadOrder(round.orderId),
    selectionCall<SelectionResult | null>('getSelectedFilmInfo', roundKeyOf(round)),
  ])
  return order.ok && told.ok && told.data ? { order: order.data, info: told.data } : undefined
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

/** All that the customer has bought on top in one round, whoever has paid for it. Of an upgrade only the difference is paid. */
export const boughtOnTop = (order: SettledOrder, growNum: number): UnchargedProduct[] =>
  order.rounds
    .filter((round) => Number(round.growNum) === growNum)
    .flatMap(({ products }) => products)
    .filter(({ source }) => source === productSources.boughtOnTop || source === productSources.upgraded)
    .map(({ id: detailId, productName, productPrice, productNum, source }) => {
      const isKnown = source === productSources.boughtOnTop && String(productPrice ?? '') !== ''
      return { detailId, productName, price: isKnown ? Number(productPrice) * (Number(productNum) || 1) : null }
    })
