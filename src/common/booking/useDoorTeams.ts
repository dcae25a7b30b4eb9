import { computed, reactive, toValue, type MaybeRefOrGetter } from 'vue'
import { useList } from '@/core/blocks'
import { mapData } from '@/core/request'
import { signedInUser } from '@/core/session'
import { loadDoorTeams } from './booking.api'

/** The door teams of a store, the user's own unless given, and whether it offers home visits at all. */
export function useDoorTeams(storeId: MaybeRefOrGetter<number> = signedInUser().storeId) {
  const replies = useList(async () => mapData(await loadDoorTeams(toValue(storeId)), (reply) => [reply]), {
    about: () => toValue(storeId),
  })
  return reactive({
    teams: computed(() => replies.rows[0]?.teams ?? []),
    offersHomeVisits: computed(() => Boolean(Number(replies.rows[0]?.aiYing))),
    loading: computed(() => replies.loading),
    reload: replies.reload,
  })
}
