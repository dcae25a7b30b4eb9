import { signedInUser } from '../session'
import type { CallResult } from './callApi'
import { erpApi } from './services'

/** The address under which a screen's page size is kept: the page's path, "#" and the route. */
export const screenAddress = () => location.pathname + location.hash.split('?')[0]

/** The number of rows that the user chose for a screen; -1 when none. */
export async function loadPageSize(routePath: string): Promise<CallResult<number>> {
  const { storeId, clerkId } = signedInUser()
  const query = { storeId, clerkId, routePath: encodeURIComponent(routePath) }
  return erpApi.get<number>('clerk/page/num/config/info', query)
}

export async function savePageSize(routePath: string, tableCount: number): Promise<CallResult<unknown>> {
  const { storeId, clerkId } = signedInUser()
  const config = { storeId, clerkId, routePath: encodeURIComponent(routePath), tableCount }
  return erpApi.post('clerk/page/num/config/config/change', config)
}
