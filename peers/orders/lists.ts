import type { ServiceOrderRow } from '../../src/common/order-lists/orderRow'
import { orderPages } from '../common/callers'
import { findOrders } from '../common/orders/findOrders'
import { findShootingOrders, listed, type OrderListQuery } from '../common/orders/lists'
import type { OrderRow } from '../common/orders/orderRow'
import { orderStatuses } from '../common/orders/orderStatus'
import { countTodos } from '../common/orders/todos'
import { allowed } from '../common/organisation/access'
import { customersPage } from '../customers/menu'
import { ok, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { cents, sumOf, yuan } from '../kernel/money'

function listReply(call: Call<OrderListQuery>, rows: OrderRow[]) {
  const page = pageOf(rows, call.body)
  const content: ServiceOrderRow[] = listed(call, page.content)
  // the rows of an order share its early debt
  const early = new Map(rows.map(({ orderId, beforeArrears }) => [orderId, cents(beforeArrears)]))
  const rest = sumOf(rows, ({ arrears, beforeArrears }) => cents(arrears) - cents(beforeArrears))
  const totalArrears = yuan(sumOf([...early.values()], (arrears) => arrears) + rest)
  return ok({ page: { ...page, content, nowDate: momentText() }, totalArrears })
}

export const listEndpoints = [
  // the customers' page asks for those of one of them
  route<OrderListQuery>('post', 'sorvane/erpOrder/list', [...orderPages, customersPage], (call) => {
    const rows = findShootingOrders(call, call.body)
    const isAsked = ({ customerMobile }: OrderRow) => customerMobile === call.body.queryParams
    return listReply(call, allowed(call, ...orderPages) ? rows : rows.filter(isAsked))
  }),
  route<OrderListQuery>('post', 'sorvane/erpOrder/serviceOrders', orderPages, (call) =>
    listReply(call, findOrders(call, call.body, { kind: 'service' })),
  ),
  route<OrderListQuery>('post', 'sorvane/erpOrder/getNeedDealMap', orderPages, (call) =>
    ok({ needDealMap: countTodos(call, findOrders(call, call.body, { kind: 'shooting' }), call.body) }),
  ),
  route('get', 'sorvane/erpOrder/getOrderStatus', 'everybody', () => ok(orderStatuses)),
]
