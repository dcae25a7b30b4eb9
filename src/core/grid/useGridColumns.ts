import { Setting } from '@element-plus/icons-vue'
import { ElButton } from 'element-plus'
import { computed, h, toValue, type MaybeRefOrGetter } from 'vue'
import { useAnswer } from '../blocks'
import { listKeeper, type ColumnKeeper, type ColumnType, type CustomColumn } from '../keptLists'
import type { ColumnName, GridColumn } from './column'
import { useHeaderFilters, type FilteredColumns, type HeaderOptions } from './headerFilters'
import { useColumnRecords } from './useColumnRecords'
import { useFixedColumns } from './useFixedColumns'

/** How a column differs from a plain text. Its title and, once it has one, its width are the server's. */
export type ColumnKind<Row> = Omit<GridColumn<Row>, 'field' | 'type' | 'title' | 'filter'>
export type ColumnKinds<Row, Extra extends string = 'actions'> = Partial<
  Record<ColumnName<Row, Extra>, ColumnKind<Row>>
>

interface GridColumnsOptions<Row, Query, Extra extends string> extends Partial<HeaderOptions<Row, Query, Extra>> {
  /** Names the list's columns on the server. */
  columnType?: MaybeRefOrGetter<ColumnType>
  /** Who keeps them, where the order service doesn't. */
  service?: ColumnKeeper
  /** By column: `{ budget: amountColumn, isFollow: codeColumn(followStates), orderNum: { sortable: true } }`. */
  kinds?: MaybeRefOrGetter<NoInfer<ColumnKinds<Row, Extra>>>
  /** False: a column that has a filter isn't sorted, whatever its record says. */
  sortsFiltered?: boolean
  /** Columns before the user's: the check boxes, say. */
  first?: MaybeRefOrGetter<NoInfer<GridColumn<Row, Extra>>[]>
  /** Width of the column "操作", whose cells are the slot `actions`. */
  actions?: MaybeRefOrGetter<number | undefined>
  /** Titles by column that stand in while the user's own can't be had: for lists that people can't work without. */
  usual?: MaybeRefOrGetter<Partial<Record<ColumnName<Row, Extra>, string>>>
  /** In place of the last column, which numbers the rows and opens the drawer: `[]` where only widths are kept. */
  last?: MaybeRefOrGetter<NoInfer<GridColumn<Row, Extra>>[]>
  /** The drawer has saved other columns, and the list is about to be loaded for them. */
  arranged?: () => void
}

export interface GridColumns<Row, Extra extends string = 'actions'> extends FilteredColumns<Row, Extra> {
  /** As the server keeps them, the hidden ones too: what an export offers. */
  readonly records: CustomColumn[]
  resize: (code: string, width: number) => void
  /** Opens the drawer. */
  arrange: () => Promise<void>
}

/** For grids in forms, which have nothing to search. */
const noList = <Query>() => {
  const nothing = async () => {}
  return { rows: [], query: {} as Query, defaults: () => ({}) as Query, search: nothing, reload: nothing }
}

const isShown = ({ columnStatus }: CustomColumn) => columnStatus === 1

/**
 * The columns of a list as its user wants them, kept by the server: which, in what order, how wide, how many fixed at the
 * left. Their headings filter and sort as those of `useHeaderFilters`. Codes that are no fields of the row are named in
 * the type: `useGridColumns<Order, OrderQuery, 'actions' | 'progress'>`.
 *
 *     const columns = useGridColumns({ list, columnType: 3, first: [tickColumn], actions: 200, kinds, filters })
 *     <DataGrid :list :columns>
 */
export function useGridColumns<Row, Query extends object = object, Extra extends string = 'actions'>({
  list,
  columnType,
  service = listKeeper().columns,
  kinds = {},
  sortsFiltered = true,
  first = [],
  actions,
  usual,
  last,
  arranged,
  ...headerOptions
}: GridColumnsOptions<Row, Query, Extra>): GridColumns<Row, Extra> {
  type Column = GridColumn<Row, Extra>
  type Name = ColumnName<Row, Extra>
  const { records, resize, saver } = useColumnRecords(service, columnType)
  const fixedCount = useFixedColumns()
  const sideOf = (place: number) => (place < fixedCount.value ? 'left' : undefined)

  function columnOf({ columnCode, columnName, width, isSortable, desc, fixed }: CustomColumn, place: number): Column {
    const field = columnCode as Name
    const kind = toValue(kinds)[field]
    const hasFilter = toValue(headerOptions.filters)?.[field] !== undefined
    return {
      align: 'center',
      minWidth: 110,
      sortable: isSortable === 1 && (sortsFiltered || !hasFilter),
      help: desc || undefined,
      fixed: fixed === 'right' ? fixed : sideOf(place),
      ...kind,
      field,
      title: columnName,
      width: Number(width) || kind?.width,
    }
  }

  const numbers: Column = {
    type: 'seq',
    width: 60,
    align: 'center',
    fixed: 'right',
    resizable: false,
    header: () => h(ElButton, { link: true, icon: Setting, 'aria-label': '列设置', title: '列设置', onClick: arrange }),
  }

  const standIns = computed(() =>
    Object.entries<string | undefined>(toValue(usual) ?? {}).map(([columnCode, columnName = ''], sort) => ({
      columnCode,
      columnName,
      columnStatus: 1,
      sort,
    })),
  )

  const columns = computed((): Column[] => {
    const width = toValue(actions)
    return [
      // fixed columns move to the grid's edge: what stands before them has to go with them
      ...toValue(first).map((column): Column => (fixedCount.value ? { ...column, fixed: 'left' } : column)),
      ...(records.rows.length ? records.rows : standIns.value).filter(isShown).map(columnOf),
      ...(width ? [{ field: 'actions' as Name, title: '操作', width, fixed: 'right' as const, resizable: false }] : []),
      ...(toValue(last) ?? [numbers]),
    ]
  })
  const filtered = useHeaderFilters<Row, Query, Extra>({ ...headerOptions, list: list ?? noList(), columns })

  const openDrawer = useAnswer(() => import('../widgets/columns/ColumnDrawer.vue'))
  async function arrange() {
    if (!records.rows.length) return // never loaded: the server's are not to be emptied
    const saved = await openDrawer({ records: records.rows, fixedCount: fixedCount.value, save: saver() })
    if (!saved) return
    fixedCount.value = saved.fixedCount
    // nobody could see or undo what a hidden column does to the query
    filtered.clearChosen(saved.records.filter((record) => !isShown(record)).map(({ columnCode }) => columnCode))
    arranged?.()
    await list?.reload()
  }

  return {
    ...filtered,
    get columns() {
      return filtered.columns
    },
    get records() {
      return records.rows
    },
    get failed() {
      return standIns.value.length ? false : records.failed
    },
    reload: records.reload,
    resize,
    arrange,
  }
}
