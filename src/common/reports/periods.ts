import {
  dayPattern,
  formatDate,
  period,
  periods,
  rangeShortcuts,
  today,
  type Period,
  type RangeShortcut,
} from '@/core/helpers/dates'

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

/** By the `choice` that they make. */
export type Chips = Record<string, RangeShortcut>

/** Chips of the money's reports. */
export const dayChips = {
  today: periods.today,
  yesterday: periods.yesterday,
  three: periods.threeDays,
  seven: periods.sevenDays,
  month: { ...periods.month, value: () => [period('month')[0], period('day')[1]] },
} satisfies Chips

/** Chips of the boards and of decisions. An average is one by the chip's `unit`. */
export const quickChips = {
  yesterday: { ...periods.yesterday, unit: '天' },
  today: { ...periods.today, unit: '天' },
  lastWeek: { ...periods.lastWeek, unit: '周' },
  week: { ...periods.week, unit: '周' },
  lastMonth: { ...periods.lastMonth, unit: '月' },
  month: { ...periods.month, unit: '月' },
  quarter: { ...periods.quarter, unit: '季' },
  year: { ...periods.year, unit: '年' },
} satisfies Record<string, RangeShortcut & { unit: string }>

const asDays = ([start, end]: Period) => ({ start: formatDate(start), end: formatDate(end) })

/** The chip that a period amounts to, however it was chosen. */
export function chipOf({ choice, start, end }: PeriodChoice, chips: Chips) {
  if (choice || !start) return choice
  return Object.keys(chips).find((name) => {
    const days = asDays(chips[name]!.value())
    return days.start === start && days.end === end
  })
}

/** The chips as shortcuts of a range picker, followed by the usual ones. */
export const shortcutsOf = (chips: Chips) => rangeShortcuts(Object.values(chips))

const isDay = (text: string) => text.length === dayPattern.length

/** A range as the services take it: from the first second of its first day to the last one of its last. */
export const sentRange = ({ start, end }: Pick<PeriodChoice, 'start' | 'end'>) => ({
  beginTime: isDay(start) ? `${start} 00:00:00` : start,
  endTime: isDay(end) ? `${end} 23:59:59` : end,
})

/** How many days a quick choice goes back, today included; none for one that ends earlier, and for a range. */
export function daysBack({ choice }: PeriodChoice, chips: Chips) {
  const days = chips[choice]?.value()
  return days && formatDate(days[1]) === today() ? Math.round((+days[1] - +days[0]) / 86_400_000) : undefined
}

/** The days of a period, however it was chosen; empty where none was. */
export function chosenDays({ choice, start, end }: PeriodChoice, chips: Chips) {
  const days = chips[choice]?.value()
  return days ? asDays(days) : { start, end }
}

/** A period as the money's reports send it: the number of days that end today, or a range. */
export function sentDays(chosen: PeriodChoice, chips: Chips = dayChips) {
  const beforeDay = daysBack(chosen, chips)
  return beforeDay ? { beforeDay } : sentRange(chosenDays(chosen, chips))
}
