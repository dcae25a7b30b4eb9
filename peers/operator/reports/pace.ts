import type { Store } from '../../common/organisation/records'
import type { Period } from '../../figures/query'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

// Most franchise stores have no records of their own. What they do is a steady stream, counted from the day on which each
// began: the same at every look, and the hours of a day add up to it as its days do to a month.

export interface Pace {
  /** How many there were of something in a period, by how many there are to an order; or what those brought at a price. */
  grown: (toAnOrder: number, price?: number) => number
  /** The same of customers, orders and what they bring, of which some stores have records all the same. */
  sold: (toAnOrder: number, price?: number) => number
  /** As `sold`, from the store's first day to the period's last. */
  stands: (toAnOrder: number, price?: number) => number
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

/** Of the stores without records of their own. */
export function paceOf({ collection }: Studio, store: Readonly<Store>, { from, until }: Period): Pace | undefined {
  const { id: storeId, createTime } = store
  const { ordersAWeek = 0, hasBooks } = collection('storeProfiles').where({ storeId })[0] ?? {}
  if (!ordersAWeek) return undefined
  const now = momentText()
  const first = weeksUntil(createTime)
  const ordersUntil = (moment: string) => Math.max(0, weeksUntil(moment) - first) * ordersAWeek
  const end = ordersUntil(until && until < now ? until : now)
  const start = Math.min(end, from ? ordersUntil(from) : 0)

  function total(orders: number, toAnOrder: number, price?: number) {
    const count = Math.floor(orders * toAnOrder + ((storeId * 13 + toAnOrder * 100) % 10) / 10)
    // no two cost quite the same
    return price ? price * count + price * 0.03 * ((count * 7) % 10) : count
  }
  const since =
    (begin: number): Pace['grown'] =>
    (...figure) =>
      total(end, ...figure) - total(begin, ...figure)
  return {
    grown: since(start),
    sold: hasBooks ? () => 0 : since(start),
    stands: hasBooks ? () => 0 : since(0),
    ofStaff: (part) => Math.floor(collection('clerks').where({ storeId, status: 1 }).length * part),
  }
}
