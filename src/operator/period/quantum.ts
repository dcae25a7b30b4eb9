import type { PeriodChoice } from '@/common/reports'
import { periods } from '@/core/helpers/dates'

/** Chips of the operator's reports, by the number of days that each sends. */
export const recentDays = [
  { id: '1', name: periods.today.text },
  { id: '7', name: periods.sevenDays.text },
  { id: '15', name: periods.fifteenDays.text },
]
export const ownRange = '999'
export const quantumChips = [{ id: '', name: '全部' }, ...recentDays, { id: ownRange, name: '自定义时间段' }]

/** A period as the operator's reports send it: a number of days, or a range of one's own. */
export const sentQuantum = ({ choice, start, end }: PeriodChoice) =>
  choice === ownRange
    ? { timeQuantum: '', startTime: start, endTime: end }
    : { timeQuantum: choice, startTime: '', endTime: '' }
