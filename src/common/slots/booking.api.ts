import { erpApi, openPlatform } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { mapData } from '@/core/request'
import { bookingKinds, type BookingKind, type SlotKind } from './kinds'
import type { Slot } from './slots'

type Stem = (typeof bookingKinds)[BookingKind]['counts']

/** How full a day is. Of each kind: the places taken, the places there are, and (`un…`) the guests who take none. */
export type DayLoad = { dateStr: string } & Partial<
  Record<`${Stem}${'Count' | 'Total'}` | `un${Capitalize<Stem>}Count`, number>
>

export function countsOf(load: DayLoad, kind: BookingKind) {
  const stem = bookingKinds[kind].counts
  const capital = (stem[0]!.toUpperCase() + stem.slice(1)) as Capitalize<Stem>
  return {
    unplaced: load[`un${capital}Count`] ?? 0,
    booked: load[`${stem}Count`] ?? 0,
    places: load[`${stem}Total`] ?? 0,
  }
}

/**
 * The order service itself tells of the user's own store. Through the platform it also tells of others, of guests who take
 * no place, of disabled places, and when each slot ends.
 */
const ask = <Reply>(isInFull: boolean | undefined, path: string, query: object, quiet = false) =>
  (isInFull ? openPlatform : erpApi).post<Reply>(isInFull ? `order${path}` : path, query, { quiet })

/** The days of the month that `day` lies in. */
export const loadDayLoads = (day: string, storeId?: number) =>
  ask<{ controls: DayLoad[] | null } | null>(Boolean(storeId), '/sorvane/photoControl/list', {
    date: `${day} 12:12:12`,
    storeId,
  })

export interface SlotQuery {
  kind: SlotKind
  day: string
  /** The user's own unless given. */
  storeId?: number
  /** What this round holds counts as free. */
  round?: { orderId?: number | string; growNum?: number | string }
  /** With disabled places, and the end of each slot. */
  isInFull?: boolean
}

export async function loadSlots({ kind, day, storeId, round, isInFull }: SlotQuery, { quiet = false } = {}) {
  const query = {
    storeId: storeId || signedInUser().storeId,
    photoDate: day,
    orderId: round?.orderId,
    growNum: round?.growNum,
    type: bookingKinds[kind].scheduleType,
  }
  const result = await ask<Slot[] | null>(isInFull, '/sorvane/photograph/appointmentShooting', query, quiet)
  return mapData(result, (slots) => slots ?? [])
}

interface ScheduleSetting {
  /** Length of one slot of a weekday. */
  scheduleMinute?: number | '' | null
  /** Of the whole kind: the last day that can be booked. */
  endSchedule?: string | null
}

/** Stands in place of a weekday in the setting of a whole kind. */
export const wholeKind = '-1'

export async function loadScheduleSetting(kind: SlotKind, week: string, storeId = signedInUser().storeId) {
  const query = { week, storeId, type: String(bookingKinds[kind].scheduleType) }
  const result = await erpApi.anyCode.post<ScheduleSetting[] | null>(
    '/sorvane/photoControl/getStoreScheduleSetting',
    query,
    { quiet: true },
  )
  return mapData(result, (settings): ScheduleSetting => settings?.[0] ?? {})
}

/** The last day that can be booked; empty where there is none or it can't be read. Home visits follow the shootings. */
export async function loadDeadline(kind: SlotKind, storeId?: number) {
  const result = await loadScheduleSetting(kind === 'homeVisit' ? 'shooting' : kind, wholeKind, storeId)
  return (result.ok && result.data.endSchedule?.slice(0, 10)) || ''
}

type DoorPost = 'photographer' | 'dresser' | 'guidance' | 'beginner' | 'select' | 'refiner' | 'designer'

/** Staff who go on home visits together: one for each post, by id and by name. */
export type DoorTeam = { id: number; teamName: string; storeId: number } & Partial<
  Record<`${DoorPost}Id`, number | '' | null> & Record<Exclude<DoorPost, 'select'> | 'selectner', string>
>

export const loadDoorTeams = (storeId: number) =>
  erpApi.post<{ aiYing: number; teams: DoorTeam[] | null }>('/sorvane/photoControl/getDoorTeams', { storeId })
