import type { ServiceOrderRow } from '../../src/common/order-lists/orderRow'
import { ok, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { maskPhones } from '../organisation/phones'
import { findOrders, type OrderQuery } from './findOrders'
import type { OrderRow } from './orderRow'
import { orderStatuses } from './orderStatus'
import { countTodos, withTodo, type TodoQuery } from './todos'

export type OrderListQuery = OrderQuery & TodoQuery

/** Rows of orders as the user may see them in a list or an export. */
export const listed = <Row extends OrderRow>(call: Call<unknown>, rows: readonly Row[]) =>
  maskPhones(call, rows, 'customerMobile', 'motherMobile', 'spouseMobile', 'promoterMobile')

export const findShootings = (call: Call<unknown>, query: OrderListQuery) =>
  withTodo(findOrders(call, query, { kind: 'shooting' }), query)

function listReply(call: Call<OrderListQuery>, rows: OrderRow[]) {
  const page = pageOf(rows, call.body)
  const content: ServiceOrderRow[] = listed(call, page.content)
  const totalArrears = rows.reduce((cents, { arrears }) => cents + Math.round(arrears * 100), 0) / 100
  return ok({ page: { ...page, content, nowDate: momentText() }, totalArrears })
}

export const listEndpoints = [
  route<OrderListQuery>('post', 'sorvane/erpOrder/list', (call) => listReply(call, findShootings(call, call.body))),
  route<OrderListQuery>('post', 'sorvane/erpOrder/serviceOrders', (call) =>
    listReply(call, findOrders(call, call.body, { kind: 'service' })),
  ),
  route<OrderListQuery>('post', 'sorvane/erpOrder/getNeedDealMap', (call) =>
    ok({ needDealMap: countTodos(findOrders(call, call.body, { kind: 'shooting' }), call.body) }),
  ),
  route('get', 'sorvane/erpOrder/getOrderStatus', () => ok(orderStatuses)),
]
