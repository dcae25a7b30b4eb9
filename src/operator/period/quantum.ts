import type { PeriodChoice } from '@/common/reports'

/** Chips of the operator's reports, by the number of days that each sends. */
export const ownRange = '999'
export const quantumChips = [
  { id: '', name: '全部' },
  { id: '1', name: '今天' },
  { id: '7', name: '近7天' },
  { id: '15', name: '近15天' },
  { id: ownRange, name: '自定义时间段' },
]

/** A period as the operator's reports send it: a number of days, or a range of one's own. */
export const sentQuantum = ({ choice, start, end }: PeriodChoice) =>
  choice === ownRange
    ? { timeQuantum: '', startTime: start, endTime: end }
    : { timeQuantum: choice, startTime: '', endTime: '' }
