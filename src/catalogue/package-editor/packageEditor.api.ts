import type { DictionaryEntry } from '@/core/fields'
import { callApi, mapData, requestErpApi, requestStoreApi } from '@/core/request'
import type { PackageForm, StoredPackage } from '../package'
import type { PackagePage, PackageSource } from '../package-fields/relatedPackages'

const post = (url: string, data: object = {}) => ({ url: `product/sery/${url}`, method: 'post', data }) as const

export const loadPackage = (seryId: number) => callApi<StoredPackage>(requestErpApi, post('getSeryById', { seryId }))
export const addPackage = (form: PackageForm) => callApi(requestErpApi, post('addSery', form))
export const editPackage = (form: PackageForm) => callApi(requestErpApi, post('editSery', form))

/** The form of a new package as it was left unsaved; fields that were empty are missing. */
export const loadDraft = () => callApi<Partial<PackageForm> | null>(requestErpApi, post('getBeforeSave'))
export const saveDraft = (form: PackageForm) => callApi(requestErpApi, post('beforeSave', form))

export const orderServicePackages: PackageSource = {
  id: 'id',
  load: async (page) =>
    mapData(await callApi<{ pages: PackagePage }>(requestErpApi, post('list', page)), ({ pages }) => pages),
}

export interface PackageType {
  id: number
  seryType: string
  /** Its place among the others; the list comes in this order. */
  rank: number
  isDel: number
}

export const loadPackageTypes = () =>
  callApi<PackageType[]>(requestErpApi, { url: 'product/sery/getSeryTypeList', method: 'get' })
export const savePackageType = ({ id, seryType }: Partial<PackageType>) =>
  callApi(requestErpApi, id ? post('updateSeryType', { id, seryType }) : post('addSeryType', { seryType }))
export const savePackageTypeOrder = (types: PackageType[]) => callApi(requestErpApi, post('saveSeryTypeSort', types))
export const deletePackageType = (id: number) => callApi(requestErpApi, post('deleteSeryType', { id }))

const studios = { dictType: '23', code: 'SHOOTING_STUDIO' }
export const loadStudios = () =>
  callApi<DictionaryEntry[]>(requestErpApi, { url: 'product/dict/getData', method: 'post', getData: studios })
export const addStudio = (value: string) =>
  callApi(requestErpApi, { url: 'product/dict/add', method: 'post', data: { ...studios, value } })
export const deleteStudio = (id: DictionaryEntry['id']) =>
  callApi(requestErpApi, { url: `product/dict/del/${id}`, method: 'DELETE' })

export interface UserStore {
  storeId: number
  storeName: string
}
export const loadUserStores = (userId: number) =>
  callApi<UserStore[]>(requestStoreApi, {
    url: 'sorvane/StoreClerk/findUserAllStore',
    method: 'get',
    getData: { userId },
  })
