import { toDate, type DateValue } from './dates'

/** Height of a table before its screen sets its own. */
export const tableHeight = 300

/** What a table may take of the window below its own top edge, with room for the pager. */
export const getTableHeight = (table: Element | { $el: Element }) =>
  window.innerHeight - ('$el' in table ? table.$el : table).getBoundingClientRect().top - 61

interface Cell {
  cellValue?: unknown
}
/** The date of a date-time text. */
export const dateFormatter = ({ cellValue }: Cell) => String(cellValue || '').slice(0, 10)
/** The hours and minutes of a date-time text. */
export const dateFormatter1 = ({ cellValue }: Cell) => String(cellValue || '').slice(11, 16)

/** The dates of several date-times in one text. */
export const birthDayFilter = (_row: unknown, _column: unknown, value?: string | null) =>
  (value || '')
    .split('，')
    .map((time) => time.slice(0, 10))
    .join('，')

export const sortByDate = <Field extends string>(
  a: Record<Field, DateValue>,
  b: Record<Field, DateValue>,
  field: Field,
) => (toDate(a[field]) > toDate(b[field]) ? 1 : -1)

export const filterTableByProp = (value: unknown, row: object, column: { property: string }) =>
  (row as Record<string, unknown>)[column.property] === value
