import { storeApi } from '@/common/apis'

/** A store group or a store. */
export interface Enterable {
  id: number
  name: string
  managerName: string
  logoUrl: string
  createTime: string
}

export const loadEnterables = () =>
  storeApi.get<{ groupList: Enterable[]; storeList: Enterable[] }>('user/getGroupStoreList')
