import type { CustomColumn } from '../../src/core/grid/columns.api'
import type { Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'

export function columnsOf(
  { collection, services, store }: Call<unknown>,
  clerkId: number,
  list: string,
): CustomColumn[] {
  const settings = collection('columnSettings').where({ clerkId, list })[0]
  if (settings) return settings.columns
  const first = services.columnSets[list] ?? {}
  return Object.entries(typeof first === 'function' ? first(store) : first).map(([columnCode, column], sort) => ({
    columnCode,
    columnStatus: 1,
    isSortable: 0,
    sort,
    ...(typeof column === 'string' ? { columnName: column } : column),
  }))
}

/** The columns that the user wants to see, as a sheet takes them. */
export const shownColumns = (call: Call<unknown>, list: string) =>
  columnsOf(call, call.clerk.id, list)
    .filter(({ columnStatus }) => columnStatus === 1)
    .map(({ columnCode, columnName }) => ({ field: columnCode, label: columnName }))

export function keepColumns({ collection }: Studio, clerkId: number, list: string, columns: CustomColumn[]) {
  collection('columnSettings').upsert({ clerkId, list }, { columns: columns.toSorted((a, b) => a.sort - b.sort) })
}
