import { codeTable } from '@/core/blocks'
import { callApi, get, requestStoreApi } from '@/core/request'

export const businessTypes = codeTable([
  { code: 0, text: '儿童' },
  { code: 1, text: '婚纱' },
  { code: 2, text: '其他' },
])

export interface GroupStore {
  id: number
  storeName: string
  /** One of `businessTypes`. */
  storeType: number
  registTime: string
  address: string
  bossName: string
  bossPhone: string
}

export const loadGroupStores = (storeGroupId: number) =>
  callApi<GroupStore[]>(requestStoreApi, get(`/sorvane/store/getDravelStoreList/${storeGroupId}`))
