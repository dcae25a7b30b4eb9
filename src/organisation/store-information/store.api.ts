import { openPlatform, storeApi } from '@/common/apis'
import { sentStore } from '@/common/stores'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import type { ShortStore, ShortStoreForm, Store, StoreForm } from './store'

/** A computer from which somebody has signed in to a store. */
export interface Device {
  id: number
  /** Hardware address; empty for a browser. */
  device?: string
  sorvaneStudioVersion?: string
  clerkName?: string
  loginTime?: string
  remoteAccount: string
  remotePassword: string
}

export interface Activity {
  id: number
  activityName?: string
  /** "1": shown to customers. */
  isShow1: string
  createTime?: string
}

/** The store and those that belong with it. */
export const loadStores = (storeId: number | string) =>
  storeApi.post<Store[]>('sorvane/store/getCurrentStore', { type: '1', storeId }, { fields: { isOnlineBook: 'text' } })
/** Its main facts. */
export const loadStore = (storeId: number) =>
  openPlatform.post<ShortStore>('sorvane/store/getCurrentStore', { storeId, type: '2' })
export const saveStore = (store: StoreForm | ShortStoreForm, service = storeApi) =>
  service.post(store.id ? 'sorvane/store/update' : 'sorvane/store/addStore', sentStore(store))
export const saveOnlineBooking = (storeId: number, isOnlineBook: string) =>
  storeApi.get(`sorvane/store/updateOnline/${storeId}/${isOnlineBook}`)

export const loadActivities = () => storeApi.get<Activity[]>('/sorvane/store/getStoreMarketActivity')
export const showActivity = (id: number, isShow1: string) =>
  openPlatform.get(`renren-fast/generator/activityinfo/updateIsShow1/${id}/${isShow1}`)

export async function loadDevices(query: PageRequest & { storeId: number; sorvaneStudioVersion: string }) {
  const reply = await storeApi.post<{ data: Device[]; count: number }>('/sorvane/storedevice/list', query)
  return mapData(reply, ({ data, count }): Page<Device> => ({ content: data, totalElements: count }))
}
export const saveRemoteAccess = ({ id, remoteAccount, remotePassword }: Device) =>
  storeApi.post('/sorvane/storedevice/update', { id, remoteAccount, remotePassword })
