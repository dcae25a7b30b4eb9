import type { BookingKind } from '@/common/booking'
import type { GridColumn } from '@/core/grid'
import type { BoardRow } from '../board/guest'

/** A day list as the user sees it. */
export interface ShownList {
  kind: BookingKind
  rows: readonly BoardRow[]
  columns: readonly GridColumn<BoardRow>[]
  /** What the rows answer. */
  query: object
  /** First and last day; empty while a text is searched for over all days. */
  days: [first: string, last: string]
}

type Booked = Pick<BoardRow, 'orderId' | 'photoId' | 'arrangeSubId' | 'serviceId'>
const nameOf = ({ orderId, photoId, arrangeSubId, serviceId }: Booked) =>
  [orderId, photoId, arrangeSubId, serviceId].join()

/** Of guests that were loaded for paper, those that the board's own filters have left, in the board's order. */
export function amongShown<Row extends Booked>(loaded: readonly Row[] | null, { rows }: ShownList) {
  const byName = new Map(loaded?.map((row) => [nameOf(row), row]))
  return rows.flatMap((row) => byName.get(nameOf(row)) ?? [])
}
