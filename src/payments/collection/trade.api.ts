import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'
import { mapData, withLists } from '@/core/request'
import { flowStatus } from '@facts/money'
import type { Flow } from '../flow'
import type { Amount } from '../money'

export interface OrderClerk {
  id?: number
  clerkId: number
  clerkName: string
  departmentId?: number
  isMaster?: number
}

/**
 * The order that money is taken for, with its sums. "Arreas" and "Rreceived" are how the service spells them. What may be
 * missing stands in the order's row (`useOrderRow`).
 */
export interface TradeTitle extends OrderFacts {
  orderId: number
  orderNum: string
  customerId: number
  customerName: string
  receivables: Amount
  received?: Amount
  arrears: Amount
  deposit?: Amount
  beforeReceivables?: Amount
  beforeRreceived?: Amount
  beforeArreas?: Amount
  centerReceivables?: Amount
  centerReceived?: Amount
  centerArreas?: Amount
  afterReceivables?: Amount
  afterRreceived?: Amount
  afterArreas?: Amount
}

/** What an order's row tells of it, and the trade information only sometimes. */
export interface OrderFacts {
  growNum?: number
  allGrowNum?: number
  customerMobile?: string
  seryName?: string
  serviceName?: string
  serviceType?: number
  serviceTypeId?: number
  beginnerStoreId?: number
  discountAmount?: Amount
  orderClerks?: OrderClerk[]
}

/** `Trade` is what the stage sells: add-on sales, the deposits of a service order. */
export interface TradeInfo<Trade = unknown, Service = unknown> {
  title: TradeTitle
  capitalFlows: Flow[]
  tradeInfo: Trade[]
  serviceInfos?: Service[]
  scenics: { id: number; scenicName: string; growNum: number }[]
}

const statuses = { early: '1', late: '2', service: '3' }

export async function loadTradeInfo<Trade, Service = unknown>(
  stage: keyof typeof statuses,
  { orderId, growNum }: { orderId: number; growNum?: number },
) {
  const result = await erpApi.post<TradeInfo<Trade, Service>>('/sorvane/guest/payment/getTradeInfo', {
    orderId,
    growNum,
    status: statuses[stage],
  })
  const filled = withLists(result, 'capitalFlows', 'tradeInfo', 'serviceInfos', 'scenics', 'orderClerks')
  return mapData(filled, withOrder({ capitalFlows: [], tradeInfo: [], scenics: [] }))
}

/** Fills up the lists that didn't come. Without an order there is nothing to take money for. */
export const withOrder =
  <Lists extends object>(blank: Lists) =>
  <Info extends { title: TradeTitle }>(info: Info): Info => ({
    ...blank,
    ...info,
    title: { ...info.title, orderNum: info.title.orderNum },
  })

/** Where codes go, and the search for cards begins. */
export async function mobileOf({ customerId, customerMobile }: Pick<TradeTitle, 'customerId' | 'customerMobile'>) {
  if (customerMobile) return customerMobile
  const result = await erpApi.get<{ mobile?: string | null } | null>(
    '/sorvane/erpOrder/getCustomerById',
    { customerId },
    { quiet: true },
  )
  return (result.ok && result.data?.mobile) || ''
}

const removal = (path: string, { id }: Flow, { growNum }: RoundKey) =>
  erpApi.post(`/sorvane/guest/payment/${path}`, { id, growNum })

export const removeMiddleFlow = (flow: Flow, round: RoundKey) => removal('deleteCenterFlow', flow, round)

/** For dialogs that list the money of several stages. */
export function removeFlow(flow: Flow, round: RoundKey) {
  if (flow.status === flowStatus.late) return removal('delAfterFlow', flow, round)
  const isMiddle = [flow.status, Number(flow.collectionTypeId)].includes(flowStatus.middle)
  return isMiddle ? removeMiddleFlow(flow, round) : removal('delBeforeFlow', flow, round)
}
