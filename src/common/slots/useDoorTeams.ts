import { computed, reactive, toValue, type MaybeRefOrGetter } from 'vue'
import { signedInUser } from '@/common/session'
import { useLoaded } from '@/core/blocks'
import { loadDoorTeams } from './booking.api'

/** The door teams of a store, the user's own unless given, and whether it offers home visits at all. */
export function useDoorTeams(storeId?: MaybeRefOrGetter<number | undefined>) {
  const ownId = signedInUser().storeId
  const meantId = () => toValue(storeId) ?? ownId
  const loaded = useLoaded(() => loadDoorTeams(meantId()), { about: meantId })

  /** For what isn't saved without them: undefined if they can't be had. */
  async function known() {
    if (!loaded.record) await loaded.reload()
    return loaded.failed ? undefined : (loaded.record?.teams ?? [])
  }

  return reactive({
    teams: computed(() => loaded.record?.teams ?? []),
    offersHomeVisits: computed(() => Boolean(Number(loaded.record?.aiYing))),
    loading: computed(() => loaded.loading),
    reload: loaded.reload,
    known,
  })
}
