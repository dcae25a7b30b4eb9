import type { CustomColumn } from '../../src/core/keptLists'
import type { Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'

export function columnsOf(
  { collection, services, store }: Call<unknown>,
  clerkId: number,
  list: string,
): CustomColumn[] {
  const set = services.columnSets[list] ?? {}
  const offered = Object.entries(typeof set === 'function' ? set(store) : set).map(([columnCode, column], sort) => ({
    columnCode,
    columnStatus: 1,
    isSortable: 0,
    sort,
    ...(typeof column === 'string' ? { columnName: column } : column),
  }))
  const arranged = collection('columnSettings').where({ clerkId, list })[0]?.columns
  if (!arranged) return offered
  // columns that the list has got since then wait to be chosen
  const isNew = ({ columnCode }: CustomColumn) => !arranged.some((column) => column.columnCode === columnCode)
  const added = offered
    .filter(isNew)
    .map((column, place) => ({ ...column, columnStatus: 0, sort: arranged.length + place }))
  return [...arranged, ...added]
}

/** The columns that the user wants to see, as a sheet takes them. */
export const shownColumns = (call: Call<unknown>, list: string) =>
  columnsOf(call, call.clerk.id, list)
    .filter(({ columnStatus }) => columnStatus === 1)
    .map(({ columnCode, columnName }) => ({ field: columnCode, label: columnName }))

export function keepColumns({ collection }: Studio, clerkId: number, list: string, columns: CustomColumn[]) {
  collection('columnSettings').upsert({ clerkId, list }, { columns: columns.toSorted((a, b) => a.sort - b.sort) })
}
