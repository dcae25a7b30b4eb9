import type { ServiceOrderRow } from '../../src/common/order-lists/orderRow'
import { findOrders, type OrderQuery } from '../common/orders/findOrders'
import { listed } from '../common/orders/lists'
import { ok, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'

function pageOfKind(call: Call<OrderQuery>, kind: 'shooting' | 'service') {
  const page = pageOf(findOrders(call, call.body, { kind }), call.body)
  return { ...page, content: listed(call, page.content) satisfies ServiceOrderRow[] }
}

const path = 'sorvane/guest/payment'
const ofPage = '/theGuestPayment'

export const guestPaymentEndpoints = [
  route<OrderQuery>('post', `${path}/list`, ofPage, (call) => ok({ pageData: pageOfKind(call, 'shooting') })),
  route<OrderQuery>('post', `${path}/getServiceList`, ofPage, (call) => ok(pageOfKind(call, 'service'))),
]
