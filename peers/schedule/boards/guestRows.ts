import { serviceStates, stageStates } from '../../../facts/orders'
import { scheduleTypes } from '../../../facts/schedule'
import { conditionsOf, type OrderQuery } from '../../common/orders/findOrders'
import { listed } from '../../common/orders/lists'
import { factsOf, orderRow, timeText } from '../../common/orders/orderRow'
import { orderStatusOf } from '../../common/orders/orderStatus'
import { roundOf } from '../../common/orders/records'
import { reach } from '../../common/organisation/access'
import { bookingsOn, slotOf, slotsOn, unslottedTypes, type Booking } from '../../common/schedule/places'
import { dayOf, daysBetween, endAfter, momentOf, today } from '../../kernel/days'
import type { Call } from '../../kernel/endpoint'
import { filterRows, isAmong } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { weekdayText } from './month'

const { photo, select, aiYing, lookDesign, lookRefiner } = scheduleTypes
const { taked, service } = unslottedTypes

/** By `searchType`. */
export const guestTypes: Record<string, number> = {
  0: photo,
  1: select,
  2: lookDesign,
  3: taked,
  4: aiYing,
  5: service,
  6: lookRefiner,
}

/** The boards have their own word for a service that was done. */
const serviceStatusTexts = ['未服务', '已服务', '已取消']

export interface GuestQuery extends OrderQuery {
  searchType?: string | number
  startDate?: string
  endDate?: string
  /** Counts where there is neither a range nor a `queryText`. */
  dateStr?: string
  queryText?: string
  storeId?: number
  storeIds?: number[]
}

const appointmentFacts = {
  [select]: 'selection',
  [lookRefiner]: 'fineLook',
  [lookDesign]: 'designLook',
  [taked]: 'pickup',
}

/** The round as if this booking were its only one of the kind, and what only the booking knows. */
function narrowedTo(studio: Studio, { id, type, start, ...booking }: Booking) {
  const { collection } = studio
  const facts = factsOf(studio, roundOf(studio, booking)!)
  if (type === service) {
    const line = collection('orderServices').find(id)!
    const { scheduleRemark, backColor, serviceStatus } = line
    const own = { serviceId: id, serviceDate: dayOf(start), productId: line.productId, scheduleRemark, backColor }
    return {
      facts: { ...facts, services: [line] },
      own: { ...own, serviceStatus: serviceStatusTexts[serviceStatus]! },
      isOpen: serviceStatus === serviceStates.open,
    }
  }
  if (type === photo || type === aiYing) {
    const spot = collection('arrangements').find(id)!
    const { remark, backColor, isUseSchedule } = spot
    return {
      facts: { ...facts, spots: [spot] },
      own: {
        remark,
        backColor,
        isUseSchedule,
        editPhotographerTime: spot.editPhotographerTime || null,
        teamName: collection('doorTeams').find(spot.teamId)?.teamName ?? '',
        address: spot.address || facts.customer.address,
      },
      isOpen: spot.photographerStatus !== stageStates.done,
    }
  }
  const appointment = collection('appointments').find(id)!
  const { remark, backColor, isUseSchedule, signatureUrl = '' } = appointment
  const isDone = appointment.status === stageStates.done
  const look = type === lookRefiner ? 'Refiner' : type === lookDesign && 'Designer'
  return {
    facts: { ...facts, [appointmentFacts[type as keyof typeof appointmentFacts]]: appointment },
    own: {
      arrangeSubId: id,
      remark,
      backColor,
      isUseSchedule,
      ...(look && { [`customerConfirm${look}Url`]: signatureUrl }),
      ...(look && isDone && { [`look${look}Status`]: String(stageStates.done) }),
    },
    isOpen: !isDone,
  }
}

const schemeTexts: Record<string, string> = { 0: '未确版', 1: '已确版', 2: '被驳回' }

function guestOf(studio: Studio, booking: Booking) {
  const { facts, own, isOpen } = narrowedTo(studio, booking)
  const { round, order, selection, fineLook, designLook } = facts
  const whole = orderRow(studio, round, facts)
  // the order's status follows from all of its spots and appointments
  const { id: status, name: orderStatus } = orderStatusOf(factsOf(studio, round))
  const row = {
    ...whole,
    status,
    orderStatus,
    photoSchemeStatus: schemeTexts[whole.photoSchemeStatus] ?? '',
    week: weekdayText(booking.start),
    selectStartDate: selection?.arrangeStartDate ?? '',
    lookRefinerStartDate: fineLook?.arrangeStartDate ?? '',
    lookRefinerEndDate: fineLook?.arrangeEndDate ?? '',
    lookDesignerStartDate: designLook?.arrangeStartDate ?? '',
    lookDesignerEndDate: designLook?.arrangeEndDate ?? '',
    customerLookRefinerStatus: Number(round.stages.lookRefiner.status === stageStates.done),
    customerLookDesignerStatus: Number(round.stages.lookDesigner.status === stageStates.done),
    ...own,
  }
  return { ...facts, row, booking, isOpen, orderType: order.serviceType }
}
type Guest = ReturnType<typeof guestOf>

function rangeOf({ startDate, endDate, dateStr, queryText }: GuestQuery): [first: string, last: string] {
  if (!startDate && queryText) return ['0000-01-01', '9999-12-31']
  const first = dayOf(momentOf(startDate || dateStr)) || today()
  return [first, dayOf(momentOf(endDate)) || first]
}

const storeIdsOf = (call: Call<unknown>, { storeIds, storeId }: GuestQuery) =>
  (storeIds?.length ? storeIds : [storeId]).flatMap((id) => reach(call, id)?.id ?? [])

function guestConditions(call: Call<unknown>, query: GuestQuery) {
  // the store that counts is the booking's
  const { queryParams, storeIds: _, ...ofOrders } = conditionsOf(call, query)
  const flag = (holds: (guest: Guest) => boolean) => (guest: Guest, sent: unknown) => !Number(sent) || holds(guest)
  const region = (level: 'province' | 'city' | 'country') => (guest: Guest, code: unknown) =>
    String(guest.customer[level]) === String(code)
  return {
    ...ofOrders,
    queryText: queryParams,
    searchParam: queryParams,
    serviceStatuss: ({ services }: Guest, codes: unknown[]) =>
      isAmong(codes, ...services.map(({ serviceStatus }) => serviceStatus)),
    photographerIds: ({ services }: Guest, ids: unknown[]) =>
      isAmong(ids, ...services.flatMap(({ orderServiceClerks }) => orderServiceClerks.map(({ clerkId }) => clerkId))),
    province: region('province'),
    city: region('city'),
    country: region('country'),
    address: ({ row }: Guest, text: string) => row.address.includes(text.trim()),
    todayHandle: flag(({ booking, isOpen }) => isOpen && dayOf(booking.start) === today()),
    todayBirthday: flag(({ row }) =>
      [row.customerBirthday, row.spouseBirthday, ...row.birthday.split('，')].some(
        (day) => day.slice(5, 10) === today().slice(5),
      ),
    ),
  }
}

/** The guests of one kind that the query asks for, one row a booking, from morning to evening. */
export function guestsFound(call: Call<unknown>, query: GuestQuery) {
  const type = guestTypes[query.searchType ?? 0]
  const guests = storeIdsOf(call, query)
    .flatMap((storeId) => bookingsOn(call, storeId, ...rangeOf(query)))
    .filter((booking) => booking.type === type)
    .toSorted((one, other) => one.start.localeCompare(other.start) || one.orderId - other.orderId)
    .map((booking) => guestOf(call, booking))
  return filterRows(guests, query, guestConditions(call, query))
}

/** The same as the boards get them. */
export function guestRows(call: Call<unknown>, query: GuestQuery) {
  const found = guestsFound(call, query)
  const rows = listed(
    call,
    found.map(({ row }) => row),
  )
  // here it is the kind's code, not its name
  return rows.map((row, place) => ({ ...row, orderType: found[place]!.orderType }))
}

/** The shootings, and behind those of each slot a row for every place that is disabled or free. */
export function rowsWithSlots(call: Call<unknown>, query: GuestQuery) {
  const placesIn = (storeId: number, day: string) => {
    const slots = slotsOn(call, storeId, photo, day)
    const blocks = call.collection('slotBlocks').where({ storeId, type: photo })
    return slots.flatMap((slot) => {
      const [start, clockEnd] = [slot.serviceStartTime, slot.serviceEndTime].map((clock) => `${day} ${clock}:00`)
      const end = endAfter(start!, clockEnd!)
      const place = {
        storeId,
        photographerStartDate: start!,
        photographerEndDate: end,
        photographerTime: timeText(start, end),
        week: weekdayText(day),
      }
      const disabled = blocks
        .filter(
          ({ startTime, endTime }) =>
            dayOf(startTime) === day && slotOf(slots, { start: startTime, end: endTime }) === slot,
        )
        .map(({ id, forbiddenReason, forbiddenClerk, forbiddenTime }) => ({
          ...place,
          forbiddenId: id,
          forbiddenReason,
          forbiddenClerk,
          forbiddenTime,
        }))
      return [...disabled, ...Array.from({ length: slot.remainCapacity }, () => place)]
    })
  }
  const days = query.queryText ? [] : daysBetween(...rangeOf(query))
  const places = storeIdsOf(call, query).flatMap((storeId) => days.flatMap((day) => placesIn(storeId, day)))
  return [...guestRows(call, query), ...places].toSorted((one, other) =>
    one.photographerStartDate.localeCompare(other.photographerStartDate),
  )
}
