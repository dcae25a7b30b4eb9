import { storeApi } from '@/common/apis'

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
  storeApi.get<GroupStore[]>(`/sorvane/store/getDravelStoreList/${storeGroupId}`)
