import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import type { CommissionPlan } from '../commission-plans/commissionPlans.api'

/** One of the staff, with the plans by which the person is paid. */
export interface StaffPlan {
  /** Empty for whoever never had any. */
  id: number | '' | null
  storeId: number
  clerkId: number
  clerkName?: string
  roleId?: number
  roleName?: string
  baseSalaryId?: number | '' | null
  commissionId?: number | '' | null
  commissionSalaryPlan?: CommissionPlan | null
}
export type PlanLink = Pick<StaffPlan, 'id' | 'storeId' | 'clerkId' | 'baseSalaryId' | 'commissionId'>

export interface StaffPlanQuery {
  clerkIds: number[]
  isRelation: number | ''
  storeId: number
}

export const loadStaffPlans = (query: StaffPlanQuery & PageRequest) =>
  erpApi.post<Page<StaffPlan>>('salary/getClerkSalaryPlans', query)
export const savePlanLink = (link: PlanLink) => erpApi.post('salary/saveClerkSalaryPlan', link)
