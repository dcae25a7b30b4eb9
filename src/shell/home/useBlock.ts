import { ref, shallowRef } from 'vue'
import { useLatest } from '@/core/blocks'
import type { CallResult } from '@/core/request'

/** `updating`: what stands there is still to be seen, but another answer is on its way. */
export type BlockState = 'loading' | 'updating' | 'ready' | 'failed'

/** What one block of the page shows. A block that can't be had says so itself and leaves the others alone. */
export function useBlock<T>(load: () => Promise<CallResult<T>>) {
  const latest = useLatest()
  const data = shallowRef<T>()
  const state = ref<BlockState>('loading')

  async function reload() {
    state.value = data.value === undefined ? 'loading' : 'updating'
    const result = await latest(load())
    if (!result) return
    state.value = result.ok ? 'ready' : 'failed'
    data.value = result.ok ? result.data : undefined
  }
  void reload()

  return { data, state, reload }
}
