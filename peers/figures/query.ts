import { reach } from '../common/organisation/access'
import { dayAfter, dayOf, daysBetween, momentOf, today, weekdayOf } from '../kernel/days'
import type { Call, Fields } from '../kernel/endpoint'
import { idsOf } from '../kernel/lists'

// Reports ask for periods and stores in many spellings. These are the only readers of them.

export interface Period {
  /** Moments; empty where the period is open. */
  from: string
  until: string
}

const starts = ['begin', 'start', 'min', 'cashStart']
const ends = ['end', 'max', 'cashEnd']
const sorts = ['Time', 'Date', 'PaymentTime', 'PayTime', 'PayDate']
const sentUnder = (body: Fields, words: string[]) =>
  words.flatMap((word) => sorts.map((sort) => body[word + sort])).find((value) => value !== undefined && value !== '')

const lastDayOf = (year: unknown, month: unknown) => {
  const next = new Date(Number(year), Number(month), 1, 12)
  return dayAfter(-1, `${next.getFullYear()}-${String(next.getMonth() + 1).padStart(2, '0')}-01`)
}
const monthText = (year: unknown, month: unknown) => `${year as string}-${String(month).padStart(2, '0')}`

/** The first or the last day of what may be a month: "2026-03". */
function dayIn(sent: unknown, isLast = false) {
  const [, year, month] = /^(\d{4})-(\d\d?)$/.exec(String(sent)) ?? []
  if (!year) return sent
  return isLast ? lastDayOf(year, month) : `${monthText(year, month)}-01`
}

/** The period that a report's query means: days, the last so many days, or months. */
export function periodOf(query: object): Period {
  const body = query as Fields
  const whole = (first: string, last: string) => ({ from: momentOf(first), until: momentOf(last, '23:59:59') })
  const days = Number(body.beforeDay || body.day || body.timeQuantum)
  if (days) return whole(dayAfter(1 - days), today())
  const { beginYear, beginMonth, endYear, endMonth } = body
  if (beginYear && beginMonth) {
    const lastYear = endYear || beginYear
    const lastMonth = endMonth || beginMonth
    return whole(`${monthText(beginYear, beginMonth)}-01`, lastDayOf(lastYear, lastMonth))
  }
  const from = momentOf(dayIn(sentUnder(body, starts)))
  const until = momentOf(dayIn(sentUnder(body, ends), true), '23:59:59')
  // a period of whole days may end with the midnight after it
  const isNextDay = until.endsWith(' 00:00:00') && until > from
  return { from, until: isNextDay ? `${dayAfter(-1, until)} 23:59:59` : until }
}

/** The present day, week, month or year, by the `timeType` that asks for it. */
const cycles: Record<string, (day: string) => [first: string, last: string]> = {
  1: (day) => [day, day],
  2: (day) => [dayAfter(1 - Number(weekdayOf(day)), day), dayAfter(7 - Number(weekdayOf(day)), day)],
  3: (day) => [`${monthOf(day)}-01`, lastDayOf(day.slice(0, 4), day.slice(5, 7))],
  4: (day) => [`${day.slice(0, 4)}-01-01`, `${day.slice(0, 4)}-12-31`],
}

/** A period that a report compares with the one before: a day, week, month or year, or a range of as many days. */
export function cyclesOf(query: object): { now: Period; before: Period } {
  const whole = ([first, last]: [string, string]) => ({ from: `${first} 00:00:00`, until: `${last} 23:59:59` })
  const cycle = cycles[(query as Fields).timeType as string]
  if (cycle) {
    const now = whole(cycle(today()))
    return { now, before: whole(cycle(dayAfter(-1, now.from))) }
  }
  const now = periodOf(query)
  const days = now.from && now.until ? daysBetween(now.from, now.until).length : 0
  return { now, before: days ? whole([dayAfter(-days, now.from), dayAfter(-1, now.from)]) : now }
}

export const isIn = ({ from, until }: Period, moment: string) =>
  moment !== '' && moment >= from && (!until || moment <= until)

/** For what is known by its day alone: it counts at noon. */
export const isDayIn = (period: Period, day: string) => isIn(period, `${dayOf(day)} 12:00:00`)

export const monthOf = (moment: string) => dayOf(moment).slice(0, 7)

/** Whoever asks for all stores of a group means those that were closed since, too: their money came in all the same. */
export function withClosed({ collection, store }: Pick<Call<object>, 'collection' | 'store'>, ids: readonly number[]) {
  const group = collection('stores').where({ storeGroupId: store.storeGroupId })
  const isWhole = ids.length > 1 && group.every(({ id, isDel }) => isDel || ids.includes(id))
  return new Set([...ids, ...(isWhole ? group.map(({ id }) => id) : [])])
}

/** The stores whose figures a query asks for, as far as the user may see them: their own where it names none. */
export function askedStores(call: Pick<Call<object>, 'collection' | 'clerk' | 'store' | 'body'>): Set<number> {
  const { storeIds, storeGroupIds, storeId } = call.body as Fields
  const lists = [storeIds, storeGroupIds, storeId].map(idsOf).filter((ids) => ids.length)
  const [first = [String(call.store.id)], ...others] = lists
  const asked = first.filter((id) => others.every((ids) => ids.includes(id)) && reach(call, id))
  return withClosed(call, asked.map(Number))
}
