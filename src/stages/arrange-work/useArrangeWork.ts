import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'

/** Arranges the work of the ticked rows, and loads the list again afterwards: `arrangeWork(ticked)`. */
export function useArrangeWork(list: { reload: () => unknown }) {
  const open = useAnswer(() => import('./ArrangeWork.vue'))
  return async (rows: readonly RoundKey[]) => {
    if (!rows.length) return void toast.warning('请选择订单')
    // a list of products has several rows of one round
    const rounds = new Map(rows.map((row) => [`${row.orderId}/${row.growNum}`, roundKeyOf(row)]))
    await open({ rounds: [...rounds.values()] })
    await list.reload()
  }
}
