import { stageStates } from '../../../facts/orders'
import { dayAfter, dayOf, today, weekdayOf } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { isOpen, meantSpot } from '../schedule/meantSpot'
import { spotsAskedBy, type OrderQuery } from './findOrders'
import { rowOfSpot, type OrderRow } from './orderRow'
import { keyOf } from './records'
import { digitalDesign } from './workStates'

/** By `step`: the status of a stage, and when it is due. */
const stages = [
  ['photographerStatus', 'photographerDate'],
  ['beginnerStatus', 'beginnerDate'],
  ['selectStatus', 'selectDate'],
  ['refinerStatus', 'refinerDate'],
  ['designerStatus', 'designerDate'],
  ['takedStatus', 'bookingPickUp'],
] as const

/** By `needDeal`: overdue, today, tomorrow, this week, this month, without a day. */
function todos(): Record<string, (day: string) => boolean> {
  const now = today()
  const [monday, sunday] = [1, 7].map((weekday) => dayOf(dayAfter(weekday - Number(weekdayOf(now)))))
  return {
    0: (day) => day !== '' && day < now,
    1: (day) => day === now,
    2: (day) => day === dayOf(dayAfter(1)),
    3: (day) => day >= monday! && day <= sunday!,
    4: (day) => day.startsWith(now.slice(0, 7)),
    6: (day) => day === '',
  }
}

export interface TodoQuery extends OrderQuery {
  step?: number | string
  needDeal?: number | string | null
}

/** A customer who comes to the shooting on several days is due on each; the row is that of the day asked for. */
function shootingsDue(studio: Studio, row: OrderRow, query: TodoQuery, isDue: (day: string) => boolean): OrderRow[] {
  const spots = studio.collection('arrangements').where(keyOf(row))
  if (!spots.length) return isDue('') ? [row] : []
  const open = (spotsAskedBy(query)?.(spots) ?? spots).filter(isOpen)
  const booked = open.filter((spot) => spot.photographerStartDate)
  const due = (booked.length ? booked : open).filter((spot) => isDue(dayOf(spot.photographerStartDate)))
  return due.length ? [rowOfSpot(studio, row, meantSpot(due))] : []
}

/** The rows whose stage `step` is still to be done and due as `needDeal` says; all of them where it says nothing. */
export function withTodo(studio: Studio, rows: OrderRow[], query: TodoQuery) {
  const { step = 0, needDeal } = query
  const isDue = todos()[needDeal ?? '']
  if (!isDue) return rows
  const meant = Number(step) === digitalDesign ? [stages[1], stages[3], stages[4]] : [stages[Number(step)] ?? stages[0]]
  if (meant[0] === stages[0]) return rows.flatMap((row) => shootingsDue(studio, row, query, isDue))
  return rows.filter((row) =>
    meant.some(([status, due]) => Number(row[status]) !== stageStates.done && isDue(dayOf(row[due]))),
  )
}

export const countTodos = (studio: Studio, rows: OrderRow[], query: TodoQuery) =>
  Object.fromEntries(
    Object.keys(todos()).map((needDeal) => [
      `needDeal${needDeal}`,
      withTodo(studio, rows, { ...query, needDeal }).length,
    ]),
  )
