import dayjs from 'dayjs'
import { erpApi } from '@/common/apis'
import { bookingKinds, weekdayOf, type SlotKind } from '@/common/slots'
import { dayPattern } from '@/core/helpers/dates'
import { mapData, type CallResult } from '@/core/request'
import { rangeOf, type PlannedSlot } from './plannedSlot'

const send = <T = unknown>(call: string, body: unknown, quiet = false) =>
  erpApi.post<T>(`/sorvane/photoControl/${call}`, body, { quiet })

const typeOf = (kind: SlotKind) => String(bookingKinds[kind].scheduleType)

/** How many slots a weekday has. */
export interface WeekCount {
  week: string | number
  num: number
}

/** The slots that an editor works on, by kind and weekday. */
export interface SlotSource {
  storeId: number
  /** The weekdays that there are; the first is shown first. */
  weeks: string[]
  load(kind: SlotKind, week: string): Promise<CallResult<{ slots: Partial<PlannedSlot>[]; counts: WeekCount[] }>>
  /** Puts these slots in the place of all that the weekday has. */
  save(kind: SlotKind, week: string, slots: PlannedSlot[]): Promise<CallResult<unknown>>
  copy(kind: SlotKind, week: string, from: string): Promise<CallResult<unknown>>
  /** Where there is none, a slot goes by saving the others. */
  remove?(id: number | string): Promise<CallResult<unknown>>
}

const sentSlots = (slots: PlannedSlot[], place: object) =>
  slots.map((slot) => ({ ...slot, ...place, isService: Number(slot.onlineCapacity) > 0 ? 1 : 0, storeIds: [] }))

/** What every week offers. */
export const weeklySlots = (storeId: number): SlotSource => ({
  storeId,
  weeks: '1234567'.split(''),
  async load(kind, week) {
    const result = await erpApi.get<{ list?: Partial<PlannedSlot>[] | null; weeks?: WeekCount[] | null } | null>(
      '/sorvane/photoControl/getStoreSchedule',
      { week, storeId, type: typeOf(kind) },
    )
    return mapData(result, (sent) => ({ slots: sent?.list ?? [], counts: sent?.weeks ?? [] }))
  },
  save: (kind, week, slots) => send('saveStoreSchedule', sentSlots(slots, { storeId, type: typeOf(kind), week })),
  copy: (kind, week, copyWeek) => send('copySchedules', { storeId, type: typeOf(kind), week: Number(week), copyWeek }),
  remove: (id) => erpApi.del('/sorvane/photoControl/delStoreSchedule', undefined, { getData: { id } }),
})

interface Dates {
  storeId: number
  startDate: string
  endDate: string
}

export const loadSlotsOfDates = async (dates: Dates, kind: SlotKind, week: string) =>
  mapData(
    await send<Partial<PlannedSlot>[] | null>('getControlByDate', { ...dates, type: typeOf(kind), week }),
    (slots) => slots ?? [],
  )

export const saveSlotsOfDates = (dates: Dates, kind: SlotKind, week: string, slots: PlannedSlot[], quiet?: boolean) =>
  send(
    'checkDayControl',
    sentSlots(slots, { ...dates, type: typeOf(kind), week }).map((slot) => ({ ...slot, serviceTime: rangeOf(slot) })),
    quiet,
  )

export const deleteSlotOfDate = (id: number | string) => send('deleteDayControlById', { id })

/** What the dates of a range offer in place of their weekdays' slots. */
export function slotsOfDates(dates: Dates): SlotSource {
  const firstWeek = Array.from({ length: 7 }, (_, days) => dayjs(dates.startDate).add(days, 'day').format(dayPattern))
  return {
    storeId: dates.storeId,
    weeks: firstWeek.filter((day) => day <= dates.endDate).map(weekdayOf),
    async load(kind, week) {
      const [loaded, counts] = await Promise.all([
        loadSlotsOfDates(dates, kind, week),
        send<WeekCount[] | null>('getDayScheduleWeekCount', { ...dates, type: typeOf(kind) }, true),
      ])
      return mapData(loaded, (slots) => ({ slots, counts: (counts.ok && counts.data) || [] }))
    },
    save: (kind, week, slots) => saveSlotsOfDates(dates, kind, week, slots),
    copy: (kind, week, copyWeek) =>
      send('copyDaySchedules', { ...dates, type: typeOf(kind), week: Number(week), copyWeek }),
  }
}

export const saveScheduleSetting = (
  storeId: number,
  kind: SlotKind,
  setting: { week: string; scheduleMinute?: number | ''; endSchedule?: string },
) => send('saveStoreScheduleSetting', { storeId, type: typeOf(kind), ...setting })
