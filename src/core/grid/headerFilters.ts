import type { ChoiceValue, Chosen, ColumnFilter } from './column'

/** A filter in a column's header, and the query fields that a choice in it becomes. */
export interface HeaderFilter extends ColumnFilter {
  /** The query field when it isn't named like the column, or the fields made of the choice. */
  field?: string | ((chosen: Chosen | ChoiceValue) => object)
}

/** A text or a single choice is sent as it is, empty when the filter was cleared; all others as a list. */
export function queryFields(code: string, { field = code, text, single }: HeaderFilter, chosen: Chosen): object {
  const value = text || single ? (chosen[0] ?? '') : chosen
  return typeof field === 'string' ? { [field]: value } : field(value)
}
