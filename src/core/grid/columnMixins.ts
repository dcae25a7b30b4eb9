import { ref, toValue, type MaybeRefOrGetter, type Ref } from 'vue'
import { useLatest } from '../blocks'
import { ask, toast } from '../feedback'
import { orderColumns, type ColumnType, type CustomColumn } from './columns.api'

interface ResizedColumn {
  /** Field of the column. */
  property: string
  resizeWidth: number
}

interface TableColumnOptions {
  columnType: MaybeRefOrGetter<ColumnType>
  /** Screens may load and save in their own way. */
  handledrawer?: () => unknown
  handleaddsave?: (records: CustomColumn[]) => unknown
}

/** A table with the user's columns; every new width is saved at once. */
export function tableColumnMixin({ columnType, ...own }: TableColumnOptions) {
  const drawercoaylist = ref<CustomColumn[]>([])
  const latest = useLatest()

  async function load() {
    const result = await latest(orderColumns.load(toValue(columnType)))
    if (result?.ok) drawercoaylist.value = result.data
  }

  const handledrawer = own.handledrawer ?? load
  const handleaddsave =
    own.handleaddsave ?? ((records: CustomColumn[]) => orderColumns.save(toValue(columnType), records))

  function handDragend(newWidth: number, _oldWidth: number, column: Pick<ResizedColumn, 'property'>) {
    if (!drawercoaylist.value.length) return // never loaded: the server's are not to be emptied
    for (const record of drawercoaylist.value) if (record.columnCode === column.property) record.width = newWidth
    return handleaddsave(drawercoaylist.value)
  }

  void handledrawer()
  return { drawercoaylist, handDragend, handledrawer, handleaddsave }
}

export function debounce<Args extends unknown[]>(run: (...args: Args) => unknown, wait: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  return (...args: Args) => {
    clearTimeout(timer)
    timer = setTimeout(() => run(...args), wait)
  }
}

interface ColumnDrawerOptions {
  /** The records that the drawer edits. */
  drawerlist: Ref<CustomColumn[]>
  drawershow: Ref<boolean>
  /** Becomes 1 when the grid has to build its columns anew. */
  statusIndex: Ref<number>
  columnType: MaybeRefOrGetter<ColumnType>
  /** Loads the records again; unless called with false it also builds the grid's columns from them. */
  handledrawer?: (rebuild?: boolean) => unknown
  service?: typeof orderColumns
  saveDelay?: number
}

/** A list with a column drawer: saves what the drawer hands back and every new width, shortly after the last change. */
export function columnDrawerMixin({
  drawerlist,
  drawershow,
  statusIndex,
  columnType,
  handledrawer,
  service = orderColumns,
  saveDelay = 500,
}: ColumnDrawerOptions) {
  async function handleaddsaves(records: CustomColumn[], closes?: unknown, type = toValue(columnType)) {
    const result = await service.save(type, records)
    if (!result.ok) return
    if (!closes) return handledrawer?.(false)
    drawershow.value = false
    statusIndex.value = 1
    toast.success('保存成功')
    return handledrawer?.()
  }

  const saveSoon = debounce(handleaddsaves, saveDelay)
  // the screen may show another list by the time the save is sent
  const handleaddsave = (records: CustomColumn[], closes?: unknown) => saveSoon(records, closes, toValue(columnType))

  const widths = new Map<string, number>()
  function onResizable({ column }: { column: ResizedColumn }) {
    if (!drawerlist.value.length) return // never loaded: the server's are not to be emptied
    const listed = `${toValue(columnType)}/`
    widths.set(listed + column.property, column.resizeWidth)
    // all widths: a reload may have brought back those of before a save that is still waiting
    for (const record of drawerlist.value) record.width = widths.get(listed + record.columnCode) ?? record.width
    handleaddsave(drawerlist.value)
  }

  async function handledrawerclose() {
    if (!(await ask('确认未保存关闭？'))) return
    drawershow.value = false
    await handledrawer?.(false)
  }

  return { handleaddsave, onResizable, handledrawerclose, debounce, handleaddsaves }
}
