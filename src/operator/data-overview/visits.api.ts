import { erpApi } from '@/common/apis'
import { anyTime } from '@/common/reports'
import { formatDate } from '@/core/helpers/dates'
import { mapData } from '@/core/request'
import { sentQuantum } from '../period/quantum'

/** How customers come to the stores' sites. */
export interface VisitSummary {
  /** Pages that were looked at. */
  browseCount: number
  visitCount: number
  visitorCount: number
  newUserCount: number
  /** Of the visits that ended with their first page. */
  bounceRate: string
  averageSeconds: number
  /** All by which the operator has won stores. */
  channels: string[]
}

export const blankVisitQuery = () => ({ period: anyTime(), sourceType: '' })

export const loadVisits = ({ period, ...query }: ReturnType<typeof blankVisitQuery>) =>
  erpApi.post<VisitSummary | null>('sorvane/Report/visit/summary', { ...query, ...sentQuantum(period) })

type Counts = { count: number }[] | null
interface Week {
  dateInterval: { Date: string | null }[] | null
  selectAllStoreNum: Counts
  selectAllseryNum: Counts
  marketMap: Counts
}
const countsIn = (counts: Counts) => counts?.map(({ count }) => count) ?? []

/** The last seven days, as the text that a `<DayLineChart>` reads. */
export async function loadWeek() {
  const result = await erpApi.get<Week | null>('/sorvane/Report/visit/zxTj', { dayNum: 7, startTime: '', endTime: '' })
  return mapData(result, (week) =>
    JSON.stringify({
      time: week?.dateInterval?.map(({ Date: day }) => formatDate(day, 'DD')) ?? [],
      msgData1: countsIn(week?.selectAllStoreNum ?? null),
      msgData2: countsIn(week?.selectAllseryNum ?? null),
      msgData3: countsIn(week?.marketMap ?? null),
    }),
  )
}
