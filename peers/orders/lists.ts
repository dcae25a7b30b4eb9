import type { ServiceOrderRow } from '../../src/common/order-lists/orderRow'
import { ok, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { cents, sumOf, yuan } from '../kernel/money'
import { maskPhones } from '../organisation/phones'
import { findOrders, type OrderQuery } from './findOrders'
import type { OrderRow } from './orderRow'
import { orderStatuses } from './orderStatus'
import { stageStates } from './records'
import { countTodos, withTodo, type TodoQuery } from './todos'
import { onOrderPages } from './menu'

export type OrderListQuery = OrderQuery & TodoQuery

/** Rows of orders as the user may see them in a list or an export. */
export const listed = <Row extends OrderRow>(call: Call<unknown>, rows: readonly Row[]) =>
  maskPhones(call, rows, 'customerMobile', 'motherMobile', 'spouseMobile', 'promoterMobile')

const pickupStep = 5

/** For the pickup the work at hand stands first, then what is still being made, then what has gone. */
export function pickupRank({ designerStatus, sendedStatus, takedStatus }: OrderRow) {
  if (Number(takedStatus) === stageStates.done) return 2
  return Number(sendedStatus) !== stageStates.waiting || Number(designerStatus) === stageStates.done ? 0 : 1
}

export function findShootings(call: Call<unknown>, query: OrderListQuery) {
  const rows = withTodo(findOrders(call, query, { kind: 'shooting' }), query)
  const isForPickup = Number(query.step) === pickupStep && !query.sort?.length
  return isForPickup ? rows.toSorted((one, other) => pickupRank(one) - pickupRank(other)) : rows
}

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
  route<OrderListQuery>('post', 'sorvane/erpOrder/list', onOrderPages, (call) =>
    listReply(call, findShootings(call, call.body)),
  ),
  route<OrderListQuery>('post', 'sorvane/erpOrder/serviceOrders', onOrderPages, (call) =>
    listReply(call, findOrders(call, call.body, { kind: 'service' })),
  ),
  route<OrderListQuery>('post', 'sorvane/erpOrder/getNeedDealMap', onOrderPages, (call) =>
    ok({ needDealMap: countTodos(findOrders(call, call.body, { kind: 'shooting' }), call.body) }),
  ),
  route('get', 'sorvane/erpOrder/getOrderStatus', 'everybody', () => ok(orderStatuses)),
]
