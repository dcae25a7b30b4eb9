import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'

type Amount = number | string | null

/** What somebody gets for a month, in yuan, and how it came about, as formatted texts. */
export interface Salary {
  id: number
  storeName: string
  departmentName: string
  clerkName: string
  roleName: string
  baseSalary: Amount
  welfareSalary: Amount
  bonusSalary: Amount
  fineSalary: Amount
  achievementSalary: Amount
  pieceSalary: Amount
  fullAmountSalary: Amount
  totalSalary: Amount
  baseSalaryDetail: string | null
  achievementSalaryDetail: string | null
  pieceSalaryDetail: string | null
  fullAmountSalaryDetail: string | null
  /** "2026-03" */
  calculateDate?: string
}

export interface SalaryQuery {
  clerkIds: number[]
  /** "2026-03"; without one, the month that was computed last. */
  calculateDate: string
}

export const computeSalaries = (calculateDate: string) => erpApi.post('salary/startCalculateSalary', { calculateDate })
export const loadSalaries = (query: SalaryQuery & PageRequest) =>
  erpApi.post<Page<Salary>>('salary/getClerkSalarys', query)
/** Answers with the file's address. */
export const exportSalaries = (query: SalaryQuery) =>
  erpApi.post<string>('salary/exportClerkSalary', { storeId: signedInUser().storeId, ...query })
