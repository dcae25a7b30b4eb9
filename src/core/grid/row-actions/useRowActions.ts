import { computed } from 'vue'
import { useRowMenu, type MenuEntry } from '../../blocks'
import type { GridColumn } from '../column'
import { linkButton } from '../linkButton'
import { ActionButtons } from './ActionButtons'
import { isPermitted, layOut, moreText, offeredFor, textOf, type RowAction } from './rowAction'

/** The buttons leave most of the grid to the data, however wide it is. */
const widest = 400
const widestShare = 0.3

interface RowActionsOptions<Row> {
  actions: () => readonly RowAction<Row>[] | undefined
  rows: () => readonly Row[]
  /** The grid's width, once it is known. */
  room: () => number
}

/** What a row offers: buttons in a column of their own, 更多 for those without room, and all of them at a right click. */
export function useRowActions<Row extends object>({ actions, rows, room }: RowActionsOptions<Row>) {
  const showMenu = useRowMenu()
  const permitted = computed(() => (actions() ?? []).filter((action) => isPermitted(action)))
  const layout = computed(() => {
    const limit = room() ? Math.min(widest, room() * widestShare) : Infinity
    return layOut(permitted.value, rows(), limit)
  })

  const entriesOf = (from: readonly RowAction<Row>[], row: Row): MenuEntry[] =>
    offeredFor(from, row)
      .filter(({ draw }) => !draw)
      .flatMap((action): RowAction<Row>[] => (action.aside ? [action, action.aside] : [action]))
      .map((action) => ({ text: textOf(action, row), disabled: action.disabled?.(row), run: () => action.run(row) }))

  function cell({ row }: { row: Row }) {
    const { inSight, folded } = layout.value
    const buttons = ActionButtons({ actions: inSight, row })
    const entries = entriesOf(folded, row)
    if (!entries.length) return buttons
    const title = entries.map(({ text }) => text).join('、')
    const onClick = (event: MouseEvent) => showMenu(event, entriesOf(folded, row))
    return [...buttons, linkButton({ class: 'more-actions', title, 'aria-haspopup': 'menu', onClick }, moreText)]
  }

  /** Of their own, so that the columns stay as they are while rows come that need no other width. */
  const width = computed(() => permitted.value.length && layout.value.width)
  const column = computed((): GridColumn<Row, string> | undefined =>
    width.value
      ? { field: 'actions', title: '操作', width: width.value, fixed: 'right', resizable: false, cell }
      : undefined,
  )

  return {
    column,
    /** Texts that are marked keep the browser's own menu, which copies them. */
    showMenu(row: Row, event: MouseEvent) {
      const entries = entriesOf(permitted.value, row)
      if (entries.length && !getSelection()?.toString()) showMenu(event, entries)
    },
  }
}
