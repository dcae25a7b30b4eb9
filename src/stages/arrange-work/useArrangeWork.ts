import { useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { ListedRound } from './arrangeWork.api'

/** Arranges the work of the ticked rows, and loads the list again afterwards: `arrangeWork(ticked)`. */
export function useArrangeWork(list: { reload: () => unknown }) {
  const open = useAnswer(() => import('./ArrangeWork.vue'))
  return async (rows: readonly ListedRound[]) => {
    if (!rows.length) return void toast.warning('请选择订单')
    // a list of products has several rows of one round
    const rounds = new Map(rows.map((row) => [`${row.orderId}/${row.growNum}`, row]))
    await open({ rounds: [...rounds.values()] })
    await list.reload()
  }
}
