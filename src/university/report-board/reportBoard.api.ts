import { openPlatform } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'

export interface StoreUse {
  storeId: number
  storeName: string
  /** The store's contact. */
  userName: string
  telephone: string
  courseNum: number
  /** Minutes. */
  totalPeriod: number
  activeNum: number
  empNum: number
}
export interface CourseUse {
  courseName: string
  watchNum: number
  userNum: number
  /** Minutes. */
  totalPeriod: number
  /** Percent. */
  progress: number
}
export interface StoreUseQuery {
  startDate: string
  endDate: string
  userName: string
  storeName: string
  telephone: string
}

/** First the stores that don't belong to the brand, then those that do. */
export const loadStoreKinds = () => openPlatform.anyCode.get<{ totalNum: number }[]>('university/report/vipType')
export const loadSilentStores = () => openPlatform.anyCode.get<unknown[]>('university/report/store/notNormal')
export const loadStoreUse = (query: StoreUseQuery & PageRequest<'list'>) =>
  openPlatform.anyCode.post<Page<StoreUse, 'list'>>('university/report/store/list', query)
export const loadCourseUse = (query: { storeId: number; startDate: string; endDate: string } & PageRequest<'list'>) =>
  openPlatform.anyCode.post<Page<CourseUse, 'list'>>('university/report/store/detail', query)
