/** `salaryType`: what isn't fixed. */
export const stepped = 1
export interface SalaryCategory {
  id: number
  storeId: number
  /** One of `planTypes`. */
  type: number
  /** 0 at the top. */
  parentId: number
  categoryName: string
  salaryType: number
  /** 0: no plan can be chosen anew by it. */
  status: number
}

/** A measure, a sign (`signs`) and a value that has to be reached. */
export interface Standard {
  stepId: number
  symbol: number
  compareValue: number
}

export interface RateStep {
  id: number
  fromAmount: number
  endAmount: number
  rate: number
}

/** Pays a percentage of somebody's performance, or a price for each piece. */
export interface RatePlan {
  id: number
  storeId: number
  categoryId: number
  rate: number
  /** 1: what lies above the last step is paid like that step. */
  isOverHigh: number
  salaryPlans: RateStep[]
}

/** The sum, the percentage, or both; 0 for none. */
export interface RewardStep extends Standard {
  rewardSalary: number
  rewardRate: number
}

/** Pays whoever reaches a standard. */
export interface RewardPlan {
  id: number
  storeId: number
  categoryId: number
  /** One of a fixed plan. */
  steps: RewardStep[]
  /** Of which performance the percentage is taken; 0 for none. */
  base: { stepId: number; countType: number }
  /** Without it, the percentage isn't paid. */
  limit?: Standard
}

export interface BaseSalary {
  id: number
  storeId: number
  roleId: number
  salaryType: number
  baseSalary: number
  /** 0 where nothing is counted by it. */
  countType: number
  welfareSalary: number
  remark: string
  baseSalaryPlans: (Standard & { baseSalary: number })[]
}

export interface Condition {
  type: number
  status: number | string
  label: string
  name: string
}

/** Pays by a `RatePlan` for what it counts. */
export interface PlanItem {
  id: number
  stepId: number
  planId: number
  conditions: Condition[]
}

export interface CommissionPlan {
  id: number
  storeId: number
  roleId: number
  planName: string
  countType: number
  /** 0 for none. */
  rewardPlanId: number
  items: PlanItem[]
}

/** How somebody is paid. 0 for none. */
export interface StaffPlan {
  id: number
  storeId: number
  clerkId: number
  baseSalaryId: number
  commissionId: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    salaryCategories: SalaryCategory
    ratePlans: RatePlan
    rewardPlans: RewardPlan
    baseSalaries: BaseSalary
    commissionPlans: CommissionPlan
    staffPlans: StaffPlan
  }
}
