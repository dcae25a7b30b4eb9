import type { CustomColumn } from '../../src/core/keptLists'

/** The columns of a list as a user wants them. */
export interface ColumnSettings {
  id: number
  clerkId: number
  list: string
  columns: CustomColumn[]
}

/** The shown columns of a list as the older dialog chooses them. */
export interface ColumnChoice {
  id: number
  clerkId: number
  /** Number of the list. */
  status: number
  columns: { columnName: string; columnValue: string }[]
}

/** The number of rows that a staff member chose for a list screen in a store. */
export interface PageSize {
  id: number
  storeId: string
  clerkId: string
  routePath: string
  tableCount: number
}

declare module '../kernel/records' {
  interface RecordKinds {
    pageSizes: PageSize
    columnSettings: ColumnSettings
    columnChoices: ColumnChoice
  }
}
