interface Column {
  columnName: string
  /** 0: hidden until the user wants it. */
  columnStatus?: number
  width?: number
  /** 1: the server can sort by it. */
  isSortable?: number
  /** Help text of the heading. */
  desc?: string
}
/** The columns of a list by their code, in the order in which everybody first sees them; most need a name alone. */
export type ColumnSet = Record<string, string | Column>

export interface StoreKind {
  storeType: number
}
/** A list's columns, or what they are in a kind of store. */
export type ListColumns = ColumnSet | ((store: StoreKind) => ColumnSet)
