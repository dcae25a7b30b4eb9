import { storeApi } from '@/common/apis'
import type { UserInfo } from '@/common/session'

/** Opens a session of the signed-in user in another of their stores. */
export const openStoreSession = ({ clerkId, account }: UserInfo, storeId: number, token?: string) =>
  storeApi.get<UserInfo>(
    'sorvane/StoreClerk/switchBusiness',
    { userId: clerkId, storeId, account: encodeURIComponent(account) },
    { fields: { code: 'number' }, token },
  )
