import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'
import type { CollectionBody } from '../collection/useCollection'

export const saveEarlyPayment = (payment: CollectionBody & RoundKey & { customerId: number }) =>
  erpApi.post(`/sorvane/guest/payment/${payment.id ? 'beforePaymentEdit' : 'beforePayment'}`, {
    ...payment,
    collectionTypeObj: payment.collectionType,
  })
