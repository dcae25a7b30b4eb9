import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'

/** Narrows the orders for which an item pays. */
export interface Condition {
  /** One of `conditionKinds`. */
  type: number
  status: number | string
  label: string
  name: string
  /** The place of its item. */
  index?: number
}

export interface PlanItem {
  id?: number
  /** The plan that it belongs to. */
  commissionId?: number | ''
  stepId: number | ''
  stepName: string
  /** One of `figureTypes`: money or pieces. */
  type: number | string
  achievementId?: number | '' | null
  pieceId?: number | '' | null
  salaryPlanAttaches: Condition[] | null
}

/** What somebody in a role earns beside the base salary. */
export interface CommissionPlan {
  id: number | ''
  roleId: number | ''
  planName: string
  countType?: number | '' | null
  fullAmountId?: number | '' | null
  fullAmountName?: string | null
  salaryPlanItems: PlanItem[] | null
}

export interface CommissionQuery {
  id: number | ''
  roleId?: number | ''
}

export const loadCommissionPlans = (query: CommissionQuery & PageRequest) =>
  erpApi.post<Page<CommissionPlan>>('salary/getCommissionPlans', query)
export const saveCommissionPlan = (plan: CommissionPlan) => erpApi.post('salary/saveCommissionPlan', plan)
export const deletePlanItem = (id: number) => erpApi.post('salary/deleteCommissionPlanItemById', { id })
export const deleteCommissionPlan = (id: unknown) => erpApi.post('salary/deleteCommissionPlanById', { id })
