import { callApi, post, requestErpApi } from '@/core/request'
import type { CollectionBody } from '../collection/useCollection'
import type { Flow, OrderRound } from '../flow'

export const saveLatePayment = (payment: CollectionBody & OrderRound & Pick<Flow, 'customerId' | 'tradeId'>) =>
  callApi(requestErpApi, post(`/sorvane/guest/payment/${payment.id ? 'afterPaymentEdit' : 'afterPayment'}`, payment))
