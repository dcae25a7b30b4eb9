import type { ServiceOrderRow } from '@/common/order-lists'
import type { Page } from '@/core/blocks'
import { callApi, mapData, post, erpApi } from '@/core/request'
import type { TradeInfo } from '../collection/trade.api'
import type { CollectionBody } from '../collection/useCollection'
import type { Flow } from '../flow'
import type { PaidLine, ServiceLine } from '../paid-lines/paidLines.api'
import type { SentShare } from '../shares/sentShares'

/** A service that is paid; the `id` is that of its trade record. */
export interface ServiceProduct extends ServiceLine {
  serviceId: number
}

/** Money that is held for the customer and pays nothing yet. */
export type Deposit = Pick<
  Flow,
  'id' | 'collectionTypeId' | 'collectionType' | 'received' | 'payMethodId' | 'payMethod' | 'payeeId' | 'payee'
> &
  Partial<Pick<Flow, 'memberId' | 'remark'>> & { collectedTypeId: number; createTime: string }

export type ServiceTrade = TradeInfo<Deposit, ServiceProduct>

export type ServicePaymentBody = Omit<CollectionBody, 'storeId'> & {
  orderId: number
  customerId: number
  /** None where a deposit is converted: the money stays where it is. */
  storeId?: number
  /** The deposit that is converted. */
  tradeId?: number | null
  orderServices?: (Omit<PaidLine, 'received'> & { achievements: SentShare[] })[]
}

const call = (path: string, body: object) => callApi(erpApi, post(`/sorvane/guest/payment/${path}`, body))

/** The orders of that number as they are listed: only there a service order says what it is about. */
export async function findServiceOrders(queryParams: string) {
  const request = post('/sorvane/guest/payment/getServiceList', { queryParams, pageNumber: 1, pageSize: 10 })
  return mapData(await callApi<Page<ServiceOrderRow>>(erpApi, request, { quiet: true }), ({ content }) => content)
}

export function saveServicePayment(payment: ServicePaymentBody) {
  if (!payment.orderServices) return call('servicePay', payment)
  return call(payment.id ? 'servicePayProductEdit' : 'servicePayProduct', payment)
}
export const removeServicePayment = ({ id }: Flow) => call('deleteServicePay', { id })
export const removeProduct = ({ id }: ServiceProduct) => call('deleteProductTrade', { id })

export const saveDeposit = (deposit: ServicePaymentBody) => call('depositPayment', deposit)
export const convertDeposit = ({ id }: Deposit, payment: ServicePaymentBody) =>
  call('depositToBefore', { ...payment, tradeId: id, storeId: undefined })
export const returnDeposit = ({ id }: Deposit) => call('backDeposit', { id })
