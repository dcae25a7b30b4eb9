import { amountColumn, codeColumn, tagColumn, type ColumnKind, type ColumnKinds } from '@/core/grid'
import { lookStates, mvStates, stageState, stageStates, yesOrNo } from './codes'
import { amountFields, type OrderRow } from './orderRow'

type Cell = { cellValue: unknown }

const cut = (moment: unknown, length: number) => String(moment ?? '').slice(0, length)
export const dayCell = { formatter: ({ cellValue }: Cell) => cut(cellValue, 10) }
export const minuteCell = { formatter: ({ cellValue }: Cell) => cut(cellValue, 16) }

/** A stage that nobody has touched may come without a status. */
const stateCell = (states: Parameters<typeof codeColumn>[0]) => ({
  formatter: ({ cellValue }: Cell) => states.text(cellValue || stageState.waiting),
})

/** For the lists that call a look that is over 已完成. */
export const finishedLookCell = {
  formatter: ({ cellValue }: Cell) =>
    lookStates.is(cellValue, 'done') ? '已完成' : lookStates.text(cellValue || stageState.waiting),
}

function lifeDates({ birthday, expectedDay, marryDate }: OrderRow) {
  const dates = [cut(birthday, 10), cut(expectedDay, 10), cut(marryDate, 10)]
  return dates.some(Boolean) ? dates.map((date) => date || '-').join('/') : ''
}

/** What nobody has audited yet may be left out. */
const auditedCell: ColumnKind<OrderRow> = {
  ...amountColumn,
  formatter: ({ cellValue }) => amountColumn.formatter({ cellValue: cellValue ?? 0 }),
}

/** How all lists of orders show their columns: the `kinds` of `useGridColumns`. */
export const orderCells: ColumnKinds<OrderRow> = {
  ...Object.fromEntries(amountFields.map((field) => [field, amountColumn])),
  afterAuditPassAmount: auditedCell,
  afterAuditFailAmount: auditedCell,
  totalAuditPassAmount: auditedCell,
  ...Object.fromEntries(Object.entries(stageStates).map(([field, states]) => [field, stateCell(states)])),
  arrears: { ...amountColumn, cellStyle: ({ arrears }) => (arrears > 0 ? { color: 'var(--danger)' } : undefined) },
  selectStatus: tagColumn(stageStates.selectStatus),
  lookRefinerStatus: stateCell(lookStates),
  lookDesignerStatus: stateCell(lookStates),
  mvStatus: stateCell(mvStates),
  // not every list tells how many there are, or the time in ready words
  growNum: { formatter: ({ row }) => [row.growNum, row.allGrowNum].filter(Boolean).join('/') },
  photographerStartDate: { formatter: ({ row, cellValue }) => row.photographerTime ?? cut(cellValue, 16) },
  customerBirthday: dayCell,
  spouseBirthday: dayCell,
  marryDate: { formatter: ({ row }) => lifeDates(row) },
  urgentDate: { formatter: ({ row }) => cut(row.urgentDate, 10) || '-' },
  isUrgent: { formatter: ({ row }) => yesOrNo.text(Number(row.isUrgent) === 1 ? 1 : 0) },
}

/** `cells` with these columns sortable, whatever their settings say. */
export function withSorting<Row>(cells: ColumnKinds<Row>, columns: readonly string[]): ColumnKinds<Row> {
  const known = cells as Record<string, ColumnKind<Row> | undefined>
  return { ...cells, ...Object.fromEntries(columns.map((column) => [column, { ...known[column], sortable: true }])) }
}
