import { roundKeyOf, type OrderRow } from '@/common/order-lists'
import { useEarlyPayment, useLatePayment } from '..'

export interface PaymentAction {
  text: string
  right: string
  isDanger?: boolean
  /** On every row unless given. */
  isOffered?: (row: OrderRow) => boolean
  run: (row: OrderRow) => unknown
}

/** The buttons of a row, by the kind of its order. */
export function usePaymentActions(reload: () => unknown): Record<'shooting' | 'service', PaymentAction[]> {
  const takeEarlyPayment = useEarlyPayment()
  const takeLatePayment = useLatePayment()

  /** Money may have moved, however the dialog was closed. */
  const thenReload = (open: (row: OrderRow) => Promise<unknown>) => async (row: OrderRow) => {
    await open(row)
    await reload()
  }

  return {
    shooting: [
      {
        text: '前期收款',
        right: 'theGuestPayment_beforePay',
        isOffered: ({ growNum }) => Number(growNum) === 1,
        run: thenReload((row) => takeEarlyPayment(roundKeyOf(row))),
      },
      {
        text: '后期收款',
        right: 'theGuestPayment_afterPay',
        run: thenReload((row) => takeLatePayment(roundKeyOf(row))),
      },
    ],
    service: [],
  }
}
