import type { PaidWork } from '../common/salary/salaries'
import { cents } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { countFor } from './countFor'
import { countedItems, isOfMoney } from './pay'

/**
 * What each piece of work brings somebody in a month ("2026-03"): together the month's commission for pieces. A rate that
 * depends on the number of pieces is that of the whole month, and what a plan leaves out was done last.
 */
export function workPaidIn(studio: Studio, clerkId: number, month: string): PaidWork[] {
  const { collection } = studio
  const [plans] = collection('staffPlans').where({ clerkId })
  const commission = collection('commissionPlans').find(plans?.commissionId)
  if (!commission) return []
  return countedItems(studio, countFor(studio, clerkId, month), commission).flatMap(({ item, own, rated, late }) => {
    if (isOfMoney(item)) return []
    let left = rated.paid
    const paid = own
      .toSorted((one, other) => (one.time < other.time ? -1 : 1))
      .map(({ key, time, value }) => {
        const counted = Math.min(left, value)
        left -= counted
        return { key, time, amount: cents(rated.rate) * counted }
      })
    return [...paid, ...late.map(({ key, time, value, rate }) => ({ key, time, amount: cents(rate) * value }))]
  })
}

/** Paid work, as it was told once the month is closed. */
export function paidWork(studio: Studio, clerkId: number, month: string) {
  const [salary] = studio.collection('salaries').where({ clerkId, calculateDate: month })
  return salary?.closedOn ? salary.work : workPaidIn(studio, clerkId, month)
}

/** What somebody did in a month. Work of a closed one that is done anew doesn't move: only more of it counts later. */
export const doneWork = (studio: Studio, clerkId: number, month: string) => countFor(studio, clerkId, month).workDone()
