import { reactive, shallowRef } from 'vue'
import type { CallResult } from '../request'
import { useListLoads, type List, type ListOptions } from './listLoads'

/**
 * A list that the server sends in one piece. It loads by itself; its rows stay when a later load comes to nothing.
 *
 *     const factories = useList(loadFactories)
 *     const staff = useList(() => loadStaff(department.value), { about: () => department.value })
 */
export function useList<Row, Query extends object = object, Figures = object>(
  load: (query: NoInfer<Query>) => Promise<CallResult<Row[] | null | undefined>>,
  options: ListOptions<Query, Figures> = {},
) {
  const rows = shallowRef<Row[]>([])
  const { state, isSound, resetQuery } = useListLoads(
    { load, show: (found) => (rows.value = found ?? []), clear: () => (rows.value = []) },
    options,
  )

  async function search() {
    if (isSound()) await state.reload()
  }

  function reset() {
    resetQuery()
    return state.reload()
  }

  return reactive({ ...state, rows, view: state.searched, search, reset }) as List<Row, Query, Figures>
}
