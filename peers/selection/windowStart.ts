import { takers } from '../common/callers'
import { findBuyer } from '../common/orders/findOrders'
import { phoneFor } from '../common/organisation/phones'
import { ok, route } from '../kernel/endpoint'
import { ofRound } from '../stages/stageRecord'
import { selectionPage } from './menu'

/** What the selection window asks before its first photos. */
export const windowStartEndpoints = [
  route(
    'post',
    'sorvane/erpOrder/getOrderArrange',
    selectionPage,
    ofRound(({ orderId, growNum, arrangeNum, stages }) =>
      ok({ orderId, growNum, arrangeNum, selectStatus: stages.select.status }),
    ),
  ),
  route('get', 'sorvane/erpOrder/getCustomerById', [selectionPage, ...takers], (call) => {
    const customer = findBuyer(call, call.query.customerId)
    return ok(customer ? { id: customer.id, name: customer.name, mobile: phoneFor(call, customer.mobile) } : [])
  }),
]
