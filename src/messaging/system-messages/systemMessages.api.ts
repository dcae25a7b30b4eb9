import { doneUnderAnyCode, storeApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'

export interface MessageForm {
  title: string
  /** Formatted text. */
  content: string
}
export interface SystemMessage extends MessageForm {
  create_time: string
}

/** The only kind that this client knows. */
const type = 1

export const loadMessages = (query: { title: string } & PageRequest) =>
  storeApi.anyCode.post<Page<SystemMessage>>('/sorvane/business/sysMessage/list', { ...query, type })
export const sendMessage = (form: MessageForm) =>
  storeApi.post('/sorvane/business/sysMessage/create', { type, ...form }, doneUnderAnyCode)
