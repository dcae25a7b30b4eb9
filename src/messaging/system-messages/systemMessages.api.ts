import type { Page, PageRequest } from '@/core/blocks'
import { callApi, post, storeApi } from '@/core/request'

export interface MessageForm {
  title: string
  /** Formatted text. */
  content: string
}
export interface SystemMessage extends MessageForm {
  id: number
  create_time: string
}

/** The only kind that this client knows. */
const type = 1

export const loadMessages = (query: { title: string } & PageRequest) =>
  callApi<Page<SystemMessage>>(storeApi, post('/sorvane/business/sysMessage/list', { ...query, type }))
export const sendMessage = (form: MessageForm) =>
  callApi(storeApi, post('/sorvane/business/sysMessage/create', { type, ...form }))
