import { checkOpenMoney } from '@/common/openMoney'
import { handOver, roundKeyOf, type OrderRow } from '@/common/order-lists'
import { useAnswer } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { whileBusy } from '@/core/presses'
import { waitsForShooting } from './rephotograph.api'

/** Sends a round back to be shot again; true when that was done. `status` is the list's code among the `remarkSteps`. */
export function useRephotograph(status: string) {
  const openDialog = useAnswer(() => import('./RephotographDialog.vue'))

  return async (row: Pick<OrderRow, 'orderId' | 'growNum' | 'orderNum' | 'photographerStatus'>) => {
    if (waitsForShooting(row)) {
      toast.warning('该订单还未拍摄，无需重拍')
      return false
    }
    handOver(row.orderNum)
    const money = await whileBusy(() => checkOpenMoney(row))
    if (!money) return false
    if (money.isOpen && !(await ask(`订单号:${money.orders}；存在订单款项未结清，是否继续重拍 ?`))) return false
    return (await openDialog({ round: roundKeyOf(row), orderNum: row.orderNum, status })) === true
  }
}
