import { erpApi } from '@/common/apis'
import { flowStatus } from '@facts/money'
import type { OrderClerk, TradeInfo } from '../collection/trade.api'
import type { CollectionBody } from '../collection/useCollection'
import type { Flow } from '../flow'
import type { PaidLine, ServiceLine } from '../paid-lines/paidLines.api'
import type { SentShare } from '../shares/sentShares'

/** A service that is paid; the `id` is that of its trade record. */
export interface ServiceProduct extends ServiceLine {
  serviceId: number
}

/** Money of a service order that no service names: a deposit, which is held for the customer, above all. */
export type Deposit = Pick<
  Flow,
  'id' | 'collectionTypeId' | 'collectionType' | 'received' | 'payMethodId' | 'payMethod' | 'payeeId' | 'payee'
> &
  Partial<Pick<Flow, 'remark'>> & { collectedTypeId: number; createTime: string; orderClerks?: OrderClerk[] | null }

export const isDeposit = ({ collectedTypeId }: Deposit) => Number(collectedTypeId) === flowStatus.deposit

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

const call = (path: string, body: object) => erpApi.post(`/sorvane/guest/payment/${path}`, body)

export function saveServicePayment(payment: ServicePaymentBody) {
  if (!payment.orderServices) return call('servicePay', payment)
  return call(payment.id ? 'servicePayProductEdit' : 'servicePayProduct', payment)
}
export const removeServicePayment = ({ id }: Flow) => call('deleteServicePay', { id })
export const removeProduct = ({ id }: ServiceProduct) => call('deleteProductTrade', { id })

export const saveDeposit = (deposit: ServicePaymentBody) => call('depositPayment', deposit)
/** The money is there already: no card is charged again. */
export const convertDeposit = ({ id }: Deposit, payment: ServicePaymentBody) =>
  call('depositToBefore', { ...payment, tradeId: id, storeId: undefined, memberId: undefined })
export const returnDeposit = ({ id }: Deposit) => call('backDeposit', { id })
