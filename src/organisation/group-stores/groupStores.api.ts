import { callApi, get, storeApi } from '@/core/request'

export interface GroupStore {
  id: number
  storeName: string | null
  /** One of `businessKinds`. */
  typeId?: number
  registTime: string
  address: string
  bossName: string
  bossPhone: string
}

export const loadGroupStores = (storeGroupId: number) =>
  callApi<GroupStore[]>(storeApi, get(`/sorvane/store/getDravelStoreList/${storeGroupId}`))
