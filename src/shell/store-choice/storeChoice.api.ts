import { callApi, get, storeApi } from '@/core/request'

/** A store group or a store. */
export interface Enterable {
  id: number
  name: string
  managerName: string
  logoUrl: string
  createTime: string
}

export const loadEnterables = () =>
  callApi<{ groupList: Enterable[]; storeList: Enterable[] }>(storeApi, get('user/getGroupStoreList'))
