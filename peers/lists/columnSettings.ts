import { usualColumns, type ColumnService } from '../../facts/columns'
import type { ColumnType, CustomColumn } from '../../src/core/keptLists'
import type { Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'

const keyOf = (service: ColumnService, columnType: ColumnType = '') => `${service}-${columnType}`

export function columnsOf(
  { collection, store }: Call<unknown>,
  clerkId: number,
  service: ColumnService,
  columnType?: ColumnType,
): CustomColumn[] {
  const offered: CustomColumn[] = usualColumns(service, columnType, store)
  const arranged = collection('columnSettings').where({ clerkId, list: keyOf(service, columnType) })[0]?.columns
  if (!arranged) return offered
  // columns that the list has got since then wait to be chosen
  const isNew = ({ columnCode }: CustomColumn) => !arranged.some((column) => column.columnCode === columnCode)
  const added = offered
    .filter(isNew)
    .map((column, place) => ({ ...column, columnStatus: 0, sort: arranged.length + place }))
  return [...arranged, ...added]
}

/** The columns that the user wants to see, as a sheet takes them. */
export const shownColumns = (call: Call<unknown>, service: ColumnService, columnType: ColumnType) =>
  columnsOf(call, call.clerk.id, service, columnType)
    .filter(({ columnStatus }) => columnStatus === 1)
    .map(({ columnCode, columnName }) => ({ field: columnCode, label: columnName }))

export function keepColumns(
  { collection }: Studio,
  clerkId: number,
  service: ColumnService,
  columnType: ColumnType,
  columns: CustomColumn[],
) {
  const list = keyOf(service, columnType)
  collection('columnSettings').upsert({ clerkId, list }, { columns: columns.toSorted((a, b) => a.sort - b.sort) })
}
