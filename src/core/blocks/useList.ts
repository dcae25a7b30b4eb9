import { shallowReactive } from 'vue'
import type { CallResult } from '../request'
import { useLatest } from './useLatest'

/**
 * A list that the server sends in one piece, for `DataGrid`. Rows stay as they are when a load is refused or fails.
 *
 *     const list = useList(loadFactories)
 *     void list.reload()
 */
export function useList<Row>(load: () => Promise<CallResult<Row[]>>) {
  const latest = useLatest()
  const list = shallowReactive({
    rows: [] as Row[],
    loading: false,
    /** The last load came to nothing. */
    failed: false,
    async reload() {
      list.loading = true
      const result = await latest(load())
      if (!result) return
      list.loading = false
      list.failed = !result.ok
      if (result.ok) list.rows = result.data ?? []
    },
  })
  return list
}
