import { shallowRef } from 'vue'
import type { List } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import type { CallResult } from '@/core/request'

/** What was sent and may have been added: the texts of its rows, and the rows that were there before. */
export interface Unanswered {
  texts: string[]
  knownIds: number[]
}

interface Rows<Row> {
  idOf: (row: Row) => number
  /** Tells it from others, as far as its request names it. */
  textOf: (row: Row) => string
}

const arrived = '刚才的添加已经生效'

/**
 * For what the service would add a second time if it were sent again. When an answer gets lost the list is looked at,
 * at once and again before the next try: a new row that fits is the one that was sent. `left` is what a window that
 * died was waiting for.
 */
export function useSingleAdding<Row>(list: List<Row>, { idOf, textOf }: Rows<Row>, left?: Unanswered) {
  const unanswered = shallowRef(left)

  /** True when the list shows that these rows have arrived. Others that have are told of, too. */
  function hasArrived(wanted: string[]) {
    const { texts = [], knownIds = [] } = unanswered.value ?? {}
    if (!list.rows.some((row) => !knownIds.includes(idOf(row)) && textOf(row) === texts[0])) return false
    unanswered.value = undefined
    const isWanted = isEqual(texts, wanted)
    if (isWanted) toast.success(arrived)
    else toast.warning(`${arrived}，之后的修改尚未添加，请核对`)
    return isWanted
  }

  /** True when the rows are there. */
  async function add(texts: string[], send: () => Promise<CallResult<unknown>>) {
    const wasInDoubt = unanswered.value !== undefined
    const isUnsure = () => list.failed || list.loading
    if (wasInDoubt || isUnsure()) await list.reload()
    if (isUnsure()) return false
    if (hasArrived(texts)) return true
    if (wasInDoubt && !unanswered.value) return false

    unanswered.value = { texts, knownIds: list.rows.map(idOf) }
    const result = await send()
    const isInDoubt = !result.ok && result.why === 'failed'
    if (result.ok) toast.success(result.msg || '添加成功')
    if (result.ok || isInDoubt) await list.reload()
    if (!isInDoubt) unanswered.value = undefined
    return result.ok || hasArrived(texts)
  }

  return { unanswered, add, hasArrived }
}
