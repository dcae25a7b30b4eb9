import { ok, route, type Call } from '../kernel/endpoint'

/** Everybody has sizes of their own, whoever the request names. */
const keyOf = ({ store, clerk }: Call<unknown>, routePath: string) => ({
  storeId: String(store.id),
  clerkId: String(clerk.id),
  routePath,
})

export const pageSizeEndpoints = [
  route('get', 'clerk/page/num/config/info', 'everybody', (call) =>
    ok(call.collection('pageSizes').where(keyOf(call, call.query.routePath ?? ''))[0]?.tableCount ?? -1),
  ),
  route<{ routePath: string; tableCount: number }>(
    'post',
    'clerk/page/num/config/config/change',
    'everybody',
    (call) => {
      const { routePath, tableCount } = call.body
      // the body carries the screen's address encoded, the query of the other call arrives decoded
      call.collection('pageSizes').upsert(keyOf(call, decodeURIComponent(routePath)), { tableCount })
      return ok()
    },
  ),
]
