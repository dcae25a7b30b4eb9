import { erpApi } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import type { Channel } from '../push-rules/channels'

export const responses = codeTable([
  { code: '0', text: '未响应', color: 'info' },
  { code: '1', text: '已响应', color: 'success' },
])

export interface PushRecord {
  id: number
  storeName: string
  orderNum: string
  customerName: string
  customerMobile: string
  serviceTypeName: string
  stepName: string
  pushTime: string
  /** Of the official account's messages. */
  responseStatus?: number
}

export interface RecordQuery {
  keywords: string
  stepId: number | ''
  responseStatus: '' | '0' | '1'
}

export const loadPushRecords = (channel: Channel, query: RecordQuery & PageRequest) =>
  erpApi.post<Page<PushRecord>>(channel.recordsPath, query)
