import { storeApi } from '@/core/request'
import type { UserInfo } from '@/core/session'

/** Opens a session of the signed-in user in another of their stores. */
export const openStoreSession = ({ clerkId, account }: UserInfo, storeId: number, token?: string) =>
  storeApi.get<UserInfo>(
    'sorvane/StoreClerk/switchBusiness',
    { userId: clerkId, storeId, account: encodeURIComponent(account) },
    { token },
  )
