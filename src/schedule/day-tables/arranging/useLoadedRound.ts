import { computed, reactive } from 'vue'
import { loadRound, type ArrangedRound, type RoundKey } from '@/common/rounds'
import { refreshSettings } from '@/common/stores/storeSettings'
import { useLoaded } from '@/core/blocks'

/** The round of a dialog. The store's settings come first: they say which kinds are booked on slots. */
export function useLoadedRound(key: RoundKey) {
  const loaded = useLoaded(() => loadRound(key), { ready: refreshSettings, staysWhile: () => true })
  return reactive({
    round: computed((): ArrangedRound | undefined => loaded.record),
    loading: computed(() => loaded.loading),
    failed: computed(() => loaded.failed),
    reload: loaded.reload,
  })
}
