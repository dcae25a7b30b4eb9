import type { DayLoad } from '@/common/slots'
import { toast } from '@/core/feedback'
import { callApi, post, erpApi } from '@/core/request'
import type { BoardRow } from './guest'

/** The calls that the boards have to themselves. */
export const boardCall = <Data = unknown>(path: string, body: object = {}, options?: Parameters<typeof callApi>[2]) =>
  callApi<Data>(erpApi, post(`/sorvane/photoControl/${path}`, body), options)

/** Places taken, places there are, and guests who take none. */
export type SlotCounts = Record<'useNum' | 'totalNum' | 'unScheduleNum', number | null>

export interface BoardDay extends DayLoad {
  /** The lunar date. */
  nongli: string
  /** The text of its pin. */
  markContent?: string | null
  /** All looks, as the day tables count them. */
  designCount: number
  /** Only in the detailed month; `type` is a `scheduleType`. */
  schedules?: (SlotCounts & { type: number; inners: (SlotCounts & { serviceTime: string })[] | null })[] | null
}

export interface MonthQuery {
  /** Any day of the month. */
  day: string
  storeId?: number
  /** With the slots of each day: of the kind that `searchType` names, or else of three. */
  isDetailed?: boolean
  searchType?: string
}

export const loadMonth = ({ day, isDetailed, ...rest }: MonthQuery) =>
  boardCall<{ today: string; controls: BoardDay[] | null }>(isDetailed ? 'list2' : 'list', {
    ...rest,
    date: `${day} 14:14:14`,
  })

const brokenData = 99999

/** `withSlots`: the places that are free or disabled stand among the shootings. */
export async function loadGuests(query: object, { withSlots = false } = {}) {
  const result = await boardCall<Omit<BoardRow, 'key'>[] | null>(withSlots ? 'getAllTimeDetail' : 'getDetail', query)
  if (!result.ok && result.reply?.errorCode === brokenData) toast.error('数据异常')
  return result
}
