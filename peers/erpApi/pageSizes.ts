import { ok, route } from '../kernel/endpoint'

/** The number of rows that a staff member chose for a list screen in a store. */
export interface PageSize {
  id: number
  storeId: string
  clerkId: string
  routePath: string
  tableCount: number
}

export const pageSizeEndpoints = [
  route('get', 'clerk/page/num/config/info', ({ collection, query }) => {
    const { storeId = '', clerkId = '', routePath = '' } = query
    return ok(collection('pageSizes').where({ storeId, clerkId, routePath })[0]?.tableCount ?? -1)
  }),
  route<{ storeId: number; clerkId: number; routePath: string; tableCount: number }>(
    'post',
    'clerk/page/num/config/config/change',
    ({ collection, body }) => {
      // the body carries the screen's address encoded, the query of the other call arrives decoded
      const key = {
        storeId: String(body.storeId),
        clerkId: String(body.clerkId),
        routePath: decodeURIComponent(body.routePath),
      }
      const stored = collection('pageSizes').where(key)[0]
      collection('pageSizes').save({ ...key, id: stored?.id, tableCount: body.tableCount })
      return ok()
    },
  ),
]
