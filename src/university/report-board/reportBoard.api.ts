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

/** Figures come under any code. */
const anyCode = { anyCode: true }

/** First the stores that don't belong to the brand, then those that do. */
export const loadStoreKinds = () =>
  openPlatform.get<{ totalNum: number }[]>('university/report/vipType', undefined, anyCode)
export const loadSilentStores = () =>
  openPlatform.get<unknown[]>('university/report/store/notNormal', undefined, anyCode)
export const loadStoreUse = (query: StoreUseQuery & PageRequest<'list'>) =>
  openPlatform.post<Page<StoreUse, 'list'>>('university/report/store/list', query, anyCode)
export const loadCourseUse = (query: { storeId: number; startDate: string; endDate: string } & PageRequest<'list'>) =>
  openPlatform.post<Page<CourseUse, 'list'>>('university/report/store/detail', query, anyCode)
