import { computed, toValue, type MaybeRefOrGetter } from 'vue'
import { usePagedList } from '@/core/blocks'
import { useGridColumns, type ColumnKinds, type GridColumn, type HeaderFilter } from '@/core/grid'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import type { CallResult } from '@/core/request'
import { withoutDay, type StageStatusField, type productionStates } from './codes'
import { handOver, useHandOver } from './handOver'
import { orderCells } from './orderCells'
import { useOrderFilters } from './orderFilters'
import type { OrderRow } from './orderRow'
import { blankOrderQuery, countTodos, loadOrders, type OrderQuery, type OrderSearchDefaults } from './orders.api'

export interface OrderListDefinition<Row, Own, Extra extends string, Counts = unknown> extends OrderSearchDefaults {
  columnType: number
  /** The status of the list's own stage. */
  ownStatus?: StageStatusField
  /** What the headings call the states of the stages. */
  states?: typeof productionStates
  /** Further fields of the query, as an untouched list has them. */
  ownSearch?: () => Own
  /** The query as the service takes it from this list, where that differs. */
  asSent?: (query: NoInfer<OrderQuery & Own>) => object
  /** The list counts its `todos`; a chosen one may be dropped at a search or at a header filter. */
  todos?: { droppedBy?: 'search' | 'filter' }
  /** Further counts of what the query finds. */
  counts?: (query: object) => Promise<CallResult<Counts>>
  /** The list waits for this: its tab is shown. */
  when?: () => unknown
  first?: MaybeRefOrGetter<NoInfer<GridColumn<Row, Extra>>[]>
  actions?: MaybeRefOrGetter<number>
  /** Beside or in place of the usual ones. */
  kinds?: MaybeRefOrGetter<NoInfer<ColumnKinds<Row, Extra>>>
  filters?: NoInfer<Partial<Record<(keyof Row & string) | Extra, HeaderFilter<OrderQuery & Own>>>>
}

const nothing = { ok: true, data: undefined, msg: '' } as const

/**
 * A list of rounds: query, pages, columns with their cells and header filters, and to-dos.
 *
 *     const orders = useOrderList({ columnType: 3, timeType: 2, timeType2: 1, clerkType: 1, storeTypeId: '2', step: 0 })
 *     useShown(orders.showAgain)
 *
 *     <OrderListPage :orders><DataGrid :list="orders.list" :columns="orders.columns" row-key="arrangeNum" />
 */
export function useOrderList<
  Row extends OrderRow = OrderRow,
  Own extends object = object,
  Extra extends string = 'actions',
  Counts = unknown,
>(definition: OrderListDefinition<Row, Own, Extra, Counts>) {
  type Query = OrderQuery & Own
  const { columnType, todos, counts, when, first, actions, asSent = (query: Query): object => query } = definition
  const defaults = () => ({ ...blankOrderQuery(definition), ...definition.ownSearch?.() }) as Query
  const countOwnTodos = (query: Query) => countTodos(omit({ sort: [], ...asSent(query) }, 'sort'))

  const list = usePagedList({
    load: (query: Query) =>
      isCountedEmpty(query) ? Promise.resolve(nothing) : loadOrders<Row>({ ...asSent(query), columnType }),
    defaults,
    keptOnReset: ['storeIds'],
    figures: { ...(todos && { todos: countOwnTodos }), ...(counts && { counts }) } as {
      todos: typeof countOwnTodos
      counts: NonNullable<typeof counts>
    },
    when,
  })
  const { query } = list
  const takeHandOver = useHandOver()

  const columns = useGridColumns<Row, Query, Extra>({
    list,
    columnType,
    first,
    actions,
    kinds: () => ({ ...orderCells, ...toValue(definition.kinds) }) as ColumnKinds<Row, Extra>,
    filters: { ...useOrderFilters(definition), ...definition.filters } as NonNullable<typeof definition.filters>,
    filtered: () => dropTodo('filter'),
  })

  /** Work without a day was just chosen, and none was counted for this very search. */
  function isCountedEmpty(asked: OrderQuery): boolean {
    const counted: OrderQuery | undefined = list.searched
    if (asked.needDeal !== withoutDay || !counted || counted.needDeal === withoutDay) return false
    const searchOf = (search: OrderQuery) =>
      omit({ pageNumber: 1, pageSize: 0, ...search }, 'needDeal', 'sort', 'pageNumber', 'pageSize')
    return String(list.figures.todos?.[withoutDay]) === '0' && isEqual(searchOf(asked), searchOf(counted))
  }

  function dropTodo(at: 'search' | 'filter') {
    if (todos?.droppedBy === at) query.needDeal = null
  }

  const conditionsOf = (search: OrderQuery) => omit(search, 'queryParams', 'sort', 'storeIds')
  const isNarrowed = computed(() => !isEqual(conditionsOf(query), conditionsOf(defaults())))

  return {
    list,
    columns,
    /** By more than its search text and its stores. */
    isNarrowed,
    search() {
      dropTodo('search')
      handOver(query.queryParams)
      return list.search()
    },
    reset() {
      handOver('')
      return list.reset()
    },
    chooseTodo(todo: number | null) {
      query.needDeal = todo
      return list.search()
    },
    /** Ends the search that went before, but for its stores, and finds by these conditions alone. */
    startWith(conditions: Partial<Query>) {
      handOver('')
      return list.resetTo({ storeTypeId: query.storeTypeId, ...conditions })
    },
    /** For `useShown`: a list that nobody has narrowed follows the order that was handed over. */
    showAgain(hasNewSearch = false) {
      const isHandedOver = !isNarrowed.value && takeHandOver(list)
      if (hasNewSearch || isHandedOver) return list.reload()
    },
  }
}
