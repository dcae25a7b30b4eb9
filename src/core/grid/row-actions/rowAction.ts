import type { Component, VNodeChild } from 'vue'
import type { KnownRight } from '@facts/rights'
import { can, isDenied, rightsNow } from '../../session'

/** Something that is done with a row of a grid. */
export interface RowAction<Row> {
  text: string | ((row: Row) => string)
  /** The flag that the user needs, or several of which one is enough. */
  right?: KnownRight | readonly KnownRight[]
  /** The flag that takes it away where it is 0; services may not know it. */
  deniedBy?: string
  /** Of the button's element, where the service's permission rules hide it by that. */
  id?: string
  shown?: (row: Row) => unknown
  disabled?: (row: Row) => boolean
  /** Among the first to go behind 更多: these take room only where there is plenty. */
  isSeldom?: boolean
  isDanger?: boolean
  /** Takes the row out of a form at once, as a `RemoveButton` does. */
  takesOut?: boolean
  run: (row: Row) => unknown
  /** A lesser form of it, drawn as an icon at its side. */
  aside?: { icon: Component; text: string; run: (row: Row) => unknown }
  /** Draws the button, where it does more than to be pressed. */
  draw?: (row: Row) => VNodeChild
}

/**
 * For a button that a service's permission rules take away, by its element's id or by the flag of the same name:
 * `{ text: '修改', ...ruledBy('role', 'edit'), run: edit }`
 */
export const ruledBy = (page: string, id: string) => ({ id, deniedBy: `${page}_${id}` })

export const textOf = <Row>({ text }: RowAction<Row>, row: Row) => (typeof text === 'string' ? text : text(row))

export const isPermitted = <Row>({ right, deniedBy }: RowAction<Row>, rights = rightsNow()) =>
  (!right || [right].flat().some((flag) => can(flag, rights))) && !(deniedBy && isDenied(deniedBy, rights))

export const offeredFor = <Row>(actions: readonly RowAction<Row>[], row: Row) =>
  actions.filter(({ shown }) => !shown || shown(row))

export const moreText = '更多'

export interface ActionLayout<Row> {
  inSight: RowAction<Row>[]
  /** What stands behind 更多. */
  folded: RowAction<Row>[]
  /** Of the column: what the row with the most buttons needs. */
  width: number
}

const cellPadding = 24
const iconWidth = 20
const buttonWidth = (text: string) => text.length * 13 + 18

/** How wide the buttons of each kind of row are; rows that offer the same are alike. */
function linesOf<Row>(actions: readonly RowAction<Row>[], rows: readonly Row[]) {
  const lines = new Map<string, Map<RowAction<Row>, number>>()
  for (const row of rows) {
    const line = offeredFor(actions, row).map((action): [RowAction<Row>, number] => [
      action,
      buttonWidth(textOf(action, row)) + (action.aside ? iconWidth : 0),
    ])
    lines.set(line.map(([action, width]) => `${actions.indexOf(action)}:${width}`).join(), new Map(line))
  }
  return [...lines.values()]
}

/** Seldom ones may fill the column to this part of its room. */
const seldomShare = 2 / 3

/** Folds actions away, in all rows alike, until the column fits its room: the seldom ones first, from the last on. */
export function layOut<Row>(actions: readonly RowAction<Row>[], rows: readonly Row[], room: number): ActionLayout<Row> {
  const lines = linesOf(actions, rows)
  const least = cellPadding + buttonWidth(moreText)
  const byUse = actions.toSorted((one, other) => Number(one.isSeldom ?? false) - Number(other.isSeldom ?? false))
  for (let count = actions.length; ; count--) {
    const isKept = (action: RowAction<Row>) => byUse.indexOf(action) < count
    const parted = { inSight: actions.filter(isKept), folded: actions.filter((action) => !isKept(action)) }
    const lineWidth = (line: Map<RowAction<Row>, number>) => {
      const kept = [...line].filter(([action]) => isKept(action))
      const more = kept.length < line.size ? buttonWidth(moreText) : 0
      return kept.reduce((sum, [, button]) => sum + button, cellPadding + more)
    }
    const width = Math.max(least, ...lines.map(lineWidth))
    const limit = byUse[count - 1]?.isSeldom ? room * seldomShare : room
    if (width <= limit || count <= 1) return { ...parted, width }
  }
}
