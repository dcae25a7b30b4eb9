import type { CustomColumn } from '@/core/grid'

export interface DayTable {
  /** The texts of the cells as the board writes them, by column code. */
  rows: readonly Record<string, string>[]
  /** The board's print columns, the hidden ones too. */
  columns: readonly Pick<CustomColumn, 'columnCode' | 'columnName' | 'columnStatus'>[]
  /** The board's view. */
  searchType: number | string
  /** "2026-05-01" */
  day: string
}

const viewWords = ['拍照', '选片', '看板', '取件']

/** Who comes on one day. */
export function dayTable({ rows, columns, searchType, day }: DayTable) {
  const printed = columns.filter(({ columnStatus }) => columnStatus === 1)
  return {
    title: `${day.slice(5, 7)}月${day.slice(8, 10)}日${viewWords[Number(searchType)] ?? ''}顾客服务表`,
    headings: printed.map(({ columnName }) => columnName),
    rows: rows.map((row) => printed.map(({ columnCode }) => row[columnCode] ?? '')),
  }
}
