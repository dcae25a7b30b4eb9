import { staffAtWork } from '../../common/organisation/presence'
import type { Store } from '../../common/organisation/records'
import type { Period } from '../../figures/query'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

// Most franchise stores have orders and money, but no records of who visits their site, and of what their staff learn and
// share. That is a steady stream, counted from the day on which each began: the same at every look, and the hours of a day
// add up to it as its days do to a month.

export interface Pace {
  /** How many there were of something in a period, by how many a week brings to a store of size 1; or their price. */
  grown: (aWeek: number, price?: number) => number
  /** So much of its staff. */
  ofStaff: (part: number) => number
}

/** The part of a week's business that is done when each of its days begins: most customers come at the weekend. */
const doneBefore = [0, 0.09, 0.18, 0.28, 0.39, 0.52, 0.75, 1]
const opensAt = 10
const hoursADay = 10
/** The part that comes at any hour. */
const online = 0.25

/** How many weeks of business lie before a moment. */
function weeksUntil(moment: string) {
  const daysSinceMonday = Date.parse(moment.slice(0, 10)) / 86_400_000 + 3
  const week = Math.floor(daysSinceMonday / 7)
  const weekday = daysSinceMonday - week * 7
  // the last second of an hour is the end of it
  const hour = Number(moment.slice(11, 13)) + Number(moment.endsWith(':59:59'))
  const partOfDay = online * (hour / 24) + (1 - online) * Math.min(1, Math.max(0, (hour - opensAt) / hoursADay))
  return week + doneBefore[weekday]! + partOfDay * (doneBefore[weekday + 1]! - doneBefore[weekday]!)
}

/** Of the stores without such records. */
export function paceOf({ collection }: Studio, store: Readonly<Store>, { from, until }: Period): Pace | undefined {
  const { id: storeId, createTime, closedTime } = store
  const { size = 0 } = collection('storeProfiles').where({ storeId })[0] ?? {}
  if (!size) return undefined
  const last = closedTime ?? momentText()
  const first = weeksUntil(createTime)
  const workUntil = (moment: string) => Math.max(0, weeksUntil(moment) - first) * size
  const end = workUntil(until && until < last ? until : last)
  const start = Math.min(end, from ? workUntil(from) : 0)

  function total(work: number, aWeek: number, price?: number) {
    const count = Math.floor(work * aWeek + ((storeId * 13 + aWeek * 100) % 10) / 10)
    // no two cost quite the same
    return price ? price * count + price * 0.03 * ((count * 7) % 10) : count
  }
  return {
    grown: (...figure) => total(end, ...figure) - total(start, ...figure),
    ofStaff: (part) => Math.floor(staffAtWork({ collection }, { storeId }).length * part),
  }
}
