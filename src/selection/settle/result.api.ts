import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { callApi, mapData, post, erpApi, withLists } from '@/core/request'

type Count = number | string | null
type Moment = string | null

interface UnchargedProduct {
  detailId: number
  productName: string
  price: number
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
  /** How far the selection is now: one from which all photos were taken out has to be completed again. */
  selectStatus?: number
  /** What she has bought on top, and nobody has asked money for: the price of a product, or what an upgrade costs more. */
  uncharged: UnchargedProduct[] | null
  /** What the add-ons of the round cost. */
  addMoneyCount: Count
  arrears: Count
  /** Photos in all, those beyond the package, and those for 入底 and 入册. */
  imgTotal: Count
  addImgCount: Count
  imgAddDiCount: Count
  imgAddCeCount: Count
}

export const selectionCall = <T>(name: string, body: object) =>
  callApi<T>(erpApi, post(`/sorvane/selectedFilm/${name}`, body))

export const loadResult = (round: RoundKey) => selectionCall<SelectionResult>('getSelectedFilmInfo', roundKeyOf(round))

export const saveResult = (result: object) => selectionCall('saveSelectInfo', result)

/** The service wants the slash. */
export const endSelection = (result: object, completeStatus: number) =>
  selectionCall('selectEnd/', { ...result, completeStatus })

export interface OrderLine {
  id: number
  productName: string
  productPrice: Count
  productNum: Count
  pNumber: string
  source: string
}

interface OrderInfo {
  order: { allGrowNum: number; seryName: string; seryPrice: Count }
  orderGrowProducts: { timeName: string; products: OrderLine[] }[]
}

export async function loadOrder(orderId: number) {
  const result = await callApi<OrderInfo>(erpApi, post('/sorvane/erpOrder/getOrderInfo', { orderId }))
  return mapData(withLists(result, 'orderGrowProducts', 'products'), ({ order, orderGrowProducts }) => ({
    ...order,
    rounds: orderGrowProducts,
  }))
}
export type SettledOrder = Extract<Awaited<ReturnType<typeof loadOrder>>, { ok: true }>['data']
