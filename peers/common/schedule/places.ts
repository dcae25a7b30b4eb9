import { serviceKinds } from '../../../facts/orders'
import { appointmentTypes, scheduleTypes } from '../../../facts/schedule'
import { clockOf, dayOf, weekdayOf } from '../../kernel/days'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { roundOf, type RoundKey } from '../orders/records'
import type { DayControl, WeeklySlot } from './records'

/** A shooting or an appointment, as far as places are concerned. */
export interface Booking extends RoundKey {
  id: number
  storeId: number
  type: number
  start: string
  end: string
  takesPlace: boolean
  /** Cancelled: lists still show it, nothing counts it. */
  isOff?: boolean
  /** Of a home visit. */
  teamId?: number | ''
}

/** Kinds that are counted like the others, but never booked on slots. */
export const unslottedTypes = { taked: 6, service: 7 } as const

export const typeNames: Record<number, string> = {
  [scheduleTypes.photo]: '拍照',
  [scheduleTypes.select]: '选片',
  [scheduleTypes.aiYing]: '爱婴上门',
  [scheduleTypes.lookDesign]: '设计看版',
  [scheduleTypes.lookRefiner]: '精修看版',
  [unslottedTypes.taked]: '取件',
  [unslottedTypes.service]: '服务',
}

export const typeOfAppointment: Record<number, number> = {
  [appointmentTypes.select]: scheduleTypes.select,
  [appointmentTypes.lookRefiner]: scheduleTypes.lookRefiner,
  [appointmentTypes.lookDesigner]: scheduleTypes.lookDesign,
  [appointmentTypes.pickup]: unslottedTypes.taked,
}

export const shootingTypeOf = (order?: { serviceType: number }) =>
  order?.serviceType === serviceKinds.homeVisit ? scheduleTypes.aiYing : scheduleTypes.photo

/** `serviceStatus`. */
const cancelled = 2

/** Everything that is booked in a store from one day to another, of rounds that live. */
export function bookingsOn(studio: Studio, storeId: number, first: string, last = first): Booking[] {
  const { collection } = studio
  const isMeant = (start: string) => dayOf(start) >= first && dayOf(start) <= last
  const orderOf = ({ orderId }: RoundKey) => collection('orders').find(orderId)
  const booking = (
    { id, orderId, growNum }: RoundKey & { id: number },
    type: number,
    start: string,
    end: string,
    takes = 1,
  ) => ({ id, orderId, growNum, storeId, type, start, end, takesPlace: takes === 1 })

  const shootings = collection('arrangements')
    .where({ photoStoreId: storeId })
    .filter(({ photographerStartDate }) => isMeant(photographerStartDate))
    .map((spot) => {
      const { photographerStartDate: start, photographerEndDate: end, teamId } = spot
      return { ...booking(spot, shootingTypeOf(orderOf(spot)), start, end, spot.isUseSchedule), teamId }
    })
  const appointments = collection('appointments')
    .where({ arrangeStoreId: storeId })
    .filter(({ arrangeStartDate }) => isMeant(arrangeStartDate))
    .map((one) =>
      booking(one, typeOfAppointment[one.type]!, one.arrangeStartDate, one.arrangeEndDate, one.isUseSchedule),
    )
  const services = collection('orderServices')
    .all()
    .filter((line) => isMeant(line.serviceBeginTime) && orderOf(line)?.storeId === storeId)
    .map((line) => ({
      ...booking(line, unslottedTypes.service, line.serviceBeginTime, line.serviceEndTime),
      isOff: line.serviceStatus === cancelled,
    }))
  return [...shootings, ...appointments, ...services].filter((one) => roundOf(studio, one)?.delType === 0)
}

/** A customer who is shot at several spots at one time comes once. */
const visitsIn = (bookings: readonly Booking[]) =>
  new Set(bookings.filter(({ isOff }) => !isOff).map(({ orderId, growNum, start }) => `${orderId}-${growNum} ${start}`))
    .size

/** The places that bookings take. */
export const placesOf = (bookings: readonly Booking[]) => visitsIn(bookings.filter(({ takesPlace }) => takesPlace))
/** The customers among them who come without taking one. */
export const unplacedIn = (bookings: readonly Booking[]) => visitsIn(bookings) - placesOf(bookings)

/** The date's own slots, or else those of its weekday, from morning to evening. */
export function plannedSlots({ collection }: Studio, storeId: number, type: number, date: string) {
  const own = collection('dayControls').where({ storeId, type, date })
  const slots: Readonly<WeeklySlot | DayControl>[] = own.length
    ? own
    : collection('slots').where({ storeId, type, week: weekdayOf(date) })
  return slots.toSorted((one, other) => one.serviceStartTime.localeCompare(other.serviceStartTime))
}

type Times = Pick<WeeklySlot, 'serviceStartTime' | 'serviceEndTime'>

/** The slot of its day that a booking lies in: of several that begin together the one that ends with it, or else the first. */
export function slotOf<Slot extends Times>(slots: readonly Slot[], { start, end }: { start: string; end: string }) {
  const starting = slots.filter(({ serviceStartTime }) => serviceStartTime === clockOf(start))
  return starting.find(({ serviceEndTime }) => serviceEndTime === clockOf(end)) ?? starting[0]
}

/** The slots of a day with their places. What the asking round holds itself counts as free: it may keep it. */
export function slotsOn(studio: Studio, storeId: number, type: number, date: string, asking?: RoundKey) {
  const bookings = bookingsOn(studio, storeId, date).filter((one) => one.type === type && one.takesPlace)
  const isAsking = ({ orderId, growNum }: Booking) => orderId === asking?.orderId && growNum === asking.growNum
  const blocks = studio
    .collection('slotBlocks')
    .where({ storeId, type })
    .filter(({ startTime }) => dayOf(startTime) === date)
    .map(({ startTime: start, endTime: end }) => ({ start, end }))
  const slots = plannedSlots(studio, storeId, type, date)
  return slots.map((slot) => {
    const here = bookings.filter((booking) => slotOf(slots, booking) === slot)
    const others = here.filter((one) => !isAsking(one))
    const useCapacity = placesOf(others)
    const forbiddenCapacity = blocks.filter((block) => slotOf(slots, block) === slot).length
    // also where the slot has been made smaller since
    const held = here.some(isAsking) ? 1 : 0
    const remainCapacity = Math.max(held, slot.maximumCapacity - useCapacity - forbiddenCapacity)
    const teamSchedules = slot.teamSchedules.map((share) => {
      const used = placesOf(others.filter(({ teamId }) => teamId === share.teamId))
      return {
        ...share,
        teamName: studio.collection('doorTeams').find(share.teamId)?.teamName ?? '',
        dayId: 'date' in slot ? slot.id : ('' as const),
        useCapacity: used,
        remainCapacity: Math.max(0, share.maximumCapacity - used),
      }
    })
    return {
      ...slot,
      serviceTime: slot.serviceStartTime,
      useCapacity,
      forbiddenCapacity,
      remainCapacity,
      teamSchedules,
    }
  })
}

type Kind = keyof typeof scheduleTypes | keyof typeof unslottedTypes
type DayCounts = { dateStr: string } & Record<`${Kind}${'Count' | 'Total'}` | `un${Capitalize<Kind>}Count`, number>

/** Of each day and kind: the places taken, the places there are, and (`un…`) the guests who take none. */
export function dayCounts(studio: Studio, storeId: number, days: string[]): DayCounts[] {
  const bookings = bookingsOn(studio, storeId, days[0]!, days.at(-1))
  return days.map((dateStr) => {
    const ofDay = bookings.filter(({ start }) => dayOf(start) === dateStr)
    const counts = Object.entries({ ...scheduleTypes, ...unslottedTypes }).map(([kind, type]) => {
      const ofKind = ofDay.filter((one) => one.type === type)
      return {
        [`${kind}Count`]: placesOf(ofKind),
        [`${kind}Total`]: sumOf(plannedSlots(studio, storeId, type, dateStr), ({ maximumCapacity }) => maximumCapacity),
        [`un${kind[0]!.toUpperCase()}${kind.slice(1)}Count`]: unplacedIn(ofKind),
      }
    })
    return Object.assign({ dateStr }, ...counts) as DayCounts
  })
}
