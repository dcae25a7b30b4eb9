import type { Loss } from '@/core/blocks'
import { mapData } from '@/core/request'
import { loadCommissionPlans, type CommissionPlan } from '../commission-plans/commissionPlans.api'
import { planKinds, type PlanKind } from '../planKinds'
import { loadAllPlans, type CategoryPlan } from './categoryPlans.api'

function paysBy({ fullAmountId, salaryPlanItems }: CommissionPlan, { type }: PlanKind, { id }: CategoryPlan) {
  if (type === planKinds.reward.type) return fullAmountId === id
  const field = type === planKinds.performance.type ? 'achievementId' : 'pieceId'
  return salaryPlanItems?.some((item) => item[field] === id)
}

/** The plans that these categories have, and would lose. */
export const plansOf = async (kind: PlanKind, categoryIds: readonly number[]) =>
  mapData(await loadAllPlans(kind), (all) =>
    (all?.content ?? []).filter(({ id, categoryId }) => id && categoryIds.includes(categoryId)),
  )

/** The `rule` of what takes plans from categories, whichever way: who is paid by one would get nothing for it any more. */
export async function whoIsPaidBy(kind: PlanKind, categoryIds: readonly number[]): Loss {
  const lost = await plansOf(kind, categoryIds)
  if (!lost.ok || !lost.data.length) return mapData(lost, () => undefined)
  return mapData(await loadCommissionPlans({ id: '', pageNumber: 1, pageSize: 9999 }), (commissions) => {
    for (const plan of lost.data) {
      const user = commissions?.content.find((commission) => paysBy(commission, kind, plan))
      if (user) return `提成方案“${user.planName}”正在使用“${plan.categoryName}”的方案`
    }
    return undefined
  })
}
