import { cents, sumOf } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { workOf } from './counted'
import { isOfMoney, ratedBy } from './pay'

/**
 * What each piece of work brings somebody in a month ("2026-03"), in cents: together the month's commission for pieces. A
 * rate that depends on the number of pieces is that of the whole month, and what a plan leaves out was done last.
 */
export function paidWork(studio: Studio, clerkId: number, month: string) {
  const { collection } = studio
  const [plans] = collection('staffPlans').where({ clerkId })
  const items = collection('commissionPlans').find(plans?.commissionId)?.items ?? []
  return items
    .filter((item) => !isOfMoney(item))
    .flatMap((item) => {
      const plan = collection('ratePlans').find(item.planId)
      const category = collection('salaryCategories').find(plan?.categoryId)
      if (!plan || !category) return []
      const work = workOf(studio, { clerkIds: [clerkId], month }, item).toSorted((one, other) =>
        one.time < other.time ? -1 : 1,
      )
      const { rate, paid } = ratedBy(
        plan,
        category.salaryType,
        sumOf(work, ({ pieces }) => pieces),
      )
      let left = paid
      return work.map((line) => {
        const counted = Math.min(left, line.pieces)
        left -= counted
        return { ...line, amount: cents(rate) * counted }
      })
    })
}
