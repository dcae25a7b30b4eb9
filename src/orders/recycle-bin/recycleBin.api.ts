import type { OrderRow } from '@/common/order-lists'
import { codeTable, type Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { callApi, post, erpApi } from '@/core/request'

export const voided = 2
/** An order that was deleted after its last refund. Searches count it among the deleted. */
export const refunded = 3

export const recycleTypes = codeTable([
  { code: 1, text: '删除', color: 'danger' },
  { code: refunded, text: '删除', color: 'danger' },
  { code: voided, text: '作废', color: 'info' },
  { code: 4, text: '退单', color: 'warning' },
])

export interface RemovedOrder extends OrderRow {
  delType: number
  delReason: string
}

export const blankQuery = () => ({
  queryText: '',
  orderStatuss: [] as number[],
  delType: '' as number | '',
  sort: [] as SortOrder,
})

export const loadRemovedOrders = (query: object) =>
  callApi<Page<RemovedOrder>>(erpApi, post('/sorvane/erpOrder/getDeleteOrders', query))

export const loadAllRemovedOrders = (query: object) =>
  callApi<RemovedOrder[]>(erpApi, post('/sorvane/erpOrder/exportDeleteOrders', query))

export const restoreOrder = ({ id }: RemovedOrder) =>
  callApi(erpApi, post('/sorvane/erpOrder/recoverDeleteOrder', { id }))
