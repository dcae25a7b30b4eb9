import type { List } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'

/**
 * For a decision on rows of a list that may have stood there for a while: what it returns loads them again, and is true
 * when they still are what the user sees. If not, it says so, and the next try is about the new ones.
 */
export function unchangedRows<Row extends { id: number }>(
  list: Pick<List<Row>, 'rows' | 'failed' | 'refresh'>,
  rows: readonly Row[],
) {
  // one that has left the list isn't what it was; ticked ones of other pages stand nowhere, before and after
  const look = () => rows.map((row) => list.rows.find(({ id }) => id === row.id))
  let seen = look()
  return async () => {
    await list.refresh()
    if (list.failed) return false // nobody knows what they are now
    const now = look()
    const areSame = isEqual(now, seen)
    seen = now
    if (!areSame) toast.warning('记录刚刚有了变动，本次尚未提交。请核对后再操作')
    return areSame
  }
}
