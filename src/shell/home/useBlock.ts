import { ref, shallowRef } from 'vue'
import { useLatest } from '@/core/blocks'
import type { CallResult } from '@/core/request'

export type BlockState = 'loading' | 'ready' | 'failed'

/** What one block of the page shows. A block that can't be had says so itself and leaves the others alone. */
export function useBlock<T>(load: () => Promise<CallResult<T>>) {
  const latest = useLatest()
  const data = shallowRef<T>()
  const state = ref<BlockState>('loading')

  async function reload() {
    const result = await latest(load())
    if (!result) return
    state.value = result.ok ? 'ready' : 'failed'
    if (result.ok) data.value = result.data
  }
  void reload()

  return { data, state, reload }
}
