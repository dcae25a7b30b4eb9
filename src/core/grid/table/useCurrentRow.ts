import { computed, toRaw, watch, type Ref } from 'vue'
import type { RowKey } from './useRowKeys'
import { rowIndexAt } from './useRowsInView'

interface CurrentRowOptions<Row> {
  rows: Ref<readonly Row[]>
  keyOf: (row: Row) => RowKey
  scrollToRow: (index: number) => void
  unmarks: () => boolean | undefined
  picks: () => boolean | undefined
  tick: (row: Row) => unknown
  open: (row: Row) => void
  menu: (row: Row, event: MouseEvent) => void
}

/** What has a use of its own for clicks. */
const controls = 'a, button, input, textarea, label, .el-switch, .el-select, .tick-cell'
const rowsInAPage = 10

/**
 * The row that was clicked last, and what mouse and keys do to rows: the arrows lead to the next ones, Space ticks,
 * Enter does what a double click does, the menu key what the right button does.
 */
export function useCurrentRow<Row extends object>(
  current: Ref<Row | undefined>,
  { rows, keyOf, scrollToRow, unmarks, picks, tick, open, menu }: CurrentRowOptions<Row>,
) {
  const index = computed(() => {
    const key = current.value && keyOf(current.value)
    return key === undefined ? -1 : rows.value.findIndex((row) => keyOf(row) === key)
  })
  watch(rows, () => {
    const fresh = rows.value[index.value]
    if (toRaw(fresh) !== toRaw(current.value)) current.value = fresh
  })

  const rowAt = (event: Event) => rows.value[rowIndexAt(event)]
  const isIn = ({ target }: Event, selector: string) => (target as Element).closest(selector) !== null

  function click(event: MouseEvent) {
    const row = rowAt(event)
    if (!row) return
    const isMarkedAgain = row === rows.value[index.value] && !isIn(event, controls)
    current.value = isMarkedAgain && unmarks() ? undefined : row
    // nobody picks by the second half of a double click, or while copying a text
    const isPicked = picks() && event.detail < 2 && !isIn(event, controls) && getSelection()?.isCollapsed !== false
    if (isPicked || isIn(event, '.tick-cell')) tick(row)
  }

  function dblclick(event: MouseEvent) {
    const row = rowAt(event)
    if (row && !isIn(event, controls)) open(row)
  }

  function contextmenu(event: MouseEvent) {
    const selected = getSelection()
    const isOnText = !selected?.isCollapsed && selected?.containsNode(event.target as Node, true)
    if (isOnText && event.button === 2) return // the browser's menu copies it
    const row = rowAt(event)
    if (row) {
      current.value = row
      menu(row, event)
    } else if (event.target === event.currentTarget && event.button !== 2) menuByKey(event)
  }

  /** The key's own event points at the middle of the grid: the menu belongs at the current row. */
  function menuByKey(event: MouseEvent) {
    const row = rows.value[index.value]
    if (!row) return
    event.preventDefault()
    const grid = event.currentTarget as Element
    const line = grid.querySelector('.grid-row.current')
    const { left, top, bottom } = grid.getBoundingClientRect()
    const clientY = Math.min(Math.max(line?.getBoundingClientRect().bottom ?? top, top), bottom)
    menu(row, new MouseEvent('contextmenu', { clientX: left + 80, clientY, button: 2, cancelable: true }))
  }

  function keydown(event: KeyboardEvent) {
    if (event.target !== event.currentTarget) return // meant for a button or a field in the grid
    const last = rows.value.length - 1
    const goals: Record<string, number> = {
      ArrowUp: index.value - 1,
      ArrowDown: index.value + 1,
      PageUp: index.value - rowsInAPage,
      PageDown: index.value + rowsInAPage,
      Home: 0,
      End: last,
    }
    const goal = goals[event.key]
    const row = rows.value[index.value]
    if (goal !== undefined && last >= 0) {
      const next = Math.min(Math.max(goal, 0), last)
      current.value = rows.value[next]
      scrollToRow(next)
    } else if (row && event.key === ' ') tick(row)
    else if (row && event.key === 'Enter') open(row)
    else return
    event.preventDefault()
  }

  return { index, listeners: { click, dblclick, contextmenu, keydown } }
}
