import { crmApi, erpApi, storeApi } from '@/common/apis'
import type { BestCase } from '@/common/cases'
import { imageServerAddress } from '@/common/image-server/imageServer'
import type { UserInfo } from '@/common/session'
import type { Page } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'
import type { Version } from '../version-notes/versionNotes.api'

/** Without a message: the blocks of the page say themselves what is missing. */
const quiet = { quiet: true }

const contentOf = <T>(result: CallResult<Page<T> | null>) => mapData(result, (page) => page?.content ?? [])

export const loadOwnRecord = () =>
  storeApi.get<UserInfo>('user/refreshUserInfo', undefined, { ...quiet, fields: { code: 'number' } })

/** Counts of the day, and what is still to be done in it. */
interface TodayData {
  newNum?: number
  reservedNum?: number
  arrivalNum?: number
  orderNum?: number
  photoNum?: number
  selectNum?: number
}
export const loadToday = () =>
  storeApi.anyCode.get<TodayData | null>('/sorvane/backlog/crm/todayData', undefined, {
    ...quiet,
    fields: { orderNum: 'number' },
  })

/** Customers by the code of their first status. */
type StatusCounts = Partial<Record<string, number>>
export const countStatuses = () =>
  crmApi.anyCode.post<StatusCounts | null>('/customer/tab/count', { dateType: '1', monthType: '1' }, quiet)

export const loadBestCases = async (caseCategory: number) =>
  contentOf(
    await storeApi.post<Page<BestCase> | null>(
      'sorvane/bestCase/getListB',
      { caseCategory: caseCategory ? String(caseCategory) : '' },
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
    await storeApi.post<Page<LibraryCase> | null>(
      '/sorvane/caseLibrary/getListB',
      { ...filter, pageNumber: '1', pageSize: '4' },
      quiet,
    ),
  )

export interface HelpEntry {
  id: number
  title: string
}
export const loadHelpEntries = async () =>
  contentOf(
    await storeApi.post<Page<HelpEntry> | null>(
      '/sorvane/helpCenter/getListByCategoryIdB',
      { pageNumber: '1', pageSize: '10' },
      quiet,
    ),
  )

export const loadLatestVersions = async () =>
  contentOf(
    await storeApi.anyCode.post<Page<Version> | null>(
      '/sorvane/setting/version/list',
      { pageNumber: '1', pageSize: '4', versionTitle: '' },
      quiet,
    ),
  )

/** Address of the picture that leads customers to the store. */
export const loadStoreQrCode = ({ storeId, clerkId, loginType }: UserInfo) =>
  erpApi.post<string | null>(
    '/mpOrder/getQrCode',
    { storeId: storeId || '0', clerkId: clerkId || '0', loginType },
    quiet,
  )

interface News {
  /** False: this user hasn't been told yet. */
  isShow: boolean
  versionData: { versionNum: string; versionDescribe: string } | null
}
export const loadNews = () => storeApi.get<News | null>('sorvane/StoreClerk/findOneTime', undefined, quiet)

interface DiskSpace {
  /** As the image server writes it. */
  freeSpace: string | number
}
/** Without data when the store has no image server. */
export async function loadDiskSpace(): Promise<CallResult<DiskSpace | null>> {
  const address = await imageServerAddress('/img/getDiskSpace')
  return address ? erpApi.get(address, undefined, quiet) : { ok: true, data: null, msg: '' }
}
