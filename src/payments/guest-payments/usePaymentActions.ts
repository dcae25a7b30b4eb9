import { handOver, roundKeyOf, type ServiceOrderRow } from '@/common/order-lists'
import { useAnswer } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import { useEarlyPayment, useLatePayment, useMiddlePayment, useServicePayment } from '..'
import type { RefundKind } from '../refund/refund.api'

/** The buttons of a row, by the kind of its order. */
export function usePaymentActions(reload: () => unknown): Record<'shooting' | 'service', RowAction<ServiceOrderRow>[]> {
  const takeEarlyPayment = useEarlyPayment()
  const takeMiddlePayment = useMiddlePayment()
  const takeServicePayment = useServicePayment()
  const takeLatePayment = useLatePayment()

  /** Money may have moved, however the dialog was closed. */
  const thenReload = (open: (row: ServiceOrderRow) => Promise<unknown>) => async (row: ServiceOrderRow) => {
    await open(row)
    await reload()
  }

  const openRefund = useAnswer(() => import('../refund/RefundDialog.vue'))
  /** A cashier who gives back one kind of money often goes on with it. */
  let lastKind: RefundKind | undefined
  const refund: RowAction<ServiceOrderRow> = {
    text: '退款',
    right: 'theGuestPayment_refund',
    isDanger: true,
    run: thenReload((order) => {
      handOver(order.orderNum)
      return openRefund({ order, firstKind: lastKind, onKind: (kind) => (lastKind = kind) })
    }),
  }

  return {
    shooting: [
      {
        text: '前期收款',
        right: 'theGuestPayment_beforePay',
        shown: ({ growNum }) => Number(growNum) === 1,
        run: thenReload(({ orderId }) => takeEarlyPayment({ orderId })),
      },
      {
        text: '中期收款',
        right: 'theGuestPayment_metaphasePay',
        run: thenReload((row) => takeMiddlePayment(roundKeyOf(row))),
      },
      {
        text: '后期收款',
        right: 'theGuestPayment_afterPay',
        run: thenReload((row) => takeLatePayment(roundKeyOf(row))),
      },
      refund,
    ],
    service: [
      {
        text: '订单收款',
        right: 'theGuestPayment_servicePay',
        run: thenReload((row) => {
          handOver(row.orderNum)
          return takeServicePayment({ orderId: row.orderId })
        }),
      },
      refund,
    ],
  }
}
