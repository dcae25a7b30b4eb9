import { crmApi } from '@/common/apis'
import type { Reminder } from './reminder'

export const readStates = { unread: 0, read: 1 } as const

export interface ReminderQuery {
  /** Empty for every kind. */
  remindType: string
  status: number
}

interface ReminderPage {
  content: Reminder[]
  totalElements: number
  totalPages: number
}

export const loadReminders = (data: ReminderQuery & { pageNumber?: number; pageSize?: number }, quiet = false) =>
  crmApi.post<ReminderPage>('/customer/remind/list', data, { quiet })

export const countUnread = () => crmApi.get<{ unReadNum: number }>('/customer/remind/count', undefined, { quiet: true })

const act = (path: string) => crmApi.get(`/customer/remind/${path}`)
export const markRead = (id: number) => act(`read/${id}`)
export const markAllRead = (remindType: string) => act(`readAll?remindType=${remindType}`)
export const deleteReminder = (id: number) => act(`deleteById/${id}`)
export const deleteAllReminders = (remindType: string) => act(`deleteAll?remindType=${remindType}`)
