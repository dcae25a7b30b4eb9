import type { OrderRow } from '@/common/order-lists'
import { codeTable, type Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { callApi, post, erpApi } from '@/core/request'

export const recycleTypes = codeTable({
  deleted: { code: 1, text: '删除', color: 'danger' },
  /** Deleted after its last refund. Searches count it among the deleted. */
  refunded: { code: 3, text: '删除', color: 'danger' },
  voided: { code: 2, text: '作废', color: 'info' },
  chargedBack: { code: 4, text: '退单', color: 'warning' },
})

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
  callApi<Partial<RemovedOrder>[]>(erpApi, post('/sorvane/erpOrder/exportDeleteOrders', query))

export const restoreOrder = ({ id }: RemovedOrder) =>
  callApi(erpApi, post('/sorvane/erpOrder/recoverDeleteOrder', { id }))
