import { reactive, shallowRef } from 'vue'
import type { CallResult } from '../request'
import { afterRefresh, useListLoads, type List, type ListOptions } from './listLoads'

/** The rows, or a reply that has them as its `list`. */
type Found<Row, Reply> = Row[] | (Reply & { list: Row[] | null }) | null | undefined

interface WholeList<Row, Query, Figures, Reply> extends List<Row, Query, Figures> {
  /** All that came with the rows: their sums. */
  readonly reply: Reply | undefined
}

/**
 * A list that the server sends in one piece. It loads by itself; its rows stay when a later load comes to nothing.
 *
 *     const factories = useList(loadFactories)
 *     const staff = useList(() => loadStaff(department.value), { about: () => department.value })
 */
export function useList<Row, Query extends object = object, Figures = object, Reply = unknown>(
  load: (query: NoInfer<Query>) => Promise<CallResult<Found<Row, Reply>>>,
  options: ListOptions<Query, Figures> = {},
) {
  const rows = shallowRef<Row[]>([])
  const reply = shallowRef<Reply>()
  function show(found: Found<Row, Reply>, isRefresh = false) {
    const isBare = !found || Array.isArray(found)
    const now = (isBare ? found : found.list) ?? []
    rows.value = isRefresh ? afterRefresh(rows.value, now) : now
    reply.value = isBare ? undefined : found
  }
  const state = useListLoads({ load, show, clear: () => show(undefined) }, options)
  return reactive({ ...state, rows, reply, view: state.searched }) as WholeList<Row, Query, Figures, Reply>
}
