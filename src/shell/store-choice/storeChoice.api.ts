import { callApi, requestStoreApi } from '@/core/request'
import type { UserInfo } from '@/core/session'

/** A store group or a store. */
export interface Enterable {
  id: number
  name: string
  managerName: string
  logoUrl: string
  createTime: string
}

export const getGroupStoreList = () =>
  callApi<{ groupList: Enterable[]; storeList: Enterable[] }>(requestStoreApi, {
    url: 'user/getGroupStoreList',
    method: 'get',
  })

export const switchBusiness = (userId: number, storeId: number, account: string) =>
  callApi<UserInfo>(requestStoreApi, {
    url: 'sorvane/StoreClerk/switchBusiness',
    method: 'get',
    getData: { userId, storeId, account },
  })
