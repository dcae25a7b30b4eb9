import type { OrderDocument } from '../../../src/orders/order/document'

/** A new order as it was left: one per staff member, store and service type. */
export interface OrderDraft {
  id: number
  clerkId: number
  storeId: number
  serviceTypeId: number
  document: OrderDocument
}

/** The sheet by which a customer is to be shot. It has no `orderId` while it belongs to no round. */
export interface PhotoScheme {
  id: number
  customerId: number
  orderId?: number
  growNum?: number
  schemeName: string
  imgUrl: string[]
  /** 0 not confirmed, 1 confirmed, 2 rejected. */
  status: number
}

/** Indoors, outdoors and the like; an order names its own as `shotId`. */
export interface OrderShotType {
  id: number
  storeId: number
  shotType: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    orderDrafts: OrderDraft
    orderShotTypes: OrderShotType
    photoSchemes: PhotoScheme
  }
}
