import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import type { OrderRow } from '../order-lists'

/** Where a remark is written. */
export const remarkSteps = {
  shooting: '1',
  firstRetouch: '2',
  selection: '3',
  fineRetouch: '4',
  design: '5',
  pickUp: '6',
  orderList: '7',
  digitalDesign: '14',
  processBoard: '17',
} as const

export type RemarkedRow = Pick<OrderRow, 'orderId' | 'growNum' | 'arrangeNum' | 'customerId' | 'customerName'>

export interface Remark {
  id: number
  content: string
  /** Addresses, joined by commas. */
  imgUrl: string | null
  operateName: string
  operateStep: string
  createTime: string
}

export const loadRemarks = (query: PageRequest & { orderId: number }) =>
  erpApi.post<Page<Remark>>('/sorvane/remark/getRemarks', query)

export const addRemark = (
  { orderId, growNum, arrangeNum, customerId, customerName }: RemarkedRow,
  remark: { status: string; content: string; imgUrl: string },
) =>
  erpApi.post('/sorvane/remark/insertRemark', {
    ...remark,
    orderId,
    growNum,
    orderNum: arrangeNum,
    customerId,
    customerName,
  })

export const deleteRemark = ({ id }: Remark) => erpApi.post('/sorvane/remark/deleteRemark', { id })
