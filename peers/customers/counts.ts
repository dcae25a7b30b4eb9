import { ok, route } from '../kernel/endpoint'

export const countEndpoints = [
  /** How many customers stand in each first status. */
  route('post', 'customer/tab/count', ({ collection, store }) => {
    const counts: Record<string, number> = {}
    for (const { firstStatusCode } of collection('customers').where({ storeId: store.id, seasTime: '' })) {
      counts[firstStatusCode] = (counts[firstStatusCode] ?? 0) + 1
    }
    return ok(counts)
  }),
]
