import { callApi, requestStoreApi } from '@/core/request'

export interface GroupStore {
  id: number
  storeName: string
  managerName: string
  phone: string
  address: string
  createTime: string
}

export const loadGroupStores = (storeGroupId: number) =>
  callApi<GroupStore[]>(requestStoreApi, {
    url: `/sorvane/store/getDravelStoreList/${storeGroupId}`,
    method: 'get',
  })
