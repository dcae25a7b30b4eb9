import type { Component } from 'vue'
import type { StageRow } from '../stages'

/** A button of a stage list's rows. The list hands the row's order over to the next screen before it runs. */
export interface RowAction<Row = StageRow> {
  text: string | ((row: Row) => string)
  /** The flag that the user needs. */
  right?: string
  shown?: (row: Row) => unknown
  disabled?: (row: Row) => boolean
  run: (row: Row, event: MouseEvent) => unknown
  /** A lesser form of it, drawn as an icon at its side. */
  aside?: { icon: Component; text: string; run: (row: Row) => unknown }
}

export const textOf = <Row>({ text }: RowAction<Row>, row: Row) => (typeof text === 'string' ? text : text(row))

export const offeredFor = <Row>(actions: RowAction<Row>[], row: Row) =>
  actions.filter(({ shown }) => !shown || shown(row))

/** The room that the row with the most buttons needs. */
export function widthOf<Row>(actions: RowAction<Row>[], rows: readonly Row[]) {
  const always = actions.flatMap(({ text, shown }) => (typeof text === 'string' && !shown ? text : []))
  const lines = [always, ...rows.map((row) => offeredFor(actions, row).map((action) => textOf(action, row)))]
  const icons = actions.filter(({ aside }) => aside).length
  return (
    icons * 20 + Math.max(...lines.map((texts) => texts.reduce((width, text) => width + text.length * 13 + 16, 24)))
  )
}
