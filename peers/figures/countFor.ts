import { isDeepStrictEqual } from 'node:util'
import type { PlanItem } from '../common/salary/plans'
import type { Basis, Entry, Terms } from '../common/salary/salaries'
import { sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { entriesOf, sharesOfStaff } from './entries'
import { incomeOf, moneyLines } from './money'
import { monthOf } from './query'
import { codeOf, figures, workItems } from './salaryItems'
import { shareLines } from './shares'
import { countedAt, isRejected } from './whenCounted'

// What salary plans count for somebody in a month. Everything counts once: in the month in which the last thing happened
// that the plan asks for. Money that an auditor has rejected counts nowhere.

/** Work as such, whatever a plan asks for. */
const anyWork: Terms = { countType: 0, conditions: [] }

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

  /**
   * Under which name each item of a plan is counted from month to month, wherever it stands. A new one follows one that is
   * gone: it pays for nothing that was paid before.
   */
  function placesOf(items: readonly PlanItem[]): string[] {
    const [, last] = [...closed].toSorted(([one], [other]) => (one < other ? 1 : -1))[0] ?? []
    const former = Object.entries((told ?? last)?.items ?? {})
    const places = items.map(
      ({ id, stepId }) => former.find(([place, one]) => one.id === id && place.startsWith(`${stepId}.`))?.[0],
    )
    for (const [at, { stepId }] of items.entries()) {
      for (let number = 0; !places[at]; number++) {
        if (!places.includes(`${stepId}.${number}`)) places[at] = `${stepId}.${number}`
      }
    }
    return places as string[]
  }

  /** What counts of one kind of work or income, under the name of what it is counted for. */
  function entriesFor(stepId: number, terms: Terms, place: string) {
    const known = told?.items[place]
    const isAsTold = known && isDeepStrictEqual(known.terms, terms)
    const entries = isAsTold
      ? known.entries
      : entriesOf(studio, clerkId, closed, { place, stepId, terms }).filter(
          ({ time, value }) => value !== 0 && monthOf(time) === month,
        )
    basis.items[place] = { terms, entries }
    return entries
  }

  /** All that somebody did of one kind, or earned from one kind of income. */
  const totalOf = (stepId: number, countType: number) =>
    sumIn(stepId, entriesFor(stepId, { countType, conditions: [] }, `${stepId}.all ${countType}`))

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
    placesOf,
    entriesFor,
    /** At which a closed month has paid for an item. */
    rateIn: (closedMonth: string, place: string) => closed.get(closedMonth)?.items[place]?.rate,
    totalOf,
    figureOf,
    /** All that they did, whether it is paid for or not. */
    workDone: () =>
      [...workItems].flatMap(([stepId, kind]) =>
        entriesFor(stepId, anyWork, `${stepId}.done`).map(({ key, time, value: pieces }) => ({
          key,
          time,
          kind,
          pieces,
        })),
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
  const all = sharesOfStaff(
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
