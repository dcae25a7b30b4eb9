import { computed, reactive, ref, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { useRoute } from 'vue-router'
import type { VxeGridPropTypes } from 'vxe-table'
import { useLatest } from '../blocks'
import { columnDrawerMixin } from './columnMixins'
import { orderColumns, type ColumnType, type CustomColumn } from './columns.api'
import { forgetStaffFilter } from './filters/memory'
import { useFixedColumns } from './useFixedColumns'
import {
  chosenIn,
  filterColumn,
  isChosen,
  queryFields,
  type Chosen,
  type FilterChange,
  type HeaderFilter,
} from './headerFilters'

export type GridColumn<Row = object> = VxeGridPropTypes.Column<Row>

interface GridColumnsOptions<Row> {
  /** Names the list's columns on the server. */
  columnType: MaybeRefOrGetter<ColumnType>
  /** Columns before those of the settings: the check boxes, say. */
  first?: MaybeRefOrGetter<GridColumn<Row>[]>
  /** Width of the column "操作", whose cells are the slot `Operate`. */
  actions?: number
  /** Filters in the headers, by column code. */
  filters?: Record<string, HeaderFilter>
  /** Gets the query fields that a header filter or `sort` changed. */
  changed?: (fields: object) => unknown
  saveDelay?: number
  service?: typeof orderColumns
}

interface SortChange {
  field: string
  order: 'asc' | 'desc' | '' | null
}

const copy = (records: CustomColumn[]) => records.map((record) => ({ ...record }))

/**
 * The columns of a list as its user wants them, kept by the server: which, in what order, how wide, how many fixed at the
 * left. Hand the result to `DataGrid`, which shows the drawer too.
 */
export function useGridColumns<Row extends object>({
  columnType,
  first = [],
  actions,
  filters = {},
  changed,
  saveDelay,
  service = orderColumns,
}: GridColumnsOptions<Row>) {
  const { path } = useRoute()
  const fixedCount = useFixedColumns()
  const latest = useLatest()

  /** What the drawer edits. */
  const drawerlist = ref<CustomColumn[]>([])
  const drawershow = ref(false)
  /** What the grid shows. */
  const built = shallowRef<CustomColumn[]>([])

  /** There are no columns: their load came to nothing. */
  const failed = ref(false)

  async function handledrawer(rebuild = true) {
    const result = await latest(service.load(toValue(columnType)))
    if (!result) return
    if (result.ok) drawerlist.value = result.data
    else if (!rebuild) drawerlist.value = copy(built.value) // the edits go all the same
    if (rebuild) built.value = copy(drawerlist.value)
    failed.value = !result.ok && !built.value.length
  }
  watch(
    () => toValue(columnType),
    () => {
      drawerlist.value = built.value = [] // another list's, never to be saved as this one's
      return handledrawer()
    },
    { immediate: true },
  )

  const drawer = columnDrawerMixin({
    drawerlist,
    drawershow,
    statusIndex: ref(0), // the grid follows `columns`
    columnType,
    handledrawer,
    service,
    saveDelay,
  })

  function resize(event: Parameters<typeof drawer.onResizable>[0]) {
    drawer.onResizable(event)
    const record = built.value.find(({ columnCode }) => columnCode === event.column.property)
    if (record) record.width = event.column.resizeWidth
  }

  // Not reactive: the grid knows them already, and only columns built later have to show them again.
  const chosen = new Map<string, Chosen>()
  const sorted = shallowRef<SortChange>()
  const rebuilds = ref(0)

  function filter(change: FilterChange) {
    const header = filters[change.property]
    if (!header) return
    const value = chosenIn(header, change)
    const fields = queryFields(change.property, header, value)
    chosen.delete(change.property)
    // columns of staff share their fields: a choice in one replaces that in another
    const replaced = [...chosen].filter(([code, other]) =>
      Object.keys(queryFields(code, filters[code]!, other)).some((field) => field in fields),
    )
    for (const [code] of replaced) chosen.delete(code)
    if (replaced.length) rebuilds.value++
    if (isChosen(value)) chosen.set(change.property, value)
    changed?.(fields)
  }

  function sort({ field, order }: SortChange) {
    sorted.value = { field, order }
    changed?.({ sort: order ? [{ property: field, direction: order }] : [] })
  }

  /** Empties the header filters and the sort marks; the query is the list's to reset. */
  function clear() {
    for (const code of Object.keys(filters)) forgetStaffFilter(path, code)
    chosen.clear()
    sorted.value = undefined
    rebuilds.value++
  }

  const columns = computed<GridColumn<Row>[]>(() => {
    void rebuilds.value
    const shown = built.value.filter(({ columnStatus }) => columnStatus === 1)
    return [
      // the grid moves fixed columns to its edge: what stands before them has to go with them
      ...toValue(first).map((column) => (fixedCount.value ? { ...column, fixed: 'left' as const } : column)),
      ...shown.map(({ columnCode, columnName, width, isSortable, desc }, place) => ({
        field: columnCode,
        title: columnName,
        width: width ?? undefined,
        minWidth: 110,
        align: 'center' as const,
        fixed: place < fixedCount.value ? ('left' as const) : undefined,
        sortable: isSortable === 1,
        titleSuffix: desc ? { content: desc } : undefined,
        ...(filters[columnCode] && filterColumn(filters[columnCode], chosen.get(columnCode))),
      })),
      ...(actions
        ? [{ field: 'Operate', title: '操作', width: actions, fixed: 'right' as const, resizable: false }]
        : []),
      {
        type: 'seq',
        field: 'serialNumber',
        width: 60,
        fixed: 'right',
        align: 'center',
        resizable: false,
        slots: { header: 'columnSettings' },
      },
    ]
  })

  return reactive({
    columns,
    drawerlist,
    drawershow,
    failed,
    handledrawer,
    handleaddsave: drawer.handleaddsave,
    handledrawerclose: drawer.handledrawerclose,
    resize,
    filter,
    sort,
    sorted,
    clear,
  })
}

export type GridColumns<Row extends object> = ReturnType<typeof useGridColumns<Row>>
