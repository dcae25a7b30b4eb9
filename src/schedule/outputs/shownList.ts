import type { BookingKind } from '@/common/slots'
import type { GridColumn } from '@/core/grid'
import type { BoardRow } from '../boards/guest'

/** A day list as the user sees it. */
export interface ShownList {
  kind: BookingKind
  rows: readonly BoardRow[]
  /** What the board's own filters leave of loaded rows. */
  narrowed: (rows: BoardRow[]) => readonly BoardRow[]
  columns: readonly GridColumn<BoardRow>[]
  /** What the rows answer. */
  query: object
  /** First and last day; empty while a text is searched for over all days. */
  days: [first: string, last: string]
}

/** The guests who were loaded for paper, as the board would show them: also those who were booked since it loaded its own. */
export const forPaper = (loaded: readonly Omit<BoardRow, 'key'>[] | null, { narrowed }: ShownList) =>
  narrowed((loaded ?? []).map((row) => ({ ...row, key: '' }))).map((row) => ({ ...row, isNotFirst: false }))

export const nobodyToPrint = '没有可打印的客人'
