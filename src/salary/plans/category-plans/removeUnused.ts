import { toast } from '@/core/feedback'
import { notSent, unlessRefused, type CallResult } from '@/core/request'
import { loadCommissionPlans, type CommissionPlan } from '../commission-plans/commissionPlans.api'
import { planKinds, type PlanKind } from '../planKinds'
import { removePlan } from './categoryPlans.api'

function paysBy({ fullAmountId, salaryPlanItems }: CommissionPlan, { type }: PlanKind, id: unknown) {
  if (type === planKinds.reward.type) return fullAmountId === id
  const field = type === planKinds.performance.type ? 'achievementId' : 'pieceId'
  return salaryPlanItems?.some((item) => item[field] === id)
}

/** Whoever is paid by the plan of a category would get nothing for it any more. */
export async function removeUnused(kind: PlanKind, id: unknown): Promise<CallResult<unknown>> {
  const plans = unlessRefused(await loadCommissionPlans({ id: '', pageNumber: 1, pageSize: 9999 }))
  if (!plans.ok) return plans
  const user = plans.data?.content.find((plan) => paysBy(plan, kind, id))
  if (!user) return removePlan(kind, id)
  toast.warning(`提成方案“${user.planName}”正在使用该方案，不能删除`)
  return notSent
}
