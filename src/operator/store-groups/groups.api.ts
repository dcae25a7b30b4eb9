import { storeApi } from '@/common/apis'
import type { ChosenRegion } from '@/common/regions'
import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import type { FranchiseStore } from '../stores/stores.api'

export const businessTypes = codeTable([
  { code: 0, text: '摄影类型' },
  { code: 1, text: '礼服类型' },
  { code: 2, text: '婚纱类型' },
  { code: 3, text: '酒店类型' },
])

export const blankRegion = () => ({
  provincesValue: [] as (string | number)[],
  ...({ province: '', provinceName: '', city: '', cityName: '', country: '', countryName: '' } satisfies ChosenRegion),
})

export const blankQuery = () => ({ storeName: '', ...blankRegion() })
type GroupQuery = ReturnType<typeof blankQuery>

export interface StoreGroup extends ChosenRegion {
  id: number
  name: string
  storeChargePerson: string
  storeChargePhone: string
  storeAddress: string
  storeNum: number
  storeStatus: string
  createdTime: string
  accountName: string
  /** Without the region. */
  address: string
  status: number
}

export const blankGroup = () => ({
  id: undefined as number | undefined,
  groupName: '',
  groupUserName: '',
  accountName: '',
  accountPassword: '',
  ...blankRegion(),
  storeAddress: '',
  status: 1,
})
export type GroupForm = ReturnType<typeof blankGroup>

export interface GroupStore extends Partial<Pick<FranchiseStore, 'provinceName' | 'cityName' | 'countryName'>> {
  id: number
  storeName: string
  address: string
  businessType?: CodeOf<typeof businessTypes>
  typeId?: number
  bossName: string
  bossPhone: string
  registTime: string
}

const path = 'sorvane/storeGroup'
export const loadGroups = (query: GroupQuery & PageRequest) => storeApi.post<Page<StoreGroup>>(`${path}/list`, query)
export const saveGroup = (form: GroupForm) => storeApi.post(`${path}/save`, form)
export const deleteGroup = ({ id }: StoreGroup) => storeApi.del(`${path}/delete/${id}`)
export const relateStore = (storeGroupId: number, storeId: number, typeId: number | '') =>
  storeApi.post(`${path}/relate`, { storeGroupId, storeId, typeId })
export const loadStoresOf = (groupId: number) =>
  storeApi.get<GroupStore[]>(`/sorvane/store/getDravelStoreList/${groupId}`)
