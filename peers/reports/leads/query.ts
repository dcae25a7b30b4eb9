import { leadLines, type LeadLine } from '../../figures/leads'
import { askedStores } from '../../figures/query'
import type { Call } from '../../kernel/endpoint'
import { filterRows, isAmong } from '../../kernel/lists'
import { sortRows } from '../../kernel/sorting'
import { spreadsheet } from '../../kernel/spreadsheet'
import { shownColumns } from '../../lists/columnSettings'

/** The customers that an analysis is about. */
export const askedLeads = (call: Call): LeadLine[] =>
  filterRows(leadLines(call, askedStores(call)), call.body, {
    channelIdList: ({ customer }, ids) => isAmong(ids, customer.channelId),
    shotTypeList: ({ customer }, ids) => isAmong(ids, customer.shotType),
    intentionDegreeList: ({ customer }, degrees) => isAmong(degrees, customer.intentionDegree),
  })

export function sorted<Row extends object>({ body: { sortBy, sortDirection } }: Call, rows: readonly Row[]) {
  const direction = Number(sortDirection) === 1 ? 'desc' : 'asc'
  return sortRows(rows, sortBy ? [{ property: String(sortBy), direction }] : [])
}

/** A part of several, to two decimals; null where there are none. */
export const shareOf = (part: number, all: number) => (all ? `${((part / all) * 100).toFixed(2)}%` : null)

/** Rows as a file, under the columns that the user has chosen for their list. */
export function sheetOf(call: Call, columnType: number, rows: readonly object[]) {
  const columns = shownColumns(call, 'customer', columnType)
  return spreadsheet([
    columns.map(({ label }) => label),
    ...rows.map((row) => columns.map(({ field }) => row[field as keyof typeof row])),
  ])
}
