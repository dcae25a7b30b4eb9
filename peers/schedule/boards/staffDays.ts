import { serviceStates } from '../../../facts/orders'
import { scheduleTypes } from '../../../facts/schedule'
import { boardPages } from '../../common/callers'
import { roundOf, type Staff } from '../../common/orders/records'
import { outOfReach, reach } from '../../common/organisation/access'
import { staffAtWork } from '../../common/organisation/presence'
import { stageOfAppointment } from '../../common/schedule/book'
import { bookingsOn, unslottedTypes, type Booking } from '../../common/schedule/places'
import { crewPosts } from '../../common/schedule/records'
import { dayAfter, dayOf, daysBetween, momentOf, today } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { guestTypes } from './guestRows'
import { weekdayText } from './month'

export interface StaffDaysQuery {
  storeId?: number
  date?: string
  type?: number
  clerkIds?: number[]
  searchType?: string | number
}

/** The `type` that asks for the day alone, and not for the week from it on. */
const oneDay = 2

export function daysAsked({ date, type }: StaffDaysQuery) {
  const first = dayOf(momentOf(date)) || today()
  return daysBetween(first, Number(type) === oneDay ? first : dayAfter(6, first))
}

/** The employees that a panel asks for, as its rows begin. */
export const staffAsked = ({ collection, body: { clerkIds } }: Call<StaffDaysQuery>, storeId: number) =>
  staffAtWork({ collection }, { storeId })
    .filter(({ id }) => !clerkIds?.length || clerkIds.map(Number).includes(id))
    .map(({ id, name, departmentId }) => ({
      clerkId: id,
      clerkName: name,
      departmentName: collection('departments').find(departmentId)?.departmentName ?? '',
    }))

function staffOn(studio: Studio, { id, type, ...round }: Booking): readonly Staff[] {
  if (type === unslottedTypes.service) {
    const { serviceStatus, orderServiceClerks } = studio.collection('orderServices').find(id)!
    return serviceStatus === serviceStates.cancelled ? [] : orderServiceClerks
  }
  if (type === scheduleTypes.photo || type === scheduleTypes.aiYing)
    return crewPosts.flatMap((post) => studio.collection('arrangements').find(id)![`${post}Clerks`])
  const { arrangeClerks, type: kind } = studio.collection('appointments').find(id)!
  return arrangeClerks.length ? arrangeClerks : roundOf(studio, round)!.stages[stageOfAppointment[kind]!].clerks
}

export const staffDayEndpoints = [
  route<StaffDaysQuery>('post', 'clerkSchedule/getClerkScheduleInfos', boardPages, (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    const days = daysAsked(call.body)
    const duties = bookingsOn(call, store.id, days[0]!, days.at(-1))
      .filter(({ type }) => type === guestTypes[call.body.searchType ?? 0])
      .map((booking) => ({ ...booking, clerkIds: staffOn(call, booking).map(({ clerkId }) => clerkId) }))
    // several spots of one guest at one time are one appointment
    const countOf = (clerkId: number, day: string) =>
      new Set(
        duties
          .filter(({ start, clerkIds }) => dayOf(start) === day && clerkIds.includes(clerkId))
          .map(({ orderId, growNum, start }) => `${orderId}-${growNum} ${start}`),
      ).size
    return ok(
      staffAsked(call, store.id).map((clerk) => ({
        ...clerk,
        daySchedules: days.map((date) => ({ date, week: weekdayText(date), count: countOf(clerk.clerkId, date) })),
      })),
    )
  }),
]
