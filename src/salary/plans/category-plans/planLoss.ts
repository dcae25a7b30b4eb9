import type { Loss } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { alreadyDone, notSent } from '@/core/request'
import { loadCommissionPlans, type CommissionPlan } from '../commission-plans/commissionPlans.api'
import { planKinds, type PlanKind } from '../planKinds'
import { loadAllPlans, type CategoryPlan } from './categoryPlans.api'

function paysBy({ fullAmountId, salaryPlanItems }: CommissionPlan, { type }: PlanKind, { id }: CategoryPlan) {
  if (type === planKinds.reward.type) return fullAmountId === id
  const field = type === planKinds.performance.type ? 'achievementId' : 'pieceId'
  return salaryPlanItems?.some((item) => item[field] === id)
}

/**
 * The loss of what takes plans from categories, whichever way. Whoever is paid by one would get nothing for it any more, so
 * that is held back; `words` gets the number of all others.
 */
export async function planLoss(
  kind: PlanKind,
  categoryIds: readonly number[],
  words?: (plans: number) => string | undefined,
): Loss {
  const all = await loadAllPlans(kind)
  if (!all.ok) return { ...all, reply: undefined }
  const lost = all.data?.content.filter(({ id, categoryId }) => id && categoryIds.includes(categoryId)) ?? []
  const commissions = lost.length ? await loadCommissionPlans({ id: '', pageNumber: 1, pageSize: 9999 }) : alreadyDone
  if (!commissions.ok) return { ...commissions, reply: undefined }
  for (const plan of lost) {
    const user = commissions.data?.content.find((commission) => paysBy(commission, kind, plan))
    if (!user) continue
    toast.warning(`提成方案“${user.planName}”正在使用“${plan.categoryName}”的方案`)
    return notSent
  }
  return { ok: true, data: words?.(lost.length), msg: '' }
}
