import { momentText } from './moments'

/** The day "2026-03-08" that lies so many days from another, or from today. */
export function dayAfter(days: number, from = momentText()): string {
  const day = new Date(`${dayOf(from)}T12:00`)
  day.setDate(day.getDate() + days)
  return dayOf(momentText(day))
}

export const today = () => dayOf(momentText())
export const dayOf = (moment: string) => moment.slice(0, 10)
/** "2026-03" after "2026-02", and before "2026-04". */
export const monthAfter = (month: string) => dayAfter(31, `${month}-01`).slice(0, 7)
export const monthBefore = (month: string) => dayAfter(-1, `${month}-01`).slice(0, 7)
/** "09:30" */
export const clockOf = (moment: string) => moment.slice(11, 16)
/** "1" is Monday, "7" Sunday. */
export const weekdayOf = (day: string) => String(new Date(`${dayOf(day)}T12:00`).getDay() || 7)

/** The end of what begins at `start`. One that lies before it is of the next day; without one it ends as it begins. */
export const endAfter = (start: string, end: string) =>
  end && end < start ? `${dayAfter(1, end)}${end.slice(10)}` : end || start

export function daysBetween(first: string, last: string): string[] {
  const days = []
  for (let day = dayOf(first); day <= dayOf(last); day = dayAfter(1, day)) days.push(day)
  return days
}

/**
 * A sent day or moment in the one form that records keep and that compares as text. Pages send "2026-3-8", "2026-03-08
 * 10:00", milliseconds and more; `clock` stands in where there is none. Empty for what is no date.
 */
export function momentOf(sent: unknown, clock = '00:00:00'): string {
  const text = String(sent ?? '')
  if (/^\d{4}-.*T.*Z$/.test(text)) return momentText(new Date(text))
  if (/^\d{12,}$/.test(text)) return momentText(new Date(Number(text)))
  const [, year, ...rest] = /^(\d{4})-(\d\d?)-(\d\d?)(?:[ T](\d\d?):(\d\d)(?::(\d\d))?)?/.exec(text) ?? []
  if (!year) return ''
  const [month, day, hour, minute, second = '00'] = rest.map((part) => part?.padStart(2, '0'))
  return `${year}-${month}-${day} ${hour ? `${hour}:${minute}:${second}` : clock}`
}

/** Whether a moment lies in a sent range. An end without a clock time includes its day; no range includes everything. */
export function isWithin(moment: string, start: unknown, end: unknown): boolean {
  const [own, from, until] = [momentOf(moment), momentOf(start), momentOf(end, '23:59:59')]
  if (!from && !until) return true
  return own !== '' && own >= from && (!until || own <= until)
}
