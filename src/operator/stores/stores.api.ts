import { erpApi, openPlatform } from '@/common/apis'
import { blankStoreFields, sentStore, storeFormOf, storeTypes, type SentStore } from '@/common/stores'
import { codeTable, reloadOptions, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import { allStores } from './allStores'

export const storeAttributes = codeTable({
  franchise: { code: 0, text: '加盟店' },
  ownedByGroup: { code: 1, text: '直营店' },
  platform: { code: 2, text: '平台' },
})

/** Which date of a store a period means. */
export const dateKinds = codeTable({
  founded: { code: 1, text: '创建时间' },
  lastSignIn: { code: 2, text: '最近登录' },
})

export interface StoreQuery {
  storeName: string
  timeType: CodeOf<typeof dateKinds>
  beginTime: string
  endTime: string
}

export interface FranchiseStore {
  id: number
  store_name: string
  storeGroupId?: number
  storeSerialNumber?: string
  storeType?: CodeOf<typeof storeTypes>
  /** One of `businessKinds`. */
  typeId?: number
  provinceName?: string
  cityName?: string
  countryName?: string
  address?: string
  manageName?: string
  telephone?: string
  bossName?: string
  bossPhone?: string
  /** Of the operator's people who look after it. */
  serviceName?: string
  saleUserName?: string
  marketUserName?: string
  registTime?: string
  lastLoginTime?: string
}

/** A municipality is its own province. */
export const addressOf = ({
  provinceName,
  cityName,
  countryName,
  address,
}: Partial<Pick<FranchiseStore, 'provinceName' | 'cityName' | 'countryName' | 'address'>>) =>
  [...new Set([provinceName, cityName, countryName, address])].join('')

export const blankStore = () => ({
  ...blankStoreFields(),
  id: undefined as number | undefined,
  // how long a new store keeps its photos is for the store to say
  orderDelTime: '',
  longitude: '',
  latitude: '',
  manageName: '',
  storeType: storeTypes.codes.child as CodeOf<typeof storeTypes>,
  storeAttribute: storeAttributes.codes.franchise as CodeOf<typeof storeAttributes>,
  isActivedOrderSystem: 0,
  bossName: '',
  bossPhone: '',
  storeSerialNumber: '',
  businessLicense: '',
})
export type StoreForm = ReturnType<typeof blankStore>

export const loadStores = <Query extends object>(query: Query & PageRequest) =>
  openPlatform.post<Page<FranchiseStore>>('sorvane/store/listPage', query)
export const exportStores = (query: object) => erpApi.post<string>('imgServerMonitor/exportStoreList', query)

export const loadStore = async (storeId: number) =>
  mapData(
    await openPlatform.post<SentStore<StoreForm>>('sorvane/store/getCurrentStore', { storeId, type: '2' }),
    (store) => storeFormOf(blankStore(), store),
  )

/** A store that keeps its name needs no check: the service would find the store itself. */
export async function saveStore<Form extends { id?: number; storeName: string; telephone?: string }>(
  form: Form,
  keepsName = false,
) {
  const { storeName } = form
  const checked = !keepsName && (await openPlatform.post('sorvane/store/checkStoreName', { storeName }))
  if (checked && !checked.ok) return checked
  const saved = await openPlatform.post(form.id ? 'sorvane/store/update' : 'sorvane/store/addStore', sentStore(form))
  if (saved.ok) void reloadOptions(allStores)
  return saved
}

export async function deleteStore({ id }: FranchiseStore) {
  const deleted = await openPlatform.del(`sorvane/store/delete/${id}`)
  if (deleted.ok) void reloadOptions(allStores)
  return deleted
}
