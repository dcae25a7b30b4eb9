import { callApi, requestStoreApi } from '@/core/request'
import type { UserInfo } from '@/core/session'

/** Opens a session of the signed-in user in another of their stores. */
export const switchBusiness = ({ clerkId, account }: UserInfo, storeId: number) =>
  callApi<UserInfo>(requestStoreApi, {
    url: 'sorvane/StoreClerk/switchBusiness',
    method: 'get',
    getData: { userId: clerkId, storeId, account: encodeURIComponent(account) },
  })
