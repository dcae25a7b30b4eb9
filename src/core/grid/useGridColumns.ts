import { computed, h, reactive, ref, shallowReactive, shallowRef, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { useRoute } from 'vue-router'
import { useLatest } from '../blocks'
import { columnDrawerMixin } from './columnMixins'
import { orderColumns, type ColumnType, type CustomColumn } from './columns.api'
import type { Chosen, ColumnName, GridColumn, Sorting } from './column'
import ColumnSettings from './ColumnSettings.vue'
import { useFixedColumns } from './useFixedColumns'
import { queryFields, type HeaderFilter } from './headerFilters'

interface GridColumnsOptions<Row, Extra extends string> {
  /** Names the list's columns on the server. */
  columnType: MaybeRefOrGetter<ColumnType>
  /** Columns before those of the settings: the check boxes, say. */
  first?: MaybeRefOrGetter<GridColumn<Row, Extra | 'actions'>[]>
  /** Width of the column "操作", whose cells are the slot `actions`. */
  actions?: number
  /** Filters in the headers, by column code. */
  filters?: Record<string, HeaderFilter>
  /** Gets the query fields that a header filter or `sort` changed. */
  changed?: (fields: object) => unknown
  saveDelay?: number
  service?: typeof orderColumns
}

const copy = (records: CustomColumn[]) => records.map((record) => ({ ...record }))

/**
 * The columns of a list as its user wants them, kept by the server: which, in what order, how wide, how many fixed at the
 * left. Hand the result to `DataGrid`, which shows the drawer too.
 */
export function useGridColumns<Row extends object, Extra extends string = 'actions'>({
  columnType,
  first = [],
  actions,
  filters = {},
  changed,
  saveDelay,
  service = orderColumns,
}: GridColumnsOptions<Row, Extra>) {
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

  function resize(field: string, width: number) {
    drawer.onResizable({ column: { property: field, resizeWidth: width } })
    built.value = built.value.map((record) => (record.columnCode === field ? { ...record, width } : record))
  }

  const chosen = shallowReactive<Record<string, Chosen>>({})
  const sorting = shallowRef<Sorting>()

  function filter(code: string, values: Chosen) {
    const fields = queryFields(code, filters[code]!, values)
    // columns of staff share their fields: a choice in one replaces that in another
    for (const [other, theirs] of Object.entries(chosen)) {
      if (Object.keys(queryFields(other, filters[other]!, theirs)).some((field) => field in fields))
        delete chosen[other]
    }
    if (values.length) chosen[code] = values
    changed?.(fields)
  }

  function sort(wanted?: Sorting) {
    sorting.value = wanted
    changed?.({ sort: wanted ? [{ property: wanted.field, direction: wanted.order }] : [] })
  }

  /** Empties the header filters and the sort marks; the query is the list's to reset. */
  function clear() {
    for (const [code, { forget }] of Object.entries(filters)) {
      forget?.(path, code)
      delete chosen[code]
    }
    sorting.value = undefined
  }

  const settingsButton = () =>
    h(ColumnSettings, {
      records: drawerlist.value,
      modelValue: drawershow.value,
      'onUpdate:modelValue': () => (drawershow.value = true),
      onSave: drawer.handleaddsave,
      onClose: drawer.handledrawerclose,
    })

  const columns = computed<GridColumn<Row, Extra | 'actions'>[]>(() => {
    const shown = built.value.filter(({ columnStatus }) => columnStatus === 1)
    return [
      // the grid moves fixed columns to its edge: what stands before them has to go with them
      ...toValue(first).map((column) => (fixedCount.value ? { ...column, fixed: 'left' as const } : column)),
      ...shown.map(({ columnCode, columnName, width, isSortable, desc }, place) => ({
        field: columnCode as ColumnName<Row, Extra>,
        title: columnName,
        width: width ?? undefined,
        minWidth: 110,
        align: 'center' as const,
        fixed: place < fixedCount.value ? ('left' as const) : undefined,
        sortable: isSortable === 1,
        help: desc,
        filter: filters[columnCode],
      })),
      ...(actions
        ? [{ field: 'actions' as const, title: '操作', width: actions, fixed: 'right' as const, resizable: false }]
        : []),
      {
        type: 'seq',
        width: 60,
        fixed: 'right',
        align: 'center',
        resizable: false,
        header: settingsButton,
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
    reload: () => handledrawer(),
    headers: { chosen, sorting, filter, sort },
    clear,
  })
}
