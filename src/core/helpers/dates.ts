export type DateValue = Date | number | string

/** A quick choice of a range picker, in the form the picker takes. */
export interface RangeShortcut {
  text: string
  value: () => [Date, Date]
}

/** Which end of a week, month or year is meant: its start or its end. */
type Edge = 's' | 'e'

const dayLength = 86_400_000
const dayStart = (day: Date) => new Date(new Date(day).setHours(0, 0, 0, 0))
const dayEnd = (day: Date) => new Date(new Date(day).setHours(23, 59, 59, 0))
const twoDigits = (part: number) => String(part).padStart(2, '0')

/** A text without a clock time means that day here; the language would read it as midnight in Greenwich. */
export const toDate = (value: DateValue) =>
  new Date(typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) ? `${value}T00:00` : value)

/** Now plus so many days. */
export const getDays = (days: number) => new Date(Date.now() + days * dayLength)

/** The Monday or Sunday of the week that lies `weeks` from this one, at the present clock time. */
export function getWeekDay(edge: Edge, weeks = 0) {
  const weekday = new Date().getDay() || 7
  return getDays((edge === 's' ? 1 : 7) - weekday + weeks * 7)
}

/** The first or last day of the month that lies `months` from this one. */
export function getMonth(edge: Edge, months = 0) {
  const now = new Date()
  const month = now.getMonth() + months
  return edge === 's' ? new Date(now.getFullYear(), month, 1) : new Date(now.getFullYear(), month + 1, 0)
}

function quarter(offset: number) {
  const now = new Date()
  const firstMonth = (Math.floor(now.getMonth() / 3) + offset) * 3
  return {
    startDate: new Date(now.getFullYear(), firstMonth, 1),
    endDate: new Date(now.getFullYear(), firstMonth + 3, 0),
  }
}
export const getThisQuarter = () => quarter(0)
export const getLastQuarter = () => quarter(-1)

/** 1 January or 31 December of the year that lies `years` from this one. */
export function getYear(edge: Edge, years: number | string = 0) {
  const year = new Date().getFullYear() + Number(years)
  return edge === 's' ? new Date(year, 0, 1) : new Date(year, 11, 31)
}

const shortcut = (text: string, days: () => [Date, Date]): RangeShortcut => ({
  text,
  value() {
    const [first, last] = days()
    return [dayStart(first), dayEnd(last)]
  },
})

/** The standard quick choices of a range picker. */
export const rangePickerOptions = () => ({
  shortcuts: [
    shortcut('昨天', () => [getDays(-1), getDays(-1)]),
    shortcut('今天', () => [getDays(0), getDays(0)]),
    shortcut('本周', () => [getWeekDay('s'), getWeekDay('e')]),
    shortcut('上周', () => [getWeekDay('s', -1), getWeekDay('e', -1)]),
    shortcut('本月', () => [getMonth('s'), getMonth('e')]),
    shortcut('上月', () => [getMonth('s', -1), getMonth('e', -1)]),
    shortcut('本季度', () => [getThisQuarter().startDate, getThisQuarter().endDate]),
    shortcut('本年度', () => [getYear('s'), getYear('e')]),
  ],
})

/** A screen's own quick choices, followed by the standard ones that it doesn't name itself. */
export function mergeDatePickerShortcuts({ shortcuts }: { shortcuts: RangeShortcut[] }) {
  const own = new Set(shortcuts.map(({ text }) => text))
  return { shortcuts: [...shortcuts, ...rangePickerOptions().shortcuts.filter(({ text }) => !own.has(text))] }
}

/** Fills the letters Y, m, d, H, i and s of a format; without a time, for now. */
export function getDateStrByFormat(time?: DateValue | null, format = 'Y-m-d') {
  const date = toDate(time || Date.now())
  const parts: Record<string, number> = {
    m: date.getMonth() + 1,
    d: date.getDate(),
    H: date.getHours(),
    i: date.getMinutes(),
    s: date.getSeconds(),
  }
  return format.replace(/[YmdHis]/g, (letter) =>
    letter === 'Y' ? String(date.getFullYear()).padStart(4, '0') : twoDigits(parts[letter]!),
  )
}
export { getDateStrByFormat as changeDateToTimeStr }

export const formatTime = (date: DateValue) => getDateStrByFormat(date, 'Y-m-d H:i:s')

/** Fills a pattern such as "yyyy-MM-dd hh:mm"; "--" where there is no date. */
export function formatDate(value: DateValue | null | undefined, pattern: string) {
  const date = value ? toDate(value) : undefined
  if (!date || Number.isNaN(date.getTime())) return '--'
  const number = (part: number) => (letters: string) => (letters.length === 1 ? String(part) : twoDigits(part))
  return pattern
    .replace(/y+/, (letters) => String(date.getFullYear()).slice(-letters.length))
    .replace(/M+/, number(date.getMonth() + 1))
    .replace(/d+/, number(date.getDate()))
    .replace(/h+/, number(date.getHours()))
    .replace(/m+/, number(date.getMinutes()))
    .replace(/s+/, number(date.getSeconds()))
    .replace(/S/, String(date.getMilliseconds()))
}

/** Whether date pickers offer days that have passed. */
export const hasAbilityToChoosePastDates: boolean = true

/** What a picker takes as `disabled-date`: refuses the days before the server's today where past days aren't offered. */
export const disablePastDates =
  (serverTime: DateValue, pastOffered = hasAbilityToChoosePastDates) =>
  (day: Date) =>
    !pastOffered && day.getTime() < toDate(serverTime).getTime() - dayLength
