import type { LocationQuery } from 'vue-router'
import type { OrderRow } from '@/common/order-lists'

export type LinkedOrder = Pick<OrderRow, 'orderId'> & Partial<Pick<OrderRow, 'selectStatus' | 'grow' | 'takePhotoNum'>>

/** The route query by which the pages of an order know it. */
export const orderLinkOf = ({ orderId, selectStatus, grow, takePhotoNum }: LinkedOrder) => ({
  orderId,
  selectStatus,
  grow,
  takePhotoNum,
})

/** Beside the order in that query: it is only looked at. */
export const toLookAt = { type: 2 }
export const isToLookAt = ({ type }: LocationQuery) => type === String(toLookAt.type)
