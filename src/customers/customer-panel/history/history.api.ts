import { crmApi } from '@/common/apis'

const read = <T>(path: string, ...parts: (number | string)[]) =>
  crmApi.anyCode.get<T | null>([path, ...parts.map(encodeURIComponent)].join('/'), undefined, {
    quiet: true,
    mayBeNone: true,
  })

export interface Remark {
  createTime: string
  createUserName: string
  remarkContent: string
  remarkImgList?: string[] | null
}
export const loadRemarks = (customerId: number) => read<Remark[]>('/customer/remark/list', customerId)
export const saveRemark = (customerId: number, remarkContent: string) =>
  crmApi.post('/customer/remark/save', { customerId, remarkContent })

export interface LogEntry {
  operationTime: string
  operationUserName: string
  operationContent: string
}
export const loadLog = (customerId: number | string) => read<LogEntry[]>('/customer/operation/list', customerId)

export const behaviours = { read: 1, kept: 2 }
export interface Browsing {
  browsTime: string
  behaviorDescription: string
  behaviorType: number
  contentName: string
  /** Seconds. */
  browDuration: number
  /** Per cent. */
  interestingness: number
}
/** All of it, or that of the days from the first to the second. */
export const loadBrowsing = (customerId: number, days: string[]) =>
  read<{ date: string; recordList: Browsing[] | null }[]>('/customer/dynamic/list', customerId, ...days)

export type CardAmount = 'totalAmount' | 'consumpAmount' | 'balance' | 'giveAmount' | 'arrears'
interface CardUse {
  memberCardInfo: (Record<CardAmount | 'totalIntegral', number> & { createTime: string }) | null
  memberConsumeList: { paymentTime: string; content: string }[] | null
}
/** Asked about members alone: they have a card, also where it can't be read. */
export const loadCardUse = (customerId: number) =>
  crmApi.anyCode.get<CardUse | null>(`/customer/member/Info/${customerId}`, undefined, { quiet: true })
