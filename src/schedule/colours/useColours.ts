import { computed, reactive } from 'vue'
import type { BookingKind } from '@/common/slots'
import { runAction, useAnswer, useList, type MenuEntry } from '@/core/blocks'
import { safeColour } from '@/core/fields'
import type { Board } from '../boards/boards'
import type { BoardRow } from '../boards/guest'
import { colourRow, colourUses, loadColours } from './colours.api'

const propertyNames: Record<number, string> = {
  [colourUses.notShot]: 'not-shot',
  [colourUses.beingShot]: 'being-shot',
  [colourUses.shot]: 'shot',
  [colourUses.arrears]: 'arrears',
  [colourUses.moved]: 'moved',
}

/** The store's colours as one board uses them. */
export function useColours(board: Board) {
  const list = useList(loadColours)

  /** Of several colours for one state, the last counts. */
  const properties = computed(() => {
    const byState = new Map(list.rows.map((colour) => [propertyNames[colour.useType], colour]))
    const painted = [...byState].filter(([name, { status, color }]) => name && status === 1 && safeColour(color))
    return Object.fromEntries(
      painted.flatMap(([name, { color }]) => [
        [`--${name}-colour`, color],
        [`--${name}-text`, 'var(--card)'],
      ]),
    )
  })

  /** The part of a guest's menu that colours the row. */
  function menuOf(guest: BoardRow, kind: BookingKind, changed: () => unknown): MenuEntry[] {
    const key = board.colourKey(kind)
    if (!guest[key]) return [] // nobody can tell what a colour without its row would paint
    const row = { [key]: guest[key] }
    const paint = (colour: string | null) => () =>
      runAction({ send: () => colourRow(row, colour), okText: true, after: changed })
    const offered = list.rows
      .filter(({ useType, status }) => useType === colourUses.custom && (status === 1 || board.offersAllColours))
      .map(({ colorDesc, color }) => ({ text: colorDesc, colour: safeColour(color), run: paint(color) }))
    const entries = [...offered, ...(guest.backColor ? [{ text: '清除颜色', run: paint(null) }] : [])]
    return entries.map((entry, place) => ({ ...entry, isApart: place === 0 }))
  }

  const openDialog = useAnswer(() => import('./ColourDialog.vue'))
  async function edit() {
    await openDialog()
    await list.reload()
  }

  return reactive({
    /** For the style of the element around the grid. */
    properties,
    marksArrears: computed(() => !list.rows.some(({ useType, status }) => useType === colourUses.arrears && !status)),
    menuOf,
    /** Opens the dialog 颜色设置. */
    edit,
  })
}

export type Colours = ReturnType<typeof useColours>
