import { callApi, post, erpApi, withLists } from '@/core/request'
import { flowStatus, type Flow } from '../flow'
import type { Amount } from '../money'

/** The round that money is taken for, with its sums. "Arreas" and "Rreceived" are how the service spells them. */
export interface TradeTitle {
  orderId: number
  growNum: number
  allGrowNum: number
  orderNum: string
  customerId: number
  customerName: string
  customerMobile: string
  seryName: string
  serviceType: number
  serviceTypeId: number
  beginnerStoreId: number
  orderClerks: { id: number; clerkId: number; clerkName: string; departmentId: number; isMaster: number }[]
  discountAmount: Amount
  receivables: Amount
  received: Amount
  arrears: Amount
  deposit: Amount
  beforeReceivables: Amount
  beforeRreceived: Amount
  beforeArreas: Amount
  centerReceivables: Amount
  centerReceived: Amount
  centerArreas: Amount
  afterReceivables: Amount
  afterRreceived: Amount
  afterArreas: Amount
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
  const request = post('/sorvane/guest/payment/getTradeInfo', { orderId, growNum, status: statuses[stage] })
  const result = await callApi<TradeInfo<Trade, Service>>(erpApi, request)
  return withLists(result, 'capitalFlows', 'tradeInfo', 'serviceInfos', 'scenics', 'orderClerks')
}

const removalPaths: Record<number, string | undefined> = {
  [flowStatus.late]: 'delAfterFlow',
  [flowStatus.middle]: 'deleteCenterFlow',
  [flowStatus.otherIncome]: 'deleteOtherPayment',
}

export const removeFlow = ({ id, growNum, status }: Flow) =>
  callApi(erpApi, post(`/sorvane/guest/payment/${removalPaths[status] ?? 'delBeforeFlow'}`, { id, growNum }))
