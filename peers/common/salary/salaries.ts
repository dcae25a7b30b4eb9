import type { Condition } from './plans'

/** What a plan's item asks for beside the work or the money itself. */
export interface Terms {
  countType: number
  conditions: readonly Condition[]
}

/** Money or work that a month has counted. */
export interface Entry {
  /** Outlasts whatever is done anew. */
  key: string
  /** In the month. */
  time: string
  /** In cents or pieces. */
  value: number
  /** The number of the flow or the order. */
  name: string
  /** The closed month that it belongs to, where it came or changed too late for that. */
  lateFor?: string
}

interface CountedItem {
  terms: Terms
  entries: Entry[]
  /** Of the plan's item. */
  id?: number
  /** At which the month has paid for it. */
  rate?: number
}

/** What a salary was made of. */
export interface Basis {
  /** By the places that `placesOf` gives to the items of a plan. */
  items: Record<string, CountedItem>
  /** What standards compared. */
  figures: Record<string, number>
}

/** What a piece of work has brought, in cents; its key is that of the entry. */
export interface PaidWork extends Pick<Entry, 'key' | 'time'> {
  amount: number
}

/** What somebody gets for a month, in yuan, with texts that explain it line by line. */
export interface Pay {
  baseSalary: number
  welfareSalary: number
  bonusSalary: number
  fineSalary: number
  achievementSalary: number
  pieceSalary: number
  fullAmountSalary: number
  totalSalary: number
  baseSalaryDetail: string
  achievementSalaryDetail: string
  pieceSalaryDetail: string
  fullAmountSalaryDetail: string
  basis: Basis
}

/**
 * A month's salary as it was told. It changes only when the month is computed again, and no more once it is closed: by then
 * it was computed after the month's end, and plans could be corrected for the rest of that day.
 */
export interface Salary extends Pay {
  id: number
  storeId: number
  clerkId: number
  /** "2026-03" */
  calculateDate: string
  storeName: string
  departmentName: string
  clerkName: string
  roleName: string
  /** The day; empty while the month can still bring something. */
  closedOn: string
  work: PaidWork[]
}

declare module '../../kernel/records' {
  interface RecordKinds {
    salaries: Salary
  }
}
