import { toValue, type MaybeRefOrGetter } from 'vue'
import type { VxeGridPropTypes } from 'vxe-table'
import type { Choice } from './filters/panel'

/** A filter in a column's header, and the query fields that a choice in it becomes. */
export interface HeaderFilter {
  /** One of the client's own panels; without one the grid offers the options to tick. */
  panel?: 'FilterExcel' | 'FilterInput' | 'FilterExtend' | 'OrganizationFilter'
  options?: MaybeRefOrGetter<readonly Choice[]>
  /** One option at most. */
  single?: boolean
  /** The query field when it isn't named like the column, or the fields made of the choice. */
  field?: string | ((chosen: Chosen) => object)
}

type Value = string | number
/** A list of values; of a text or a single choice the value itself, empty when the filter was cleared. */
export type Chosen = Value | Value[]

/** What the grid tells of a changed filter; the staff panels tell no `datas`. */
export interface FilterChange {
  property: string
  values: unknown[]
  datas?: unknown[]
}

export function chosenIn({ panel, single }: HeaderFilter, { values, datas }: FilterChange): Chosen {
  if (panel === 'FilterInput') return (datas?.[0] as string | undefined) ?? ''
  if (panel === 'FilterExcel') return (values[0] as Value[] | undefined) ?? []
  return single ? ((values[0] as Value | undefined) ?? '') : (values as Value[])
}

export function queryFields(property: string, { field = property }: HeaderFilter, chosen: Chosen): object {
  return typeof field === 'string' ? { [field]: chosen } : field(chosen)
}

export const isChosen = (chosen?: Chosen) =>
  chosen !== undefined && chosen !== '' && !(Array.isArray(chosen) && !chosen.length)

/** The part of a grid column that shows its filter, with what is chosen in it. */
export function filterColumn(
  { panel, options, single }: HeaderFilter,
  chosen?: Chosen,
): Pick<VxeGridPropTypes.Column, 'filters' | 'filterRender' | 'filterMultiple'> {
  const choices = toValue(options) ?? []
  const checked = isChosen(chosen)
  if (!panel) {
    const values = [chosen].flat()
    const filters = choices.map(({ label, value }) => ({ label, value, checked: values.includes(value) }))
    return { filters, filterMultiple: !single }
  }
  const data =
    panel === 'FilterInput'
      ? (chosen ?? '')
      : panel === 'FilterExcel'
        ? { vals: choices, sVal: '', tempCheckedValue: chosen ?? [] }
        : (chosen ?? [])
  return { filterRender: { name: panel }, filters: [{ value: chosen ?? [], data, checked }] }
}
