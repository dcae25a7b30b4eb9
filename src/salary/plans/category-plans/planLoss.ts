import { toast } from '@/core/feedback'
import { alreadyDone, notSent, unlessRefused, type CallResult } from '@/core/request'
import { loadCommissionPlans, type CommissionPlan } from '../commission-plans/commissionPlans.api'
import { planKinds, type PlanKind } from '../planKinds'
import { loadAllPlans, type CategoryPlan } from './categoryPlans.api'

function paysBy({ fullAmountId, salaryPlanItems }: CommissionPlan, { type }: PlanKind, { id }: CategoryPlan) {
  if (type === planKinds.reward.type) return fullAmountId === id
  const field = type === planKinds.performance.type ? 'achievementId' : 'pieceId'
  return salaryPlanItems?.some((item) => item[field] === id)
}

/**
 * For `sendKnowing`, before categories lose their plans, whichever way. Whoever is paid by one would get nothing for it any
 * more, so that is held back; `question` gets the number of all others.
 */
export async function planLoss(
  kind: PlanKind,
  categoryIds: readonly number[],
  question: (plans: number) => string | undefined,
): Promise<CallResult<string | undefined>> {
  const all = unlessRefused(await loadAllPlans(kind))
  if (!all.ok) return notSent
  const lost = all.data?.content.filter(({ id, categoryId }) => id && categoryIds.includes(categoryId)) ?? []
  const commissions = lost.length
    ? unlessRefused(await loadCommissionPlans({ id: '', pageNumber: 1, pageSize: 9999 }))
    : alreadyDone
  if (!commissions.ok) return notSent
  for (const plan of lost) {
    const user = commissions.data?.content.find((commission) => paysBy(commission, kind, plan))
    if (!user) continue
    toast.warning(`提成方案“${user.planName}”正在使用“${plan.categoryName}”的方案`)
    return notSent
  }
  return { ok: true, data: question(lost.length), msg: '' }
}
