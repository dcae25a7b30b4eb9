import { ok, route } from '../kernel/endpoint'

export const pageSizeEndpoints = [
  route('get', 'clerk/page/num/config/info', 'everybody', ({ collection, query }) => {
    const { storeId = '', clerkId = '', routePath = '' } = query
    return ok(collection('pageSizes').where({ storeId, clerkId, routePath })[0]?.tableCount ?? -1)
  }),
  route<{ storeId: number; clerkId: number; routePath: string; tableCount: number }>(
    'post',
    'clerk/page/num/config/config/change',
    'everybody',
    ({ collection, body }) => {
      // the body carries the screen's address encoded, the query of the other call arrives decoded
      const key = {
        storeId: String(body.storeId),
        clerkId: String(body.clerkId),
        routePath: decodeURIComponent(body.routePath),
      }
      collection('pageSizes').upsert(key, { tableCount: body.tableCount })
      return ok()
    },
  ),
]
