import { reactive, shallowRef } from 'vue'
import type { CallResult } from '../request'
import { afterRefresh, useListLoads, type List, type ListOptions } from './listLoads'

export interface Loaded<Found> extends Pick<List<never>, 'loading' | 'failed' | 'reload' | 'refresh'> {
  /** Undefined until it has come, and where there is none. */
  readonly record: Found | undefined
}

/**
 * One record, or one reply of several parts, that loads and stays fresh as a list does.
 *
 *     const store = useLoaded(loadOwnStore)
 *     const exam = useLoaded(() => loadExam(chosenId.value), { about: () => chosenId.value, when: () => chosenId.value })
 */
export function useLoaded<Found>(
  load: () => Promise<CallResult<Found | null | undefined>>,
  options: Pick<ListOptions<object, object>, 'about' | 'when' | 'staysWhile' | 'ready'> = {},
) {
  const record = shallowRef<Found>()
  function show(found: Found | null | undefined, isRefresh: boolean) {
    const now = found ?? undefined
    record.value = isRefresh ? afterRefresh(record.value, now) : now
  }
  const clear = () => void (record.value = undefined)
  const { loading, failed, reload, refresh } = useListLoads({ load: () => load(), show, clear }, options)
  return reactive({ record, loading, failed, reload, refresh }) as Loaded<Found>
}
