import type { CallResult } from '@/core/request'

/** Where a reading list looks: below a tab, or in all of them. */
export interface ReadingTab<Place> {
  name: string
  place: Place
}

/** What is looked for. Only some lists have a field for the month. */
export interface ReadingQuery {
  keyword: string
  /** 2026-03 */
  month: string
}

/** What a reading list shows. */
export interface ReadingSource<Item, Place> {
  /** Without a `start` there is nothing to read. */
  tabs: () => Promise<CallResult<{ start?: Place; tabs: ReadingTab<Place>[] }>>
  items: (place: Place, query: ReadingQuery) => Promise<CallResult<Item[] | null>>
}
