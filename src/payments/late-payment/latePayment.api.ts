import { callApi, post, erpApi } from '@/core/request'
import type { CollectionBody } from '../collection/useCollection'
import type { Flow, OrderRound } from '../flow'

export const saveLatePayment = (payment: CollectionBody & OrderRound & Pick<Flow, 'customerId' | 'tradeId'>) =>
  callApi(erpApi, post(`/sorvane/guest/payment/${payment.id ? 'afterPaymentEdit' : 'afterPayment'}`, payment))
