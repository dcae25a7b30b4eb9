import { ask } from '@/core/feedback'
import { bookingKinds, type BookingKind } from './kinds'

/** A slot of one date, with its load. */
export interface Slot {
  /** Not every service tells it: its time names a slot, too. */
  id?: number
  /** Only while the date follows its weekday. */
  week?: string | null
  /** "09:00" */
  serviceStartTime?: string | null
  serviceEndTime?: string | null
  /** "09:00" or "09:00-10:30": all that some services tell of its time. */
  serviceTime?: string | null
  maximumCapacity?: number | null
  useCapacity?: number | null
  forbiddenCapacity?: number | null
  remainCapacity?: number | null
  scheduleLabel?: string | null
  /** Of home visits: the door teams that serve it. */
  teamSchedules?: { teamId: number; teamName: string; dayId?: number | ''; remainCapacity?: number }[] | null
}

/** When somebody comes: "2026-03-08", "09:00", "10:30". What isn't chosen is empty. */
export interface Booking {
  day: string
  start: string
  end: string
  /** Only a date's own slot is named by its id. */
  dayId: number | ''
}

export const noBooking = (day = ''): Booking => ({ day, start: '', end: '', dayId: '' })

type Moment = string | null | undefined

/** From the moments that the services send. Without an end it ends at its start; 0 is no slot's id. */
export const bookingOf = (start: Moment, end?: Moment, dayId?: number | '' | null): Booking =>
  start
    ? { day: start.slice(0, 10), start: start.slice(11, 16), end: (end || start).slice(11, 16), dayId: dayId || '' }
    : noBooking()

/** The moments to send, as slots have them; empty until there is a day and a time. */
export const datesOf = ({ day, start, end }: Booking) =>
  day && start ? { start: `${day} ${start}`, end: `${day} ${end || start}` } : { start: '', end: '' }

const toTheSecond = (moment: string) => moment && `${moment}:00`.slice(0, 19)

/** The same of times that aren't those of slots. */
export function momentsOf(booking: Booking) {
  const { start, end } = datesOf(booking)
  return { start: toTheSecond(start), end: toTheSecond(end) }
}

/** "2026-03-08 09:00-10:30", or without an end where there is none of its own. */
export function bookingText(start: Moment, end?: Moment) {
  const booking = bookingOf(start, end)
  const ending = booking.end === booking.start ? '' : `-${booking.end}`
  return `${booking.day} ${booking.start}${ending}`.trim()
}

/** The same of what a form holds, though it may lack its time. */
export const textOfBooking = ({ day, start, end }: Booking) => bookingText(`${day} ${start}`, `${day} ${end}`)

/** Asks before a save by which a customer's times would go without others in their place. */
export async function mayCancelTimes(was: readonly Booking[], now: readonly Booking[]) {
  const lost = was.filter(({ day }, place) => day && !now[place]?.day).map(textOfBooking)
  return !lost.length || ask(`还没有选择新的时间，保存后客户原来的预约 ${lost.join('、')} 会取消，确定保存吗？`)
}

/** What to say of a day without a time, or a time without a day. */
export function missingPart(kind: BookingKind, { day, start }: Booking) {
  if (Boolean(day) === Boolean(start)) return undefined
  return `请选择${bookingKinds[kind].word}预约${day ? '时间' : '日期'}`
}

/** A slot without an end ends at its start. */
function timesOf({ serviceStartTime, serviceEndTime, serviceTime }: Slot) {
  const [first = '', last] = (serviceTime ?? '').split('-')
  const start = serviceStartTime || first
  return { start, end: serviceEndTime || last || start }
}

/** "10:00-11:00", or "10:00" of one that has never had an end. */
export function slotRange(slot: Slot) {
  const { start, end } = timesOf(slot)
  return slot.serviceStartTime || end !== start ? `${start}-${end}` : start
}

/** "10:00-11:00 (2/5)", or the time alone where nobody counts its places. */
export function slotText(slot: Slot) {
  const { useCapacity, maximumCapacity } = slot
  const isCounted = typeof (maximumCapacity ?? useCapacity) === 'number'
  return slotRange(slot) + (isCounted ? `\u00a0(${useCapacity ?? 0}/${maximumCapacity ?? '-'})` : '')
}

export const hasNoPlaceLeft = (slot: Slot) => (slot.remainCapacity ?? Infinity) <= 0

export const isFull = (slot: Slot) =>
  hasNoPlaceLeft(slot) ||
  Number(slot.useCapacity ?? 0) + Number(slot.forbiddenCapacity ?? 0) >= (slot.maximumCapacity ?? Infinity)

/** Of a home visit: no two families get one team. */
export const isTeamTaken = (slot: Slot | undefined, teamId: unknown) =>
  (slot?.teamSchedules?.find((team) => team.teamId === teamId)?.remainCapacity ?? 1) <= 0

export const bookingIn = (day: string, slot: Slot): Booking => ({
  day,
  ...timesOf(slot),
  dayId: (!slot.week && slot.id) || '',
})

/**
 * The slot that a booking lies in: the one that it names, for several may have the same time. One that knows only its start
 * lies in the first slot that starts then.
 */
export function slotOf(slots: readonly Slot[], { start, end, dayId }: Booking) {
  const starting = slots.filter((slot) => timesOf(slot).start === start)
  const own = starting.find(({ id }) => id && id === dayId) ?? starting.find((slot) => timesOf(slot).end === end)
  // where slots have no ends, their starts alone tell them apart
  const hasOneEnd = (slot: Slot | undefined) => !end || end === start || (slot && slotRange(slot) === start)
  return own ?? (hasOneEnd(starting[0]) ? starting[0] : undefined)
}
