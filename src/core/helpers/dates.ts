import dayjs from 'dayjs'

export type DateValue = Date | number | string

export const dayPattern = 'YYYY-MM-DD'
export const momentPattern = 'YYYY-MM-DD HH:mm:ss'

/** A date as text, by a pattern of dayjs; empty where there is none. A day without a clock time means that day here. */
export function formatDate(value: DateValue | null | undefined, pattern = dayPattern) {
  const date = dayjs(value || null)
  return date.isValid() ? date.format(pattern) : ''
}

export const today = () => formatDate(Date.now())
/** For the `disabled-date` of a picker of what is yet to come. */
export const isBeforeToday = (day: DateValue) => dayjs(day).isBefore(Date.now(), 'day')

/** A clock time by its minutes since midnight: 570 is 09:30. */
export const clockAt = (minutes: number) =>
  [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':')
/** The clock times from one minute of the day to another, both included. */
export const clockTimes = (first: number, last: number, step: number) =>
  Array.from({ length: Math.max(0, Math.floor((last - first) / step) + 1) }, (_, place) =>
    clockAt(first + place * step),
  )

/** The next full hour, or the last minute where today has none left. */
export function laterToday() {
  const hour = dayjs().add(1, 'hour').startOf('hour')
  return formatDate(hour.isSame(Date.now(), 'day') ? +hour : dayjs().format('YYYY-MM-DD 23:59'), momentPattern)
}

/** From 00:00:00 of its first day to 23:59:59 of its last. */
export type Period = [start: Date, end: Date]

const until = (start: dayjs.Dayjs, next: dayjs.Dayjs): Period => [start.toDate(), next.subtract(1, 'second').toDate()]

/** The present day, week (from Monday), month, quarter or year, or the one that lies `offset` from it. */
export function period(unit: 'day' | 'week' | 'month' | 'quarter' | 'year', offset = 0): Period {
  const day = dayjs().startOf('day')
  const [present, length, step] = (
    {
      day: [day, 1, 'day'],
      week: [day.subtract((day.day() + 6) % 7, 'day'), 7, 'day'],
      month: [day.date(1), 1, 'month'],
      quarter: [day.date(1).subtract(day.month() % 3, 'month'), 3, 'month'],
      year: [day.startOf('year'), 1, 'year'],
    } as const
  )[unit]
  const start = present.add(offset * length, step)
  return until(start, start.add(length, step))
}

/** So many days, of which today is the last. */
export const lastDays = (count: number): Period => [period('day', 1 - count)[0], period('day')[1]]

/** A quick choice of a range picker, in the form the picker takes. */
export interface RangeShortcut {
  text: string
  value: () => Period
}

const usualPeriods = {
  yesterday: { text: '昨天', value: () => period('day', -1) },
  today: { text: '今天', value: () => period('day') },
  week: { text: '本周', value: () => period('week') },
  lastWeek: { text: '上周', value: () => period('week', -1) },
  month: { text: '本月', value: () => period('month') },
  lastMonth: { text: '上月', value: () => period('month', -1) },
  quarter: { text: '本季度', value: () => period('quarter') },
  year: { text: '本年度', value: () => period('year') },
} satisfies Record<string, RangeShortcut>

/** What is pressed in place of choosing a range, wherever that is: each has one name on all screens. */
export const periods = {
  ...usualPeriods,
  threeDays: { text: '近三天', value: () => lastDays(3) },
  sevenDays: { text: '近七天', value: () => lastDays(7) },
  fifteenDays: { text: '近十五天', value: () => lastDays(15) },
  thirtyDays: { text: '近三十天', value: () => lastDays(30) },
} satisfies Record<string, RangeShortcut>

/** From so many days ago to today. */
export const recentShortcuts: RangeShortcut[] = Object.entries({ 最近一周: 7, 最近一个月: 30, 最近三个月: 90 }).map(
  ([text, daysBack]) => ({ text, value: () => lastDays(daysBack + 1) }),
)

/** A screen's own quick choices, followed by the usual ones that it doesn't name itself. */
export const rangeShortcuts = (own: RangeShortcut[] = []) => [
  ...own,
  ...Object.values(usualPeriods).filter((usual) => own.every(({ text }) => text !== usual.text)),
]
