import { callApi, get, requestStoreApi } from '@/core/request'

export interface GroupStore {
  id: number
  storeName: string
  /** One of `businessKinds`. */
  storeType: number
  registTime: string
  address: string
  bossName: string
  bossPhone: string
}

export const loadGroupStores = (storeGroupId: number) =>
  callApi<GroupStore[]>(requestStoreApi, get(`/sorvane/store/getDravelStoreList/${storeGroupId}`))
