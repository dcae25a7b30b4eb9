import { isDeepStrictEqual } from 'node:util'
import { monthAfter } from '../kernel/days'
import { groupBy } from '../kernel/lists'
import { sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { roundOf } from '../common/orders/records'
import type { Basis, Entry, Terms } from '../common/salary/salaries'
import { incomeOf, moneyLines } from './money'
import { monthOf } from './query'
import { codeOf, figures, moneyItemOf, workItems } from './salaryItems'
import { shareLines } from './shares'
import { countedAt, countsAt, isRejected, whenAll, type Line } from './whenCounted'
import { workKey, workLines } from './work'

// What salary plans count for somebody in a month. Everything counts once: in the month in which the last thing happened
// that the plan asks for. Money that an auditor has rejected counts nowhere.
//
// A month that was computed after its end is closed: it keeps what it has counted. Whatever happens to that later counts in
// the next open month, by the difference that it makes.

/** Work as such, whatever a plan asks for. */
const anyWork: Terms = { countType: 0, conditions: [] }

/** The shares of these people in all money that wasn't rejected. */
const sharesOf = (studio: Studio, clerkIds: readonly number[]) =>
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
  const shares = sharesOf(studio, [clerkId]).filter(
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

/** In pieces or yuan. */
export function sumIn(stepId: number, entries: readonly Entry[]) {
  const sum = sumOf(entries, ({ value }) => value)
  return workItems.has(stepId) ? sum : yuan(sum)
}

/** Counts for somebody's month ("2026-03") what plans ask for; `basis` tells afterwards what that was. */
export function countFor(studio: Studio, clerkId: number, month: string) {
  const { collection } = studio
  const salaries = collection('salaries').where({ clerkId })
  const closed = new Map(salaries.flatMap((one) => (one.closedOn ? [[one.calculateDate, one.basis]] : [])))
  const told = closed.get(month)
  closed.delete(month)
  const basis: Basis = { items: {}, figures: {} }

  const openFrom = (first: string): string => (closed.has(first) ? openFrom(monthAfter(first)) : first)
  const whenAllCount = (lines: readonly Line[], terms: Terms) =>
    whenAll(lines.map((line) => countsAt(studio, line, terms)))

  /** Of what no closed month has counted. One that had such an item would have, had it known. */
  function newEntry(place: string, lines: readonly Line[], terms: Terms) {
    const time = whenAllCount(lines, terms)
    if (!time || !closed.has(monthOf(time))) return { time }
    const former = closed.get(monthOf(time))!.items[place]
    const formerly = former ? whenAllCount(lines, former.terms) : ''
    if (!formerly || !closed.has(monthOf(formerly))) return { time: formerly }
    return { time: `${openFrom(monthOf(formerly))}-01 00:00:00`, lateFor: monthOf(formerly) }
  }

  function findEntries(place: string, stepId: number, terms: Terms): Entry[] {
    const counted = [...closed].flatMap(([lateFor, { items }]) =>
      (items[place]?.entries ?? []).map((entry) => ({ ...entry, lateFor })),
    )
    const before = groupBy(counted, ({ key }) => key)
    const own = linesOf(studio, clerkId, stepId)
    const isWork = workItems.has(stepId)

    function entryOf(key: string): Entry {
      const lines = own.get(key) ?? []
      const value = sumOf(lines, (line) => line.value)
      const former = before.get(key)?.toSorted((one, other) => (one.lateFor < other.lateFor ? -1 : 1))
      const { flow, order } = lines[0] ?? {}
      const name = flow?.serialNumber ?? order?.orderNum ?? former?.[0]?.name ?? ''
      if (!former) return { key, value, name, ...newEntry(place, lines, terms) }
      const change = value - sumOf(former, (entry) => entry.value)
      const { lateFor } = former.at(-1)!
      const time = `${openFrom(lateFor)}-01 00:00:00`
      // work that is done anew was paid; only more of it is paid on top
      const isOver = isWork && (change < 0 || !whenAllCount(lines, terms))
      return { key, value: isOver ? 0 : change, name, time, lateFor }
    }
    // a share that is gone has its former one alone
    const entries = [...new Set([...own.keys(), ...before.keys()])].map(entryOf)
    return entries.filter(({ time, value }) => value !== 0 && monthOf(time) === month)
  }

  /** What counts of one kind of work or income, at a place of the plan, which may pay for the same in two ways. */
  function entriesFor(stepId: number, terms: Terms, placeInPlan: number | string) {
    const place = `${stepId}.${placeInPlan}`
    const known = told?.items[place]
    const isAsTold = known && isDeepStrictEqual(known.terms, terms)
    const entries = isAsTold ? known.entries : findEntries(place, stepId, terms)
    basis.items[place] = { terms, entries }
    return entries
  }

  /** All that somebody did of one kind, or earned from one kind of income. */
  const totalOf = (stepId: number, countType: number) =>
    sumIn(stepId, entriesFor(stepId, { countType, conditions: [] }, `all ${countType}`))

  function keep(name: string, count: () => number) {
    const figure = told?.figures[name] ?? count()
    basis.figures[name] = figure
    return figure
  }

  /** What a standard compares. */
  function figureOf(stepId: number, countType: number) {
    if (stepId === figures.own) return totalOf(stepId, countType)
    if (stepId === figures.orders) return totalOf(codeOf('taker'), countType)
    const { storeId } = collection('clerks').find(clerkId)!
    const name = `${stepId}.${countType}`
    if (stepId === figures.store) return keep(name, () => incomeIn(studio, storeId, month, countType))
    return keep(name, () => partIn(studio, { clerkId, storeId }, month, countType))
  }

  return {
    basis,
    entriesFor,
    totalOf,
    figureOf,
    /** All that they did, whether it is paid for or not. */
    workDone: () =>
      [...workItems].flatMap(([stepId, kind]) =>
        entriesFor(stepId, anyWork, 'done').map(({ key, time, value: pieces }) => ({ key, time, kind, pieces })),
      ),
    /** What they would have earned from money that an auditor has rejected. */
    rejected: () => keep('rejected', () => rejectedIn(studio, clerkId, month)),
  }
}
export type Count = ReturnType<typeof countFor>

/** What a store has taken in, as reports tell it. */
function incomeIn(studio: Studio, storeId: number, month: string, countType: number) {
  const lines = moneyLines(studio, new Set([storeId]), { from: '', until: '' })
  const counted = lines.filter(
    ({ flow, time }) => !isRejected(flow) && countedAt(studio, flow, time, countType).startsWith(month),
  )
  return yuan(incomeOf(studio, counted))
}

/** How much of the performance of a store's staff is somebody's, in percent. */
function partIn(
  studio: Studio,
  { clerkId, storeId }: { clerkId: number; storeId: number },
  month: string,
  countType: number,
) {
  const staff = studio.collection('clerks').where({ storeId })
  const all = sharesOf(
    studio,
    staff.map(({ id }) => id),
  )
  const shares = all.filter(({ flow, time }) => countedAt(studio, flow, time, countType).startsWith(month))
  const own = sumOf(shares, ({ share, amount }) => (share.clerkId === clerkId ? amount : 0))
  return Math.round((own / (sumOf(shares, ({ amount }) => amount) || 1)) * 10_000) / 100
}

const rejectedIn = (studio: Studio, clerkId: number, month: string) =>
  yuan(
    sumOf(shareLines(studio), ({ flow, share, time, amount }) =>
      isRejected(flow) && share.clerkId === clerkId && time.startsWith(month) ? amount : 0,
    ),
  )
