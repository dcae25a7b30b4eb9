import type { CallResult } from '@/core/request'

/** Where a reading list looks: below a tab, or in all of them. */
export interface ReadingTab<Place> {
  name: string
  place: Place
}

/** What a reading list shows. */
export interface ReadingSource<Item, Place> {
  /** Without a `start` there is nothing to read. */
  tabs: () => Promise<CallResult<{ start?: Place; tabs: ReadingTab<Place>[] }>>
  items: (place: Place, keyword: string) => Promise<CallResult<Item[] | null>>
}
