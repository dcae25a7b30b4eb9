import { onScopeDispose } from 'vue'
import { whileShown } from '@/core/blocks'
import { orderToFind, serviceOrderToFind } from './handedOrder'
import { isServiceOrder } from './orderRow'

type Kind = 'shooting' | 'service'
const numbers = { shooting: orderToFind, service: serviceOrderToFind }

/** Leaves an order's number, or what was searched for, to the list that is shown next. */
export function handOver(order: string | { orderNum: string; serviceType?: unknown }, kind: Kind = 'shooting') {
  if (typeof order === 'string') numbers[kind].set(order.trim())
  else handOver(order.orderNum, isServiceOrder(order) ? 'service' : kind)
}

/**
 * For a screen's lists: makes the number that another screen has handed over a list's search text. True for a new one: it
 * starts at the first page. Whoever opens an order of the list and comes back finds the search that they have left.
 */
export function useHandOver() {
  let isFromElsewhere = true
  for (const number of Object.values(numbers)) onScopeDispose(number.onOwnChange(() => (isFromElsewhere = true)))
  whileShown(() => () => (isFromElsewhere = false))

  return function takeHandOver(list: { query: { queryParams: string }; page: number }, kind: Kind = 'shooting') {
    const number = numbers[kind].get() ?? ''
    if (!isFromElsewhere || number === list.query.queryParams) return false
    list.query.queryParams = number
    list.page = 1
    return true
  }
}
