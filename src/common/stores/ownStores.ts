import { storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { optionSource, useOptions } from '@/core/blocks'

export interface OwnStore {
  storeId: number
  storeName: string
  storeType?: number
  /** Of the user's furthest-reaching role in it. */
  roleLevel?: number
}

/** The stores that a staff member may enter. */
export const loadOwnStores = (userId: number) =>
  storeApi.get<OwnStore[]>('sorvane/StoreClerk/findUserAllStore', { userId })

const source = optionSource(loadOwnStores)
export const useOwnStores = () => useOptions(source, signedInUser().clerkId)
