import type { List } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { CallResult } from '@/core/request'

/**
 * For what the service would add a second time if it were sent again. When an answer gets lost the list is looked at,
 * at once and again before the next try: a new row that fits is the one that was sent. True when it is there.
 */
export function useSingleAdding<Row>(list: List<Row>, idOf: (row: Row) => number) {
  let unanswered: { knownIds: number[] } | undefined

  function hasArrived(fits: (row: Row) => boolean) {
    const { knownIds } = unanswered ?? {}
    if (!knownIds || !list.rows.some((row) => !knownIds.includes(idOf(row)) && fits(row))) return false
    unanswered = undefined
    toast.success('刚才的添加已经生效')
    return true
  }

  return async function add(send: () => Promise<CallResult<unknown>>, fits: (row: Row) => boolean) {
    if (unanswered || list.failed) {
      await list.reload()
      if (list.failed) return false
      if (hasArrived(fits)) return true
    }
    const knownIds = list.rows.map(idOf)
    const result = await send()
    unanswered = !result.ok && result.why === 'failed' ? { knownIds } : undefined
    if (result.ok) toast.success(result.msg || '添加成功')
    if (result.ok || unanswered) await list.reload()
    return result.ok || hasArrived(fits)
  }
}
