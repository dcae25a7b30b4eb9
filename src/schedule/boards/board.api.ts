import { erpApi } from '@/common/apis'
import type { DayLoad } from '@/common/slots'
import { toast } from '@/core/feedback'
import type { CallDetails } from '@/core/request'
import type { BoardRow } from './guest'

/** The calls that the boards have to themselves. */
export const boardCall = <Data = unknown>(path: string, body: object = {}, options?: CallDetails) =>
  erpApi.post<Data>(`/sorvane/photoControl/${path}`, body, options)

/** Places taken, places there are, and guests who take none. */
export type SlotCounts = Record<'useNum' | 'totalNum' | 'unScheduleNum', number | null>

/** A kind of booking with its slots; `type` is a `scheduleType`. */
type Breakdown = SlotCounts & { type?: number; inners: (SlotCounts & { serviceTime: string })[] | null }

export interface BoardDay extends DayLoad {
  /** The lunar date. */
  nongli: string
  /** The text of its pin. */
  markContent?: string | null
  /** All looks, as the day tables count them. */
  designCount: number
  schedules?: Breakdown[] | null
}

export interface MonthQuery {
  /** Any day of the month. */
  day: string
  storeId?: number
  /** The kind whose slots are meant; without one, those of three. */
  searchType?: string
}

const dateOf = (day: string) => `${day} 14:14:14`

export const loadMonth = ({ day, storeId }: MonthQuery) =>
  boardCall<{ today: string; controls: BoardDay[] | null }>('list', { storeId, date: dateOf(day) })

/** The slots of each day of the month. */
export const loadBreakdowns = ({ day, storeId, searchType }: MonthQuery) =>
  boardCall<{ controls: Pick<BoardDay, 'dateStr' | 'schedules'>[] | null } | null>('list2', {
    storeId,
    searchType,
    date: dateOf(day),
  })

const brokenData = 99999

/** `withSlots`: the places that are free or disabled stand among the shootings. */
export async function loadGuests(query: object, { withSlots = false } = {}) {
  const result = await boardCall<Omit<BoardRow, 'key'>[] | null>(withSlots ? 'getAllTimeDetail' : 'getDetail', query)
  if (!result.ok && result.reply?.errorCode === brokenData) toast.error('数据异常')
  return result
}
