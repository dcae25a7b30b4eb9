import { computed, reactive, shallowRef } from 'vue'
import { choiceKey, type Chosen, type GridColumn, type GridHeaders, type Sorting } from '../column'
import { textIn, valueIn } from './layout'

/** The state of the headings: what the list leaves to the server is `given`, the rest is done in the page. */
export function useHeaders(given: () => GridHeaders | undefined) {
  const chosen = shallowRef<GridHeaders['chosen']>({})
  const sorting = shallowRef<Sorting>()
  const inPage = computed(() => ({
    chosen: given() ? {} : chosen.value,
    sorting: given()?.sort ? undefined : sorting.value,
  }))
  const headers = reactive({
    chosen: computed(() => given()?.chosen ?? chosen.value),
    sorting: computed(() => inPage.value.sorting ?? given()?.sorting),
    filter(field: string, wanted: Chosen) {
      if (given()) given()!.filter(field, wanted)
      else chosen.value = { ...chosen.value, [field]: wanted }
    },
    sort(wanted?: Sorting) {
      if (given()?.sort) given()!.sort!(wanted)
      else sorting.value = wanted
    },
  })
  return { headers, inPage, changes: [chosen, sorting] }
}

const collator = new Intl.Collator('zh-CN', { numeric: true })
const isNothing = (value: unknown) => value === undefined || value === null || value === ''

/** Amounts often come as texts, and shares as "12.5%". */
const numberIn = (value: unknown) => Number(typeof value === 'string' ? value.replace(/%$/, '') : value)

function compare(a: unknown, b: unknown) {
  const difference = numberIn(a) - numberIn(b)
  return Number.isNaN(difference) ? collator.compare(String(a), String(b)) : difference
}

/** The rows that the headings let through, in their order; empty cells come last in both directions. */
export function filterAndSort<Row extends object>(
  rows: readonly Row[],
  columns: readonly GridColumn<Row, string>[],
  { chosen, sorting }: Pick<GridHeaders, 'chosen' | 'sorting'>,
) {
  let found = rows
  for (const { field: id = '', filter, formatter } of columns) {
    const wanted = chosen[id]?.map(choiceKey)
    if (!filter || !wanted?.length) continue
    found = found.filter((row) =>
      filter.text ? textIn(row, { id, formatter }).includes(wanted[0]!) : wanted.includes(choiceKey(valueIn(row, id))),
    )
  }
  return sortRows(found, sorting)
}

export function sortRows<Row extends object>(rows: readonly Row[], sorting: Sorting | undefined) {
  if (!sorting) return rows
  const direction = sorting.order === 'asc' ? 1 : -1
  return rows.toSorted((first, second) => {
    const [a, b] = [valueIn(first, sorting.field), valueIn(second, sorting.field)]
    return isNothing(a) || isNothing(b) ? Number(isNothing(a)) - Number(isNothing(b)) : direction * compare(a, b)
  })
}
