import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useDoorTeams, type Booking, type Slot } from '@/common/booking'
import type { ArrangedRound } from '@/common/rounds'
import { toast } from '@/core/feedback'
import type { DictionaryEntry } from '@/core/fields'
import { saveHomeVisit } from './arranging.api'
import {
  holderOf,
  laterWorkAt,
  laterWorkFormOf,
  missingTime,
  noLaterWork,
  sentLaterWork,
  sentShooting,
  shootingFormOf,
} from './forms'

/** A home visit with all that follows it. Its time decides the teams on offer, and a team brings its people. */
export function useHomeVisit(
  source: { round: ArrangedRound | undefined; reload: () => Promise<unknown> },
  studios: { entries: DictionaryEntry[] },
) {
  const form = ref({ visit: shootingFormOf(), teamId: undefined as number | undefined, later: noLaterWork() })
  const untouched = ref(JSON.stringify(form.value))
  const stored = computed(() => source.round?.photoArranges[0])
  watch(
    () => source.round,
    (round) => {
      const teamId = Number(stored.value?.teamId) > 0 ? Number(stored.value!.teamId) : undefined
      form.value = { visit: shootingFormOf(stored.value), teamId, later: laterWorkFormOf(round!) }
      untouched.value = JSON.stringify(form.value)
    },
  )

  const doorTeams = useDoorTeams()
  const slot = shallowRef<Slot>()
  /** Those that serve the chosen slot; all, where it names none. */
  const teams = computed(() => {
    const shares = slot.value?.teamSchedules
    if (!shares?.length) return doorTeams.teams.map(({ id, teamName }) => ({ id, teamName, isFull: false }))
    return shares.map(({ teamId, teamName, remainCapacity = 1 }) => ({
      id: teamId,
      teamName,
      isFull: remainCapacity <= 0,
    }))
  })

  function chooseTeam(teamId?: number) {
    const team = doorTeams.teams.find(({ id }) => id === teamId)
    const { visit, later } = form.value
    form.value.teamId = teamId
    for (const post of ['photographer', 'dresser', 'guidance'] as const)
      visit[post] = holderOf(team?.[`${post}Id`], team?.[post])
    for (const task of ['beginner', 'refiner', 'designer'] as const)
      later[task] = holderOf(team?.[`${task}Id`], team?.[task])
    later.select = holderOf(team?.selectId, team?.selectner)
  }

  function clearTeam() {
    chooseTeam()
    form.value.later = noLaterWork()
  }

  /** Who was planned for another time isn't planned for this one. */
  function moveTo(booking: Booking) {
    slot.value = undefined
    form.value.visit.booking = booking
    chooseTeam()
    form.value.later = laterWorkAt(booking)
  }

  async function save() {
    const { visit, teamId, later } = form.value
    const gap = missingTime('拍摄', visit.booking) ?? missingTime('选片', later.selection)
    if (gap) return void toast.error(gap)
    const round = source.round!
    const own = { storeId: stored.value!.storeId, teamId: teamId ?? null }
    const photoArranges = { ...sentShooting(visit, round, studios.entries), ...own }
    const result = await saveHomeVisit({ ...sentLaterWork(later, round), photoArranges })
    if (!result.ok) return
    toast.success(result.msg || '保存成功')
    untouched.value = JSON.stringify(form.value)
    await source.reload()
  }

  return reactive({
    form,
    stored,
    slot,
    teams,
    isChanged: computed(() => JSON.stringify(form.value) !== untouched.value),
    chooseTeam: (teamId?: number) => (teamId ? chooseTeam(teamId) : clearTeam()),
    moveTo,
    save,
  })
}
