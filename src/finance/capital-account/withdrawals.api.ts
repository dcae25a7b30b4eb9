import { storeApi } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import * as codes from '@facts/money'

export const cashStates = codeTable(codes.cashStates, {
  waiting: { text: '待审核', color: 'info' },
  underWay: { text: '提现处理中', color: 'warning' },
  refused: { text: '审核失败原因', color: 'danger' },
  arrived: { text: '已到账', color: 'success' },
  failed: { text: '微信提现失败原因', color: 'danger' },
})

/** The states of a withdrawal as the search names them. */
export const cashFilter = codeTable([
  { code: '0', text: '审核中' },
  { code: '1', text: '通过审核' },
  { code: '2', text: '审核失败' },
  { code: '3', text: '提现成功' },
  { code: '4', text: '提现失败' },
])

/** Further fields are shown as the service names them in the list's columns. */
export interface Withdrawal {
  id: number
  storeId: number
  storeName: string
  /** Who asked for it. */
  clerkId?: number
  cashAmount?: number | string
  cashAccountId?: number
  bankSubbranch: string
  cashStatus: number | string
  /** The auditor's. */
  refusalReasons: string | null
  /** The payout service's. */
  wxRefusalReasons: string | null
}
export const withdrawalColumns = 47

export const blankWithdrawalQuery = () => ({ storeName: '', cashStatus: '', cashStartTime: '', cashEndTime: '' })
export type WithdrawalQuery = ReturnType<typeof blankWithdrawalQuery>

export interface WithdrawalForm {
  cashAmount: string
  cashAccountId: number | ''
  smsCode: string
  /** The store's, to which the code goes. */
  phone: string
}

const path = 'sorvane/cash'

export const loadWithdrawals = (query: WithdrawalQuery & PageRequest) =>
  storeApi.post<Page<Withdrawal>>(`${path}/cashWithdrawal/list`, query)
export const withdraw = (form: WithdrawalForm) => storeApi.post(`${path}/cashWithdrawal`, form)
export const sendTextCode = (phone: string) =>
  storeApi.get('sorvane/sms/sendMessage', { phone: encodeURIComponent(phone) })

export const approve = (cashId: number) => storeApi.get(`${path}/verify`, { status: '1', cashId, refusalReasons: '' })
export const refuse = (cashId: number, reason: string) =>
  storeApi.get(`${path}/verify`, { status: '2', cashId, refusalReasons: encodeURIComponent(reason) })
