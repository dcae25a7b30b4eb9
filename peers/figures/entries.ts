import { roundOf } from '../common/orders/records'
import type { Basis, Entry, Terms } from '../common/salary/salaries'
import { monthAfter } from '../kernel/days'
import { groupBy } from '../kernel/lists'
import { sumOf } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { monthOf } from './query'
import { figures, moneyItemOf, workItems } from './salaryItems'
import { shareLines } from './shares'
import { countsAt, isRejected, whenAll, type Line } from './whenCounted'
import { workKey, workLines } from './work'

// A month that was computed after its end is closed: it keeps what it has counted. Whatever happens to that later counts in
// the next open month, by the difference that it makes.

/** What somebody's closed months have counted, by month. */
export type ClosedMonths = ReadonlyMap<string, Basis>

/** Something that a plan pays for, at a place of the plan. */
interface Item {
  place: string
  stepId: number
  terms: Terms
}

/** The shares of these people in all money that wasn't rejected. */
export const sharesOfStaff = (studio: Studio, clerkIds: readonly number[]) =>
  shareLines(studio).filter(({ flow, share }) => clerkIds.includes(share.clerkId) && !isRejected(flow))

const workOfAll = (studio: Studio) =>
  remember(studio, 'work by person', () => groupBy(workLines(studio), ({ clerkId }) => clerkId))

/**
 * What somebody ever did of one kind or earned from one kind of income, in all where it is their performance. Each has a
 * key that outlasts whatever is done anew: a share that is taken back and given again is the same one.
 */
function linesOf(studio: Studio, clerkId: number, stepId: number): Map<string, Line[]> {
  const kind = workItems.get(stepId)
  if (kind) {
    return remember(studio, `${kind} by ${clerkId}`, () => {
      const work = (workOfAll(studio).get(clerkId) ?? []).filter((line) => line.kind === kind)
      const lines = work.map((line) => ({ ...line, time: line.finished, value: line.pieces - line.uncounted }))
      return groupBy(lines, workKey)
    })
  }
  const shares = sharesOfStaff(studio, [clerkId]).filter(
    (line) => stepId === figures.own || moneyItemOf(line)?.stepId === stepId,
  )
  const lines = shares.map(({ flow, order, share, time, amount: value }) => {
    const round = order && roundOf(studio, { orderId: order.id, growNum: share.growNum || flow.growNum })
    return { clerkId, time, value, order, round, flow, share }
  })
  return groupBy(lines, ({ flow, share }) =>
    [flow.id, share.clerkType, share.growNum ?? 0, share.serviceId ?? 0].join('.'),
  )
}

const whenAllCount = (studio: Studio, lines: readonly Line[], terms: Terms) =>
  whenAll(lines.map((line) => countsAt(studio, line, terms)))

/** What is late for a closed month counts at the start of the next open one. */
function lateEntry(closed: ClosedMonths, lateFor: string) {
  let month = lateFor
  while (closed.has(month)) month = monthAfter(month)
  return { time: `${month}-01 00:00:00`, lateFor }
}

/** When something counts that no closed month has counted. One that had such an item would have, had it known. */
function newEntry(studio: Studio, closed: ClosedMonths, { place, terms }: Item, lines: readonly Line[]) {
  const time = whenAllCount(studio, lines, terms)
  const former = closed.get(monthOf(time))
  if (!time || !former) return { time }
  const item = former.items[place]
  const formerly = item ? whenAllCount(studio, lines, item.terms) : ''
  return formerly && closed.has(monthOf(formerly)) ? lateEntry(closed, monthOf(formerly)) : { time: formerly }
}

/** What has changed of something since closed months have counted it. */
function changeSince(studio: Studio, { stepId, terms }: Item, lines: readonly Line[], counted: readonly Entry[]) {
  const change = sumOf(lines, ({ value }) => value) - sumOf(counted, ({ value }) => value)
  if (!workItems.has(stepId)) return change
  // work that is done anew was paid; only more of it is paid on top
  return change > 0 && whenAllCount(studio, lines, terms) ? change : 0
}

/** All that somebody ever did or earned of what an item pays for, each with the moment at which it counts. */
export function entriesOf(studio: Studio, clerkId: number, closed: ClosedMonths, item: Item): Entry[] {
  const own = linesOf(studio, clerkId, item.stepId)
  const months = [...closed].toSorted(([one], [other]) => (one < other ? -1 : 1))
  const counted = groupBy(
    months.flatMap(([lateFor, { items }]) =>
      (items[item.place]?.entries ?? []).map((entry) => ({ ...entry, lateFor })),
    ),
    ({ key }) => key,
  )
  // a share that is gone was only counted before
  const keys = new Set([...own.keys(), ...counted.keys()])
  return [...keys].map((key) => {
    const lines = own.get(key) ?? []
    const former = counted.get(key)
    const { flow, order } = lines[0] ?? {}
    const name = flow?.serialNumber ?? order?.orderNum ?? former?.[0]?.name ?? ''
    if (!former)
      return { key, value: sumOf(lines, ({ value }) => value), name, ...newEntry(studio, closed, item, lines) }
    const value = changeSince(studio, item, lines, former)
    return { key, value, name, ...lateEntry(closed, former.at(-1)!.lateFor) }
  })
}
