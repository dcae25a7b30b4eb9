import { callApi, post, erpApi } from '@/core/request'
import type { CollectionBody } from '../collection/useCollection'
import type { OrderRound } from '../flow'

export const saveEarlyPayment = (payment: CollectionBody & OrderRound & { customerId: number }) =>
  callApi(erpApi, post(`/sorvane/guest/payment/${payment.id ? 'beforePaymentEdit' : 'beforePayment'}`, payment))
