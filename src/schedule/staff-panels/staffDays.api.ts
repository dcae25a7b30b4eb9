import dayjs from 'dayjs'
import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { bookingKinds, weekdayOf, weekdayText, type BookingKind } from '@/common/slots'
import { asTexts } from '@/core/blocks'
import type { DictionaryEntry } from '@/core/fields'
import { formatDate } from '@/core/helpers/dates'
import { alreadyDone, mapData, type CallDetails } from '@/core/request'
import * as codes from '@facts/schedule'

export interface StaffDaysQuery {
  /** The first day shown. */
  date: string
  /** Empty: everybody. */
  clerkIds: number[]
}

export interface StaffDay {
  date: string
  week: string
}

export interface StaffRow<Day extends StaffDay> {
  clerkId: number
  clerkName: string
  departmentName?: string
  days: Day[]
}

export type BookedDay = StaffDay & { count: number }
/** `leaveName` is "正常" on a working day. */
export type LeaveDay = StaffDay & { leaveName: string; leaveId?: number | null }

/** Some services tell of a day no more than what is asked for: they follow each other from the first. */
function dated<Day extends StaffDay>(day: Day, place: number, first: string): Day {
  const date = formatDate(dayjs(first).add(place, 'day').toDate())
  return { date, week: weekdayText(weekdayOf(date)), ...(day as object) } as Day
}

async function loadDays<Day extends StaffDay>(
  path: string,
  field: 'daySchedules' | 'dayLeaves',
  query: StaffDaysQuery & { searchType?: string },
) {
  // where no ids are told the rows are told apart by their places
  type Sent = Omit<StaffRow<Day>, 'days' | 'clerkId'> & { clerkId?: number } & Partial<
      Record<typeof field, Day[] | null>
    >
  return mapData(
    await erpApi.post<Sent[] | null>(`/clerkSchedule/${path}`, { ...query, storeId: signedInUser().storeId, type: 0 }),
    (rows) =>
      (rows ?? []).map((row, index): StaffRow<Day> => ({
        ...row,
        clerkId: row.clerkId ?? -1 - index,
        days: (row[field] ?? []).map((day, place) => dated(day, place, query.date)),
      })),
  )
}

export const loadBookedDays = (query: StaffDaysQuery, kind: BookingKind) =>
  loadDays<BookedDay>('getClerkScheduleInfos', 'daySchedules', {
    ...query,
    searchType: String(bookingKinds[kind].searchType),
  })
export const loadLeaveDays = (query: StaffDaysQuery) => loadDays<LeaveDay>('getClerkLeaveInfos', 'dayLeaves', query)

export const halves = asTexts(codes.halves)

export interface Leave {
  clerkId: number
  leaveStartDate: string
  startType: string
  leaveEndDate: string
  endType: string
  leaveTypeId: number | ''
  /** Its name. */
  leaveType?: string
  leaveReason: string
}

const send = <Reply = unknown>(path: string, body: object, options?: CallDetails) =>
  erpApi.post<Reply>(`/clerkSchedule/${path}`, { storeId: signedInUser().storeId, ...body }, options)

export const saveLeave = (leave: Leave) => send('saveLeaveRecord', leave)
export const cancelLeave = (leaveId: number) => erpApi.post('/clerkSchedule/cancelLeave', { leaveId })

/** Not every server tells its types: then a leave is saved with the name of its own. */
export async function loadLeaveTypes(withoutTypes: () => void) {
  type Told = { value: number; label: string; storeId: number }[] | null
  async function otherWay() {
    withoutTypes()
    return alreadyDone
  }
  return mapData(await send<Told>('getLeaveTypes', {}, { otherWay, fields: { value: 'number' } }), (types) =>
    (types ?? []).map(({ value, label, storeId }): DictionaryEntry => ({ id: value, value: label, storeId })),
  )
}
export const addLeaveType = (leaveType: string) => send('addLeaveType', { leaveType })
export const deleteLeaveType = (id: DictionaryEntry['id']) => send('deleteLeaveType', { id })
