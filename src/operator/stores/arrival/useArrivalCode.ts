import { useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { whileBusy } from '@/core/presses'
import type { FranchiseStore } from '../stores.api'
import { loadLink, loadSetting } from './arrival.api'

/** Shows the code of a store that has somebody in charge of it. */
export function useArrivalCode() {
  const show = useAnswer(() => import('./ArrivalCode.vue'))

  const linkOf = (store: FranchiseStore) =>
    whileBusy(async () => {
      const setting = await loadSetting(store.id)
      if (!setting.ok) return undefined
      if (!setting.data?.arrivalCodeExploiter) return void toast.error('请先设置二维码信息')
      const link = await loadLink(store.id)
      return link.ok ? link.data : undefined
    })

  return async (store: FranchiseStore) => {
    const link = await linkOf(store)
    if (link) await show({ link })
  }
}
