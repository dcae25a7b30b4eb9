import { ok, route } from '../kernel/endpoint'

export const countEndpoints = [
  /** How many customers stand in each first status. */
  route('post', 'customer/tab/count', ({ collection, store }) =>
    ok(collection('workloads').where({ storeId: store.id })[0]?.customers ?? {}),
  ),
]
