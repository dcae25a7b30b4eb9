import { orderToFind, serviceOrderToFind } from './handedOrder'
import { isServiceOrder } from './orderRow'

type Kind = 'shooting' | 'service'
const numbers = { shooting: orderToFind, service: serviceOrderToFind }

/** Leaves an order's number, or what was searched for, to the list that is shown next. */
export function handOver(order: string | { orderNum: string; serviceType?: unknown }, kind: Kind = 'shooting') {
  if (typeof order === 'string') numbers[kind].set(order.trim())
  else handOver(order.orderNum, isServiceOrder(order) ? 'service' : kind)
}

/** Makes the number that was handed over a list's search text. True for a new one: it starts at the first page. */
export function takeHandOver(list: { query: { queryParams: string }; page: number }, kind: Kind = 'shooting') {
  const number = numbers[kind].get() ?? ''
  if (number === list.query.queryParams) return false
  list.query.queryParams = number
  list.page = 1
  return true
}
