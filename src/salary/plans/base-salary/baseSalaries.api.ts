import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import type { Standard } from '../standard'

type Amount = number | string

/** What is paid when the standard is reached. */
export interface BaseStep extends Standard {
  baseSalary: Amount
}

export interface BaseSalary {
  id: number | ''
  roleId: number | ''
  /** 0 fixed, 1 in steps. */
  salaryType: number
  baseSalary: Amount
  countType: number | ''
  welfareSalary: Amount
  remark: string
  baseSalaryPlans: BaseStep[]
}

/** As the service sends it: of a fixed one without what belongs to steps. */
export type StoredBaseSalary = Pick<BaseSalary, 'id' | 'roleId' | 'salaryType'> & {
  [Field in Exclude<keyof BaseSalary, 'id' | 'roleId' | 'salaryType'>]?: BaseSalary[Field] | null
}

export interface BaseSalaryQuery {
  roleId: number | ''
}

export const loadBaseSalaries = (query: BaseSalaryQuery & PageRequest) =>
  erpApi.post<Page<StoredBaseSalary>>('salary/getBaseSalaryPlans', query)
export const saveBaseSalary = (salary: Partial<BaseSalary>) => erpApi.post('salary/saveBaseSalaryPlan', salary)
