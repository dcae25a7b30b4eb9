import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'
import type { CollectionBody } from '../collection/useCollection'
import type { Flow } from '../flow'

export const saveLatePayment = (payment: CollectionBody & RoundKey & Pick<Flow, 'customerId' | 'tradeId'>) =>
  erpApi.post(`/sorvane/guest/payment/${payment.id ? 'afterPaymentEdit' : 'afterPayment'}`, payment)
