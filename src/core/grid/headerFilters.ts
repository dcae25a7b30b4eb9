import { computed, reactive, shallowReactive, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { useRoute } from 'vue-router'
import type { List } from '../blocks'
import { isEqual } from '../helpers/isEqual'
import type { Chosen, ColumnFilter, ColumnName, ColumnSource, GridColumn, GridHeaders, Sorting } from './column'

/** A filter in a column's heading, and what a choice in it does to the list's query. */
export interface HeaderFilter<Query> extends ColumnFilter {
  /**
   * The field that takes the choice: a list, or of a `single` or `text` filter the one value. Or the fields made of a
   * choice, and of the empty one: `(clerkIds) => ({ clerkType: 1, clerkIds })`.
   */
  field: (keyof Query & string) | ((chosen: Chosen) => Partial<Record<keyof Query, unknown>>)
}

/** The query field `sort`, as most services take it: one entry, or none. */
export type SortOrder = { property: string; direction: Sorting['order'] }[]

export interface HeaderOptions<Row, Query, Extra extends string> {
  list: Pick<List<Row, Query>, 'rows' | 'query' | 'defaults' | 'search' | 'reload'>
  /** By column. */
  filters?: MaybeRefOrGetter<NoInfer<Partial<Record<ColumnName<Row, Extra>, HeaderFilter<Query>>>>>
  /**
   * The fields by which the server sorts, where they aren't a `SortOrder`. With neither this nor a `sort` in the query,
   * the grid sorts the rows that it has.
   */
  sort?: (sorting: Sorting | undefined) => NoInfer<Partial<Query>>
  /** A heading has changed the query, which is about to be searched for: what depends on it can follow. */
  filtered?: (column: NoInfer<ColumnName<Row, Extra>>, chosen: Chosen) => void
}

export interface FilteredColumns<Row, Extra extends string = 'actions'> extends ColumnSource<Row, Extra> {
  /** Takes the filters of these columns, or of all, out of the query; nothing is loaded. 重置 needs none of this. */
  clearFilters: (...columns: ColumnName<Row, Extra>[]) => void
  /** The same for what was chosen in these headings alone: a search form may have conditions in the same fields. */
  clearChosen: (columns: string[]) => void
  clearSort: () => void
}

/**
 * Columns whose headings filter and sort on the server. The query is all the state there is: the headings show what it
 * holds, so they follow 重置, a link or a search that was kept.
 *
 *     const columns = useHeaderFilters({ list, columns: [ … ], filters: { storeName: { options, field: 'storeIds' } } })
 */
export function useHeaderFilters<Row, Query extends object, Extra extends string = 'actions'>({
  list,
  columns,
  filters = {},
  sort,
  filtered,
}: HeaderOptions<Row, Query, Extra> & {
  columns: MaybeRefOrGetter<readonly NoInfer<GridColumn<Row, Extra>>[]>
}): FilteredColumns<Row, Extra> {
  const { path } = useRoute()
  const query = list.query as Record<string, unknown>
  const byColumn = computed(() => toValue(filters) as Record<string, HeaderFilter<Query> | undefined>)
  const holds = (fields: object) => Object.entries(fields).every(([field, value]) => isEqual(query[field], value))

  /** A choice that became several fields can't be read back from them: it counts while the query holds them. */
  const lastChosen = shallowReactive(new Map<string, Chosen>())
  function chosenIn(column: string, { field }: HeaderFilter<Query>): Chosen {
    if (typeof field === 'string') return [query[field]].flat().filter((value) => (value ?? '') !== '') as Chosen
    const last = lastChosen.get(column)
    return last && holds(field(last)) ? last : []
  }
  const chosen = computed(() =>
    Object.fromEntries(
      Object.entries(byColumn.value).map(([column, filter]) => [column, filter ? chosenIn(column, filter) : []]),
    ),
  )

  function write(column: string, values: Chosen) {
    const { field, single, text } = byColumn.value[column]!
    lastChosen.set(column, values)
    if (typeof field !== 'string') Object.assign(query, field([...values]))
    else if (!values.length && !(field in list.defaults())) delete query[field]
    else query[field] = single || text ? (values[0] ?? '') : [...values]
  }

  watch(
    chosen,
    (now, before) => {
      for (const [column, values] of Object.entries(now)) {
        if (!values.length && before?.[column]?.length !== 0) byColumn.value[column]?.forget?.(path, column)
      }
    },
    { immediate: true },
  )

  const lastSorting = shallowRef<Sorting>()
  const sorting = computed(() => {
    if (sort) return holds(sort(lastSorting.value)) ? lastSorting.value : undefined
    const [first] = (query.sort ?? []) as SortOrder
    return first && { field: first.property, order: first.direction }
  })
  const isSortedByServer = sort !== undefined || Array.isArray(query.sort)
  function writeSorting(by: Sorting | undefined) {
    lastSorting.value = by
    Object.assign(query, sort?.(by) ?? { sort: by ? [{ property: by.field, direction: by.order }] : [] })
  }

  const headers: GridHeaders = reactive({
    chosen,
    sorting: isSortedByServer ? sorting : undefined,
    filter(column: string, values: Chosen) {
      write(column, values)
      filtered?.(column as ColumnName<Row, Extra>, values)
      return list.search()
    },
    sort: isSortedByServer
      ? (by: Sorting | undefined) => {
          writeSorting(by)
          return list.search()
        }
      : undefined,
  })

  const withFilters = computed(() =>
    toValue(columns).map((column) => ({ ...column, filter: byColumn.value[column.field ?? ''] })),
  )

  return {
    get columns() {
      return withFilters.value
    },
    headers,
    clearFilters(...named) {
      for (const column of named.length ? named : Object.keys(chosen.value)) {
        if (chosen.value[column]?.length) write(column, [])
      }
    },
    clearChosen(columns) {
      for (const column of columns) {
        const last = lastChosen.get(column)
        if (last?.length && isEqual(last, chosen.value[column])) write(column, [])
      }
    },
    clearSort: () => void (isSortedByServer && writeSorting(undefined)),
  }
}
