import { erpApi } from '@/common/apis'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { mapData, withLists } from '@/core/request'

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

export const selectionCall = <T>(name: string, body: object) => erpApi.post<T>(`/sorvane/selectedFilm/${name}`, body)

export const loadResult = (round: RoundKey) => selectionCall<SelectionResult>('getSelectedFilmInfo', roundKeyOf(round))

export const saveResult = (result: object) => selectionCall('saveSelectInfo', result)

/** The service wants the slash. */
export const endSelection = (result: object, completeStatus: number) =>
  selectionCall('selectEnd/', { ...result, completeStatus })

/** The `source` of a product that never came with the package. */
export const boughtOnTop = '加挑'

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
}

interface OrderInfo {
  order: { seryId: number; seryName: string; seryPrice: Count }
  orderGrowScenics: { growNum: number }[]
  orderGrowProducts: { timeName: string; products?: OrderLine[] }[]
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
