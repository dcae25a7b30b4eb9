import { h, type VNode, type VNodeChild } from 'vue'
import type { GridCell, GridColumn } from '../column'
import { linkButton } from '../linkButton'
import { textIn, valueIn, type Gap, type PlacedColumn } from './layout'

export type CellSlots<Row> = Partial<Record<string, (cell: GridCell<Row>) => VNodeChild>>

interface GridRowProps<Row> {
  row: Row
  index: number
  /** What a column of numbers shows. */
  number: number
  columns: (PlacedColumn<Row> | Gap)[]
  slots: CellSlots<Row>
  ticked: boolean
  tickable: boolean
  measure: (line: VNode) => void
}

/** Rows are components, so that scrolling, ticking and typing draw only those that they change; cells are plain. */
export function GridRow<Row extends object>(props: GridRowProps<Row>) {
  const { row, index: rowIndex } = props

  function content(column: PlacedColumn<Row>) {
    const draw: GridColumn<Row>['cell'] = props.slots[column.id] ?? column.cell
    if (draw) return [draw({ row, rowIndex, cellValue: valueIn(row, column.id) })]
    if (column.type === 'seq') return String(props.number)
    if (column.type !== 'tick') {
      const text = textIn(row, column)
      return column.press && text ? [linkButton({ onClick: () => column.press!(row) }, text)] : text
    }
    const state = { 'aria-checked': props.ticked, 'aria-disabled': !props.tickable }
    return [h('span', { class: 'tick', role: 'checkbox', 'aria-label': '选择', ...state })]
  }

  function cell(column: PlacedColumn<Row> | Gap) {
    const key = column.id
    if ('gap' in column) return h('td', { key, class: 'gap', style: `width:${column.gap}px`, 'aria-hidden': true })
    const { cellClass, cellStyle } = column
    const look = {
      class: cellClass ? [column.class, cellClass(row)] : column.class,
      style: cellStyle ? [column.style, cellStyle(row)] : column.style,
    }
    return h('td', { key, 'data-field': key, ...look }, content(column))
  }

  return h('tr', { class: 'grid-row', 'data-index': rowIndex, onVnodeMounted: props.measure }, props.columns.map(cell))
}
GridRow.props = ['row', 'index', 'number', 'columns', 'slots', 'ticked', 'tickable', 'measure']
