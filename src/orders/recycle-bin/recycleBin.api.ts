import { erpApi } from '@/common/apis'
import type { OrderRow } from '@/common/order-lists'
import { codeTable, type Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import * as codes from '@facts/orders'

export const recycleTypes = codeTable(codes.removals, {
  deleted: { text: '删除', color: 'danger' },
  /** Deleted after its last refund. Searches count it among the deleted. */
  refunded: { text: '删除', color: 'danger' },
  voided: { text: '作废', color: 'info' },
  chargedBack: { text: '退单', color: 'warning' },
})

export interface RemovedOrder extends Partial<Omit<OrderRow, 'id'>> {
  id: number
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
  erpApi.post<Page<RemovedOrder>>('/sorvane/erpOrder/getDeleteOrders', query)

export const loadAllRemovedOrders = (query: object) =>
  erpApi.post<Partial<RemovedOrder>[]>('/sorvane/erpOrder/exportDeleteOrders', query)

export const restoreOrder = ({ id }: RemovedOrder) => erpApi.post('/sorvane/erpOrder/recoverDeleteOrder', { id })
