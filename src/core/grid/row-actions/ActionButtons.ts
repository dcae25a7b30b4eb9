import { h, type VNodeChild } from 'vue'
import { RemoveButton } from '../../fields'
import { linkButton } from '../linkButton'
import { offeredFor, textOf, type RowAction } from './rowAction'

function buttonsOf<Row>(action: RowAction<Row>, row: Row): VNodeChild[] {
  if (action.draw) return [action.draw(row)]
  if (action.takesOut) return [h(RemoveButton, { onClick: () => action.run(row) }, () => textOf(action, row))]
  const { id, isDanger, disabled, aside } = action
  const own = { id, class: id, isDanger, disabled: disabled?.(row), onClick: () => action.run(row) }
  const button = linkButton(own, textOf(action, row))
  if (!aside) return [button]
  const named = { class: 'aside', title: aside.text, 'aria-label': aside.text }
  return [
    button,
    linkButton({ ...named, onClick: () => aside.run(row) }, [h('i', { class: 'el-icon' }, [h(aside.icon)])]),
  ]
}

/** What a row offers, for rows of an `el-table`; a `DataGrid` draws its `actions` by itself. */
export function ActionButtons<Row>({ actions, row }: { actions: readonly RowAction<Row>[]; row: Row }) {
  return offeredFor(actions, row).flatMap((action) => buttonsOf(action, row))
}
ActionButtons.props = ['actions', 'row']
