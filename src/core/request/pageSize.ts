import { signedInUser } from '../session'
import { requestErpApi } from './services'
import type { ApiReply } from './types'

/** The address under which a screen's page size is kept: the page's path, "#" and the route. */
export const screenAddress = () => location.pathname + location.hash.split('?')[0]

/** The stored number of rows of a screen; -1 when the user never chose one. */
export async function getPageSizeConfig(routePath: string): Promise<ApiReply<number>> {
  const { storeId, clerkId } = signedInUser()
  return requestErpApi<number>({
    url: 'clerk/page/num/config/info',
    method: 'get',
    getData: { storeId, clerkId, routePath: encodeURIComponent(routePath) },
  })
}

export async function changePageSizeConfig(routePath: string, tableCount: number): Promise<ApiReply> {
  const { storeId, clerkId } = signedInUser()
  return requestErpApi({
    url: 'clerk/page/num/config/config/change',
    method: 'post',
    data: { storeId, clerkId, routePath: encodeURIComponent(routePath), tableCount },
  })
}
