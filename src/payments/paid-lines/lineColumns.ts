import { h } from 'vue'
import { amountColumn, type GridColumn } from '@/core/grid'
import { moneyText } from '@/core/helpers/numbers'
import { isOpen, priceOf } from './paidLines'
import type { ServiceLine } from './paidLines.api'

/** What a line is, and where its money stands. */
export const lineColumns = <Line extends ServiceLine>(): GridColumn<Line, 'due' | 'actions'>[] => [
  { field: 'productName', title: '产品名称', minWidth: 150 },
  { field: 'pNumber', title: '规格', minWidth: 80 },
  { field: 'productPrice', title: '单价', ...amountColumn },
  { field: 'productNum', title: '数量', width: 80, align: 'right' },
  { field: 'due', title: '应收', ...amountColumn, formatter: ({ row }) => moneyText(priceOf(row)) },
  { field: 'received', title: '已收', ...amountColumn },
  {
    field: 'arrears',
    title: '欠款',
    ...amountColumn,
    cell: ({ row }) => h('span', { style: isOpen(row) ? 'color: var(--danger)' : '' }, moneyText(row.arrears)),
  },
  { field: 'remark', title: '备注', minWidth: 160 },
]
