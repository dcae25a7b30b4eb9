import { storeApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'

/** A call to one of the services. */
export interface LogEntry {
  storeName: string
  userName: string
  method: string
  params: string
  ip: string
  /** Milliseconds. */
  time: number
  createTime: string
}

export interface LogQuery {
  /** Names of stores and staff. */
  searchParam: string
  method: string
  ip: string
}

export const loadCalls = (query: LogQuery & PageRequest) =>
  storeApi.post<Page<LogEntry>>('sorvane/sysLog/fingByParams', query, { fields: { time: 'number' } })
