import { dayPattern, formatDate, lastDays, period, rangeShortcuts, today, type Period } from '@/core/helpers/dates'

/** What a report is about: one of the quick choices, or a range of days (or moments). Never both. */
export interface PeriodChoice {
  /** The name of a chip. */
  choice: string
  start: string
  end: string
}

export const anyTime = (): PeriodChoice => ({ choice: '', start: '', end: '' })
/** A range that marks the chip 今天 where there is one. */
export const onlyToday = (): PeriodChoice => ({ choice: '', start: today(), end: today() })

export interface PeriodChip {
  text: string
  /** What it stands for now. */
  days: () => Period
}
/** By the `choice` that they make. */
export type Chips = Record<string, PeriodChip>

/** Chips of the money's reports. */
export const dayChips = {
  today: { text: '今天', days: () => lastDays(1) },
  yesterday: { text: '昨天', days: () => period('day', -1) },
  three: { text: '近三天', days: () => lastDays(3) },
  seven: { text: '近七天', days: () => lastDays(7) },
  month: { text: '本月', days: () => [period('month')[0], period('day')[1]] },
} satisfies Chips

/** Chips of the boards and of decisions. An average is one by the chip's `unit`. */
export const quickChips = {
  yesterday: { text: '昨日', unit: '天', days: () => period('day', -1) },
  today: { text: '今日', unit: '天', days: () => period('day') },
  lastWeek: { text: '上周', unit: '周', days: () => period('week', -1) },
  week: { text: '本周', unit: '周', days: () => period('week') },
  lastMonth: { text: '上月', unit: '月', days: () => period('month', -1) },
  month: { text: '本月', unit: '月', days: () => period('month') },
  quarter: { text: '本季度', unit: '季', days: () => period('quarter') },
  year: { text: '本年度', unit: '年', days: () => period('year') },
} satisfies Record<string, PeriodChip & { unit: string }>

interface Cycle extends PeriodChip {
  before: string
  timeType: string
}

/** Chips that are compared with the period before them; the customer service knows them by their `timeType`. */
export const cycleChips = {
  today: { text: '今日', before: '昨日', timeType: '1', days: () => period('day') },
  week: { text: '本周', before: '上一周', timeType: '2', days: () => period('week') },
  month: { text: '本月', before: '上一月', timeType: '3', days: () => period('month') },
  year: { text: '今年', before: '上一年', timeType: '4', days: () => period('year') },
} satisfies Record<string, Cycle>

/** Chips of the operator's reports, by the number of days that each sends. */
export const ownRange = '999'
export const quantumChips = [
  { id: '', name: '全部' },
  { id: '1', name: '今天' },
  { id: '7', name: '近7天' },
  { id: '15', name: '近15天' },
  { id: ownRange, name: '自定义时间段' },
]

const asDays = ([start, end]: Period) => ({ start: formatDate(start), end: formatDate(end) })

/** The chip that a period amounts to, however it was chosen. */
export function chipOf({ choice, start, end }: PeriodChoice, chips: Chips) {
  if (choice || !start) return choice
  return Object.keys(chips).find((name) => {
    const days = asDays(chips[name]!.days())
    return days.start === start && days.end === end
  })
}

/** The chips as shortcuts of a range picker, followed by the usual ones. */
export const shortcutsOf = (chips: Chips) =>
  rangeShortcuts(Object.values(chips).map(({ text, days }) => ({ text, value: days })))

const isDay = (text: string) => text.length === dayPattern.length

/** A range as the services take it: from the first second of its first day to the last one of its last. */
export const sentRange = ({ start, end }: Pick<PeriodChoice, 'start' | 'end'>) => ({
  beginTime: isDay(start) ? `${start} 00:00:00` : start,
  endTime: isDay(end) ? `${end} 23:59:59` : end,
})

/** How many days a quick choice goes back, today included; none for one that ends earlier, and for a range. */
export function daysBack({ choice }: PeriodChoice, chips: Chips) {
  const days = chips[choice]?.days()
  return days && formatDate(days[1]) === today() ? Math.round((+days[1] - +days[0]) / 86_400_000) : undefined
}

/** The days of a period, however it was chosen; empty where none was. */
export function chosenDays({ choice, start, end }: PeriodChoice, chips: Chips) {
  const days = chips[choice]?.days()
  return days ? asDays(days) : { start, end }
}

const cycleOf = ({ choice }: PeriodChoice) => (cycleChips as Record<string, Cycle | undefined>)[choice]

/** What a period and the one before it are called. */
export const cycleNames = (chosen: PeriodChoice) => {
  const { text: now, before } = cycleOf(chosen) ?? { text: '本周期', before: '上周期' }
  return { now, before }
}

/** A period as the analyses of customers send it. */
export function sentCycle(chosen: PeriodChoice) {
  const { timeType } = cycleOf(chosen) ?? {}
  if (timeType) return { timeType, startTime: '', endTime: '', times: [] }
  const { beginTime: startTime, endTime } = sentRange(chosen)
  return { timeType: 0, startTime, endTime, times: startTime ? [startTime, endTime] : [] }
}

/** A period as the money's reports send it: the number of days that end today, or a range. */
export function sentDays(chosen: PeriodChoice, chips: Chips = dayChips) {
  const beforeDay = daysBack(chosen, chips)
  return beforeDay ? { beforeDay } : sentRange(chosenDays(chosen, chips))
}

/** A period as the operator's reports send it: a number of days, or a range of one's own. */
export const sentQuantum = ({ choice, start, end }: PeriodChoice) =>
  choice === ownRange
    ? { timeQuantum: '', startTime: start, endTime: end }
    : { timeQuantum: choice, startTime: '', endTime: '' }
