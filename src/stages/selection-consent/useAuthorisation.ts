import { stageIs } from '@/common/order-lists'
import { useAnswer } from '@/core/blocks'
import type { StageRow } from '../stages'
import { loadReselectRule } from './consent.api'

export interface Authorisation {
  /** The store wants a manager's account for finished selections. */
  isGuarded: boolean
  /** What that account has given, where it was needed. */
  token?: string
}

/** The gate before any change of a row's selection, whichever list makes it; undefined when it stays shut. */
export function useAuthorisation() {
  const askManager = useAnswer(() => import('./ManagerAccount.vue'))

  return async ({ selectStatus, customerName }: StageRow): Promise<Authorisation | undefined> => {
    const rule = await loadReselectRule()
    if (!rule.ok) return undefined
    if (!rule.data || !stageIs(selectStatus, 'done')) return { isGuarded: rule.data }
    const token = await askManager({ customerName })
    return token === undefined ? undefined : { isGuarded: true, token }
  }
}
