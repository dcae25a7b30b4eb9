import { isEqual } from '@/core/helpers/isEqual'
import { loadSlots, type SlotQuery } from './booking.api'
import { booksOnSlotsIn, isSlotKind, type BookingKind } from './kinds'
import { hasNoPlaceLeft, isTeamTaken, slotOf, type Booking } from './slots'

/** What a guest holds of a slot. */
export interface Place {
  storeId: number | ''
  booking: Booking
  /** 1: it takes a place of its slot. */
  isUseSchedule: number | ''
  /** Of a home visit. */
  teamId?: number | '' | null
}

/** The service's words too, when somebody took the last place between the check and the save. */
export const placeTaken = '档期已占用'

/** The slot of a booking as it is by now; undefined where it can't be read, or none is needed. */
export async function findSlot(
  kind: BookingKind,
  { storeId, booking }: Pick<Place, 'storeId' | 'booking'>,
  round: SlotQuery['round'],
) {
  if (!isSlotKind(kind) || !booksOnSlotsIn(kind, storeId) || !booking.day) return undefined
  const query = { kind, day: booking.day, storeId: storeId || undefined, round, isInFull: true }
  const slots = await loadSlots(query, { quiet: true })
  return slots.ok ? slotOf(slots.data, booking) : undefined
}

/**
 * Right before a save, why a round's guest can't have that place. Whoever had it keeps it, however full the slot has
 * become. One that can't be read refuses nothing: the service has the last word.
 */
export async function whyNoPlace(kind: BookingKind, round: SlotQuery['round'], wanted: Place, was?: Place) {
  const isSameTime = was && isEqual([was.storeId, was.booking], [wanted.storeId, wanted.booking])
  const needsPlace = wanted.isUseSchedule === 1 && !(isSameTime && was.isUseSchedule === 1)
  const needsTeam = wanted.teamId && !(isSameTime && was.teamId === wanted.teamId)
  const slot = needsPlace || needsTeam ? await findSlot(kind, wanted, round) : undefined
  if (needsPlace && slot && hasNoPlaceLeft(slot)) return placeTaken
  return needsTeam && isTeamTaken(slot, wanted.teamId) ? '该上门团队在这个时间已约满，请选择其他时间或团队' : undefined
}
