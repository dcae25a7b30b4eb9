import { sentRange, type PeriodChoice } from '@/common/reports'
import { periods, type RangeShortcut } from '@/core/helpers/dates'

interface Cycle extends RangeShortcut {
  /** In the names of figures: of this period, and of the one before it. */
  now: string
  before: string
  timeType: string
}

/** Chips that are compared with the period before them; the customer service knows them by their `timeType`. */
export const cycleChips = {
  today: { ...periods.today, now: '今日', before: '昨日', timeType: '1' },
  week: { ...periods.week, now: '本周', before: '上一周', timeType: '2' },
  month: { ...periods.month, now: '本月', before: '上一月', timeType: '3' },
  year: { ...periods.year, now: '今年', before: '上一年', timeType: '4' },
} satisfies Record<string, Cycle>

const cycleOf = ({ choice }: PeriodChoice) => (cycleChips as Record<string, Cycle | undefined>)[choice]

/** What a period and the one before it are called. */
export const cycleNames = (chosen: PeriodChoice) => {
  const { now, before } = cycleOf(chosen) ?? { now: '本周期', before: '上周期' }
  return { now, before }
}

/** A period as the analyses of customers send it. */
export function sentCycle(chosen: PeriodChoice) {
  const { timeType } = cycleOf(chosen) ?? {}
  if (timeType) return { timeType, startTime: '', endTime: '', times: [] }
  const { beginTime: startTime, endTime } = sentRange(chosen)
  return { timeType: 0, startTime, endTime, times: startTime ? [startTime, endTime] : [] }
}
