import { callApi, get, requestStoreApi } from '@/core/request'

export interface GroupStore {
  id: number
  storeName: string
  bossName: string
  customerServerMobile: string
  address: string
  createTime: string
}

export const loadGroupStores = (storeGroupId: number) =>
  callApi<GroupStore[]>(requestStoreApi, get(`/sorvane/store/getDravelStoreList/${storeGroupId}`))
