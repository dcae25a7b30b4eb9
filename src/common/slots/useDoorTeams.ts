import { computed, reactive, toValue, type MaybeRefOrGetter } from 'vue'
import { useLoaded } from '@/core/blocks'
import { signedInUser } from '@/core/session'
import { loadDoorTeams } from './booking.api'

/** The door teams of a store, the user's own unless given, and whether it offers home visits at all. */
export function useDoorTeams(storeId?: MaybeRefOrGetter<number | undefined>) {
  const ownId = signedInUser().storeId
  const meantId = () => toValue(storeId) ?? ownId
  const loaded = useLoaded(() => loadDoorTeams(meantId()), { about: meantId })
  return reactive({
    teams: computed(() => loaded.record?.teams ?? []),
    offersHomeVisits: computed(() => Boolean(Number(loaded.record?.aiYing))),
    loading: computed(() => loaded.loading),
    reload: loaded.reload,
  })
}
