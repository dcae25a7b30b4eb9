import { findOrder } from '../common/orders/findOrders'
import { inGroup } from '../common/organisation/access'
import type { Call } from '../kernel/endpoint'

/** A payment by its id: one of an order that the user sees, or of a card, which all stores of its group take. */
export function findFlow(call: Call<unknown>, id: unknown) {
  const flow = call.collection('flows').find(id)
  return flow && (flow.orderId ? findOrder(call, flow.orderId) : inGroup(call, flow.storeId)) ? flow : undefined
}
