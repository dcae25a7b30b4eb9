import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { isShot, meantSpot, takeInRound, type ArrangedRound, type FlatSpot } from '@/common/rounds'
import { findSlot, isTeamTaken, useDoorTeams, whyNoPlace, type Booking, type Slot } from '@/common/slots'
import type { Studios } from '@/common/studios'
import { sendChange, unanswered } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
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
  type ArrangedGuest,
} from './forms'

const formOf = (round?: ArrangedRound, visit?: FlatSpot) => ({
  ...spotFormOf(visit),
  teamId: Number(visit?.teamId) > 0 ? Number(visit!.teamId) : undefined,
  later: round ? laterWorkFormOf(round) : noLaterWork(),
})

const ofLater = <Words extends object>(words: Words) =>
  Object.fromEntries(Object.entries(words).map(([field, word]) => [`later.${field}`, word]))
const words = {
  labels: { ...spotWords.labels, teamId: '上门团队', ...ofLater(laterWorkWords.labels) },
  texts: { ...spotWords.texts, teamId: () => undefined, ...ofLater(laterWorkWords.texts) },
  staffIn: Object.fromEntries(Object.entries(laterWorkWords.staffIn).map(([list, field]) => [list, `later.${field}`])),
}

/** The home visit that the guest's row means, with all that follows it. Its time decides the teams on offer, and a team brings its people. */
export function useHomeVisit(
  guest: ArrangedGuest,
  source: { round: ArrangedRound | undefined; reload: () => Promise<unknown> },
  studios: Pick<Studios, 'nameFor'>,
) {
  const form = ref(formOf())
  const untouched = ref(JSON.stringify(form.value))
  /** What a save without an answer wanted. */
  let sent: typeof form.value | undefined
  const visitIn = (round?: ArrangedRound) => round && meantSpot(round.photoArranges, guest.photoId)
  const stored = computed(() => visitIn(source.round))
  /** As it was at its last time, which comes back where the day that was picked has no slots. */
  let timed: { form: ReturnType<typeof formOf>; slot?: Slot } | undefined
  const slot = shallowRef<Slot>()
  /** How many guests each team has at the visit's time. Others book meanwhile. */
  async function readSlot() {
    const { booking } = form.value
    const found = await findSlot('homeVisit', form.value, guest)
    if (isEqual(booking, form.value.booking)) slot.value = found
  }
  watch(
    () => source.round,
    (round) => {
      form.value = formOf(round, visitIn(round))
      untouched.value = JSON.stringify(form.value)
      timed = undefined
      void readSlot()
    },
  )

  const doorTeams = useDoorTeams(() => form.value.storeId || undefined)
  /** The teams that serve the chosen slot; all, where it names none. None is on offer before its people are known. */
  const teams = computed(() => {
    const serving = slot.value?.teamSchedules?.map(({ teamId }) => teamId)
    return doorTeams.teams
      .filter(({ id }) => !serving?.length || serving.includes(id))
      .map(({ id, teamName }) => ({ id, teamName, isFull: isTeamTaken(slot.value, id) }))
  })

  function chooseTeam(teamId?: number) {
    const team = doorTeams.teams.find(({ id }) => id === teamId)
    const { later } = form.value
    form.value.teamId = teamId
    for (const post of ['photographer', 'dresser', 'guidance'] as const)
      form.value[post] = holderOf(team?.[`${post}Id`], team?.[post])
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
    if (form.value.booking.start) timed = { form: copyOf(form.value), slot: slot.value }
    if (timed && isEqual(booking, timed.form.booking)) {
      form.value = { ...timed.form, studioId: form.value.studioId }
      slot.value = timed.slot
      return
    }
    slot.value = undefined
    form.value.booking = booking
    chooseTeam()
    form.value.later = laterWorkAt(booking)
  }

  async function save() {
    const gap = missingTime('拍摄', form.value.booking) ?? missingTime('选片', form.value.later.selection)
    if (gap) return void toast.error(gap)
    const visit = stored.value!
    const taken = await takeInRound({
      key: source.round!,
      photoIds: isShot(visit) ? [] : [visit.id],
      was: JSON.parse(untouched.value) as typeof form.value,
      mine: comparable(form.value),
      sent,
      formOf(round) {
        const now = round.photoArranges.find(({ id }) => id === visit.id)
        return now && formOf(round, now)
      },
      giveWay: source.reload,
      ...words,
    })
    if (!taken) return
    sent = undefined // whatever it has come to, `untouched` knows it
    form.value = taken.mine
    untouched.value = JSON.stringify(taken.was)
    const obstacle = await whyNoPlace('homeVisit', guest, taken.mine, taken.was)
    if (obstacle) {
      void readSlot()
      return void toast.warning(obstacle)
    }
    const { teamId, later, ...spot } = taken.mine
    const round = source.round!
    const photoArranges = { ...sentSpot(spot, visit, round, studios), storeId: visit.storeId, teamId: teamId ?? null }
    const result = await sendChange(saveHomeVisit({ ...sentLaterWork(later, round), photoArranges }))
    sent = unanswered(result, comparable(taken.mine))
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
