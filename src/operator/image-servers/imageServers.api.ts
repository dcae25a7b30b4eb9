import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'

/** How a store's image server is installed. */
export interface ServerForm {
  storeId: number | null
  /** Host and port. */
  imgServer: string
  imgServerVersion: string
  threadCount: number | ''
  /** How many imports it runs at the same time. */
  importCount: number | ''
  imgUpdatePort: number | ''
  jarPath: string
  uploadPath: string
  pathSize: number | ''
  pathIndex: number | ''
  createUser: string
  updateUser?: string
  remoteAccount: string
  remoteCode: string
  remark: string
  /** 1 or 0, like the four below. */
  fireWallStatus: number
  sleepStatus: number
  autoExecute: number
  ipFixed: number
  upgradeStatus: number
}

export interface ImageServerRow extends ServerForm {
  id: number
  /** In GB, as the server itself tells them. */
  totalSpace: number
  freeSpace: number
}

export interface ServerQuery {
  searchText: string
  /** 1 or 0: whether it runs the newest program. */
  isLatest: number | ''
  /** Of the free space, in GB. */
  minSpace: string
  maxSpace: string
  sortType: string
  /** 1 from the largest, 0 from the smallest. */
  sort: number | ''
}

/** Servers of any program are asked for by null. */
const bodyOf = (query: ServerQuery) => ({ ...query, isLatest: query.isLatest === '' ? null : query.isLatest })

export const loadServers = (query: ServerQuery & PageRequest) =>
  erpApi.post<Page<ImageServerRow>>('imgServerMonitor/getServerStores', bodyOf(query))
export const saveServer = (form: ServerForm) => erpApi.post('imgServerMonitor/saveServerStores', form)
/** The address of a spreadsheet. */
export const exportServers = (query: ServerQuery & PageRequest & { totalPage: number }) =>
  erpApi.post<string>('imgServerMonitor/exportServerStores', bodyOf(query))
