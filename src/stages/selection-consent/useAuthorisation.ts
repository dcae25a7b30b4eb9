import { stageIs } from '@/common/order-lists'
import { selectStatusNow } from '@/common/rounds'
import { useAnswer } from '@/core/blocks'
import type { StageRow } from '../stages'
import { loadReselectRule } from './consent.api'

export interface Authorisation {
  /** How far the selection is by now: the row may be old. */
  selectStatus: string | number
  /** The store wants a manager's account for finished selections. */
  isGuarded: boolean
  /** What that account has given, where it was needed. */
  token?: string
}

/** The gate before any change of a round's selection, whichever list makes it; undefined when it stays shut. */
export function useAuthorisation() {
  const askManager = useAnswer(() => import('./ManagerAccount.vue'))

  return async (row: StageRow): Promise<Authorisation | undefined> => {
    const [rule, selectStatus] = await Promise.all([loadReselectRule(), selectStatusNow(row)])
    if (!rule.ok || selectStatus === undefined) return undefined
    const isGuarded = rule.data
    if (!isGuarded || !stageIs(selectStatus, 'done')) return { selectStatus, isGuarded }
    const token = await askManager({ customerName: row.customerName })
    return token === undefined ? undefined : { selectStatus, isGuarded, token }
  }
}
