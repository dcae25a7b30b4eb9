import type { BestCase } from '@/common/cases'
import { imageServerAddress } from '@/common/image-server/imageServer'
import type { Page } from '@/core/blocks'
import { callApi, get, mapData, post, crmApi, erpApi, storeApi, type CallResult } from '@/core/request'
import type { UserInfo } from '@/core/session'
import type { Version } from '../version-notes/versionNotes.api'

/** Without a message: the blocks of the page say themselves what is missing. */
const quiet = { quiet: true }
const anyCode = { quiet: true, anyCode: true }

const contentOf = <T>(result: CallResult<Page<T> | null>) => mapData(result, (page) => page?.content ?? [])

export const loadOwnRecord = () => callApi<UserInfo>(storeApi, get('user/refreshUserInfo'), quiet)

/** Counts of the day, and what is still to be done in it. */
interface TodayData {
  newNum?: number
  reservedNum?: number
  arrivalNum?: number
  orderNum?: number
  photoNum?: number
  selectNum?: number
}
export const loadToday = () => callApi<TodayData | null>(storeApi, get('/sorvane/backlog/crm/todayData'), anyCode)

/** Customers by the code of their first status. */
type StatusCounts = Partial<Record<string, number>>
export const countStatuses = () =>
  callApi<StatusCounts | null>(crmApi, post('/customer/tab/count', { dateType: '1', monthType: '1' }), anyCode)

export const loadBestCases = async (caseCategory: number) =>
  contentOf(
    await callApi<Page<BestCase> | null>(
      storeApi,
      post('sorvane/bestCase/getListB', { caseCategory: caseCategory ? String(caseCategory) : '' }),
      quiet,
    ),
  )

export interface LibraryCase {
  id: number
  title: string
  thumbnailUrl: string
  zipUrl: string
  totalBrowserNum: number
  totalDownNum: number
}
export const loadLibrary = async (filter: { isHot: 1 | ''; labelId: number | '' }) =>
  contentOf(
    await callApi<Page<LibraryCase> | null>(
      storeApi,
      post('/sorvane/caseLibrary/getListB', { ...filter, pageNumber: '1', pageSize: '4' }),
      quiet,
    ),
  )

export interface HelpEntry {
  id: number
  title: string
}
export const loadHelpEntries = async () =>
  contentOf(
    await callApi<Page<HelpEntry> | null>(
      storeApi,
      post('/sorvane/helpCenter/getListByCategoryIdB', { pageNumber: '1', pageSize: '10' }),
      quiet,
    ),
  )

export const loadLatestVersions = async () =>
  contentOf(
    await callApi<Page<Version> | null>(
      storeApi,
      post('/sorvane/setting/version/list', { pageNumber: '1', pageSize: '4', versionTitle: '' }),
      anyCode,
    ),
  )

/** Address of the picture that leads customers to the store. */
export const loadStoreQrCode = ({ storeId, clerkId, loginType }: UserInfo) =>
  callApi<string | null>(
    erpApi,
    post('/mpOrder/getQrCode', { storeId: storeId || '0', clerkId: clerkId || '0', loginType }),
    quiet,
  )

interface News {
  /** False: this user hasn't been told yet. */
  isShow: boolean
  versionData: { versionNum: string; versionDescribe: string } | null
}
export const loadNews = () => callApi<News | null>(storeApi, get('sorvane/StoreClerk/findOneTime'), quiet)

interface DiskSpace {
  /** As the image server writes it. */
  freeSpace: string | number
}
/** Without data when the store has no image server. */
export async function loadDiskSpace(): Promise<CallResult<DiskSpace | null>> {
  const address = await imageServerAddress('/img/getDiskSpace')
  return address ? callApi(erpApi, get(address), quiet) : { ok: true, data: null, msg: '' }
}
