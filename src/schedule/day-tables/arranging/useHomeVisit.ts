import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { isShot, loadRound, meantSpot, type ArrangedRound, type FlatSpot } from '@/common/rounds'
import { useDoorTeams, type Booking, type Slot } from '@/common/slots'
import type { Studios } from '@/common/studios'
import { sendChange, takeInChanges } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { mapData } from '@/core/request'
import { saveHomeVisit } from './arranging.api'
import {
  comparable,
  holderOf,
  laterWorkAt,
  laterWorkFormOf,
  laterWorkWords,
  missingTime,
  noLaterWork,
  sentLaterWork,
  sentSpot,
  spotFormOf,
  spotWords,
  wordsWithin,
  type ArrangedGuest,
} from './forms'

const formOf = (round?: ArrangedRound, visit?: FlatSpot) => ({
  visit: spotFormOf(visit),
  teamId: Number(visit?.teamId) > 0 ? Number(visit!.teamId) : undefined,
  later: round ? laterWorkFormOf(round) : noLaterWork(),
})

const [visitWords, laterWords] = [wordsWithin('visit', spotWords), wordsWithin('later', laterWorkWords)]
const words = {
  labels: { ...visitWords.labels, teamId: '上门团队', ...laterWords.labels },
  texts: { ...visitWords.texts, teamId: () => undefined, ...laterWords.texts },
}

/** The home visit that the guest's row means, with all that follows it. Its time decides the teams on offer, and a team brings its people. */
export function useHomeVisit(
  guest: ArrangedGuest,
  source: { round: ArrangedRound | undefined; reload: () => Promise<unknown> },
  studios: Pick<Studios, 'nameFor'>,
) {
  const form = ref(formOf())
  const untouched = ref(JSON.stringify(form.value))
  const visitIn = (round?: ArrangedRound) => round && meantSpot(round.photoArranges, guest.photoId)
  const stored = computed(() => visitIn(source.round))
  /** As it was at its last time, which comes back where the day that was picked has no slots. */
  let timed: { form: ReturnType<typeof formOf>; slot?: Slot } | undefined
  watch(
    () => source.round,
    (round) => {
      form.value = formOf(round, visitIn(round))
      untouched.value = JSON.stringify(form.value)
      timed = undefined
    },
  )

  const doorTeams = useDoorTeams(() => form.value.visit.photoStoreId)
  const slot = shallowRef<Slot>()
  /** The teams that serve the chosen slot; all, where it names none. */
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
    if (form.value.visit.booking.start) timed = { form: copyOf(form.value), slot: slot.value }
    if (timed && isEqual(booking, timed.form.visit.booking)) {
      const { studioId } = form.value.visit
      form.value = { ...timed.form, visit: { ...timed.form.visit, studioId } }
      slot.value = timed.slot
      return
    }
    slot.value = undefined
    form.value.visit.booking = booking
    chooseTeam()
    form.value.later = laterWorkAt(booking)
  }

  async function save() {
    const gap = missingTime('拍摄', form.value.visit.booking) ?? missingTime('选片', form.value.later.selection)
    if (gap) return void toast.error(gap)
    let now: FlatSpot | undefined
    async function read() {
      return mapData(await loadRound(source.round!), (round) => {
        now = visitIn(round)
        return formOf(round, now)
      })
    }
    const taken = await takeInChanges({
      was: JSON.parse(untouched.value),
      mine: comparable(form.value),
      read,
      ...words,
    })
    if (!taken) return
    // whoever was there meanwhile is paid for it
    if (isShot(now ?? {}) && !isShot(stored.value ?? {})) {
      toast.warning('订单已拍摄')
      return void (await source.reload())
    }
    form.value = taken.mine
    untouched.value = JSON.stringify(taken.was)
    const { visit, teamId, later } = taken.mine
    const round = source.round!
    const own = { storeId: stored.value!.storeId, teamId: teamId ?? null }
    const photoArranges = { ...sentSpot(visit, round, studios), ...own }
    const result = await sendChange(saveHomeVisit({ ...sentLaterWork(later, round), photoArranges }))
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
