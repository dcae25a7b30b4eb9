import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import type { CallResult } from '@/core/request'
import type { PlanKind } from '../planKinds'

/** A category, with its plan where one was saved. */
export interface CategoryPlan {
  /** Of the plan; empty without one. */
  id: number | '' | null
  categoryId: number
  categoryName: string
  /** The category's: 0 fixed, 1 in steps. */
  salaryType: number
  /** 0: the category can't be chosen any more. */
  status?: number
}

export interface PlanQuery {
  categoryId: number | ''
}

export const loadPlans = <Plan extends CategoryPlan>(kind: PlanKind, query: PlanQuery & PageRequest) =>
  erpApi.post(`salary/${kind.calls.list}`, query) as Promise<CallResult<Page<Plan>>>
export const savePlan = (kind: PlanKind, plan: object) => erpApi.post(`salary/${kind.calls.save}`, plan)
export const removePlan = (kind: PlanKind, id: unknown) => erpApi.post(`salary/${kind.calls.remove}`, { id })

/** All categories of a kind. */
export const loadAllPlans = (kind: PlanKind) => loadPlans(kind, { categoryId: '', pageNumber: 1, pageSize: 9999 })
