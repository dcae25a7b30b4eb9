import { watch } from 'vue'
import { useList } from '@/core/blocks'
import type { ListOptions } from '@/core/blocks/listLoads'
import { mapData } from '@/core/request'
import { loadGuests } from './board.api'
import type { BoardRow } from './guest'

/** Names each row for as long as it stands for the same, so that it stays the selected one through a reload. */
function withKeys(rows: Omit<BoardRow, 'key'>[] | null): BoardRow[] {
  const counts = new Map<string, number>()
  return (rows ?? []).map((row) => {
    const { orderId, photoId, arrangeSubId, serviceId, forbiddenId, photographerStartDate } = row
    const name = [orderId, photoId, arrangeSubId, serviceId, forbiddenId, !orderId && photographerStartDate].join()
    counts.set(name, (counts.get(name) ?? 0) + 1)
    // the boards tell the kind of an order by one name, the lists by the other
    return { serviceType: Number(row.orderType), ...row, key: `${name} ${counts.get(name)}` }
  })
}

interface GuestOptions<Query> extends ListOptions<Query, object> {
  withSlots?: (query: Query) => boolean
  /** What is sent beside the query. */
  more?: (query: Query) => object
}

/** The day list. It starts anew with each kind; and it is emptied where a load fails, or its rows would pass for the day's. */
export function useGuests<Query extends { searchType: string }>({ withSlots, more, ...options }: GuestOptions<Query>) {
  const list = useList<BoardRow, Query>(
    async (query) =>
      mapData(await loadGuests({ ...query, ...more?.(query) }, { withSlots: withSlots?.(query) }), withKeys),
    { about: ({ searchType }) => searchType, ...options },
  )
  watch(
    () => list.failed && !list.loading,
    (hasFailed) => {
      if (hasFailed) list.rows = []
    },
  )
  return list
}
