import { pickupStep } from '../../../facts/codes'
import { stageStates } from '../../../facts/orders'
import type { Call } from '../../kernel/endpoint'
import type { Caller } from '../organisation/access'
import { maskPhones } from '../organisation/phones'
import { findOrders } from './findOrders'
import type { OrderRow } from './orderRow'
import { withTodo, type TodoQuery } from './todos'

export type OrderListQuery = TodoQuery

/** Rows of orders as the user may see them in a list or an export. */
export const listed = <Row extends OrderRow>(call: Caller, rows: readonly Row[]) =>
  maskPhones(call, rows, 'customerMobile', 'motherMobile', 'spouseMobile', 'promoterMobile')

/** For the pickup the work at hand stands first, then what is still being made, then what has gone. */
export function pickupRank({ designerStatus, sendedStatus, takedStatus }: OrderRow) {
  if (Number(takedStatus) === stageStates.done) return 2
  return Number(sendedStatus) !== stageStates.waiting || Number(designerStatus) === stageStates.done ? 0 : 1
}

export function findShootingOrders(call: Call<unknown>, query: OrderListQuery) {
  const rows = withTodo(call, findOrders(call, query, { kind: 'shooting' }), query)
  const isForPickup = Number(query.step) === pickupStep && !query.sort?.length
  return isForPickup ? rows.toSorted((one, other) => pickupRank(one) - pickupRank(other)) : rows
}
