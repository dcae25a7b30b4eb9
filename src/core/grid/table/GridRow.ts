import { Fragment, h, type VNode, type VNodeChild } from 'vue'
import type { GridCell, GridColumn } from '../column'
import { linkButton } from '../linkButton'
import { textIn, valueIn, type Gap, type PlacedColumn } from './layout'
import type { RowKey } from './useRowKeys'

export type CellSlots<Row> = Partial<Record<string, (cell: GridCell<Row>) => VNodeChild>>

interface GridRowProps<Row> {
  row: Row
  rowKey: RowKey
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
    // the line may have been another row's, and what a control holds is its row's alone
    if (draw) return [h(Fragment, { key: props.rowKey }, [draw({ row, rowIndex, cellValue: valueIn(row, column.id) })])]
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

  const { measure } = props
  const line = { class: 'grid-row', 'data-index': rowIndex, onVnodeMounted: measure, onVnodeUpdated: measure }
  return h('tr', line, props.columns.map(cell))
}
GridRow.props = ['row', 'rowKey', 'index', 'number', 'columns', 'slots', 'ticked', 'tickable', 'measure']
