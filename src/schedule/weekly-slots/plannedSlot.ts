import { clockAt } from '@/core/helpers/dates'

/** A door team's share of a home-visit slot. */
interface TeamShare {
  teamId: number
  maximumCapacity: number
}

/** A slot as the store plans it, for a weekday or for a date. */
export interface PlannedSlot {
  /** None until it is saved; a text while a date follows its weekday. */
  id?: number | string
  /** "09:00" */
  serviceStartTime: string
  serviceEndTime: string
  maximumCapacity: number | ''
  /** Of these, the places that customers may book themselves. */
  onlineCapacity: number | ''
  scheduleArea: string
  scheduleLabel: string
  teamSchedules: TeamShare[]
}

export const blankSlot = (): PlannedSlot => ({
  serviceStartTime: '',
  serviceEndTime: '',
  maximumCapacity: '',
  onlineCapacity: 0,
  scheduleArea: '',
  scheduleLabel: '',
  teamSchedules: [],
})

export const rangeOf = (slot: PlannedSlot) => `${slot.serviceStartTime}-${slot.serviceEndTime}`

export const hasTwins = (slots: readonly PlannedSlot[]) => new Set(slots.map(rangeOf)).size < slots.length

const lastMinute = 24 * 60 - 1

/** The end of a slot of this length. None runs past midnight. */
export function endAfter(start: string, length: number | '') {
  const [hours = 0, minutes = 0] = start.split(':').map(Number)
  const end = Math.min(hours * 60 + minutes + Number(length), lastMinute)
  return start && clockAt(end)
}

/** A slot as it came, with nothing missing. */
export function slotFrom(sent: Partial<PlannedSlot>, length: number | ''): PlannedSlot {
  const fields = Object.entries(blankSlot()).map(([name, blank]) => [name, sent[name as keyof PlannedSlot] ?? blank])
  const slot: PlannedSlot = { id: sent.id, ...Object.fromEntries(fields) }
  return slot.serviceEndTime || !length ? slot : { ...slot, serviceEndTime: endAfter(slot.serviceStartTime, length) }
}

/** What stands in the team list of a shooting slot is a further slot, and is saved as one. */
export const withSubSlots = (slots: readonly PlannedSlot[], length: number | ''): PlannedSlot[] =>
  slots.flatMap((slot) => [
    { ...slot, teamSchedules: [] },
    ...slot.teamSchedules.map((sub) => slotFrom({ ...sub, id: undefined, teamSchedules: [] }, length)),
  ])

/** Who is booked on all the coming days, nobody tells at once: whoever takes times away is reminded of them. */
export const guestsFirst = (gone: readonly PlannedSlot[], question: string) =>
  gone.length > 0 && `如有客人约在 ${gone.map(rangeOf).join('、')}，请先为他们改期。${question}`

/** A new slot begins as the last one, without what belongs to that one alone. */
export const slotAfter = (last: PlannedSlot | undefined, length: number | ''): PlannedSlot =>
  last
    ? {
        ...blankSlot(),
        serviceStartTime: last.serviceStartTime,
        serviceEndTime: endAfter(last.serviceStartTime, length),
        maximumCapacity: last.maximumCapacity,
        scheduleLabel: last.scheduleLabel,
        teamSchedules: last.teamSchedules.map(({ teamId, maximumCapacity }) => ({ teamId, maximumCapacity })),
      }
    : blankSlot()

/** Equal shares; the first teams get what is left over. */
export const shareAmong = (teams: readonly { id: number }[], places: number): TeamShare[] =>
  teams.map(({ id }, place) => ({
    teamId: id,
    maximumCapacity: Math.floor(places / teams.length) + (place < places % teams.length ? 1 : 0),
  }))

export const sharedSlot = (slot: PlannedSlot, teams: readonly { id: number }[]): PlannedSlot => ({
  ...slot,
  teamSchedules: shareAmong(teams, Number(slot.maximumCapacity)),
})
