import { computed, reactive } from 'vue'
import { loadRound, type ArrangedRound, type RoundKey } from '@/common/rounds'
import { refreshSettings } from '@/common/stores/storeSettings'
import { useList } from '@/core/blocks'
import { mapData } from '@/core/request'

/** The round of a dialog. The store's settings come first: they say which kinds are booked on slots. */
export function useLoadedRound(key: RoundKey) {
  const loads = useList(async () => mapData(await loadRound(key), (round) => [round]), { ready: refreshSettings })
  return reactive({
    round: computed((): ArrangedRound | undefined => loads.rows[0]),
    loading: computed(() => loads.loading),
    failed: computed(() => loads.failed),
    reload: loads.reload,
  })
}
