import { codeTable } from '@/core/blocks'
import * as codes from '@facts/marketing'

export const auditStates = codeTable(codes.signUpStates, {
  waiting: { text: '待审核', color: 'warning' },
  valid: { text: '有效', color: 'success' },
  invalid: { text: '无效', color: 'info' },
})
export const salesStates = codeTable(codes.salesStates, {
  open: '未核销',
  redeemed: '已核销',
})
export const exchangeStates = codeTable({
  toFetch: { code: 0, text: '未兑换', color: 'warning' },
  fetched: { code: 1, text: '已兑换', color: 'success' },
})
export const customerStyles = codeTable([
  { code: 1, text: '老客户' },
  { code: 0, text: '新客户' },
])

/** Follow-ups of sign-ups: those of customers have codes of their own. */
export const followMethods = codeTable([
  { code: 259, text: '电话' },
  { code: 260, text: 'QQ' },
  { code: 261, text: '微信' },
  { code: 262, text: '线下沟通' },
])
export const followResults = codeTable([
  { code: 2245, text: '已沟通' },
  { code: 2246, text: '无意向' },
  { code: 2247, text: '预约参观' },
  { code: 2248, text: '预约拍摄' },
  { code: 2249, text: '已交定金' },
  { code: 2250, text: '日常跟进' },
])

/** Somebody who signed up for an activity, in the list of one activity and in that of all. */
export interface SignUp {
  id: number
  name: string
  phone: string
  /** One of `auditStates`. */
  auditStatus: number
  /** One of `salesStates`. */
  salesStatus?: number
  activityType: number
  /** Title and kind of the activity, where the list is of several. */
  activity?: string
  source?: string
  /** The audit was changed afterwards, and stays as it is now. */
  isEdited: boolean
  customerStyle?: number | string
  inviterName?: string
  clerkName?: string
  money?: number
  note?: string
  createTime?: string
  /** One of `exchangeStates`; null where no gift is earned. Not every service tells. */
  exchangeStatus?: number | null
}

/** What both services write alike. */
interface SignUpRow {
  detailName: string
  /** Not everybody has left one. */
  detailPhone?: string | null
  salesStatus?: number
  customerStyle?: number | string
  inviterName?: string
  clerkName?: string
  payMoney?: number
  salesNote?: string
  createTime?: string
  isEdit?: number
}

/** A row of one activity's list. */
export interface ActivitySignUpRow extends SignUpRow {
  id: number
  auditStatus: number
  activityType: number
  exchangeStatus?: number | null
  /** The sign-up of who invited this one. */
  inviterUserId?: number
}

/** A row of the list of all activities; its audit state is a text. */
export interface LeadRow extends SignUpRow {
  orderId: number
  auditStatus: string
  activeType: number
  sourceName: string
  shareTitle: string
}

const common = (row: SignUpRow) => ({
  name: row.detailName,
  phone: row.detailPhone ?? '',
  salesStatus: row.salesStatus,
  customerStyle: row.customerStyle,
  inviterName: row.inviterName,
  clerkName: row.clerkName,
  money: row.payMoney,
  note: row.salesNote,
  createTime: row.createTime,
  isEdited: Number(row.isEdit) === 1,
})

export const fromActivity = (row: ActivitySignUpRow): SignUp => ({
  ...common(row),
  id: row.id,
  auditStatus: row.auditStatus,
  activityType: row.activityType,
  exchangeStatus: row.exchangeStatus,
})

export const fromLeads = (row: LeadRow): SignUp => ({
  ...common(row),
  id: row.orderId,
  auditStatus: auditStates.options.find(({ label }) => label === row.auditStatus)?.value ?? 0,
  activityType: row.activeType,
  activity: row.shareTitle,
  source: row.sourceName,
})

/** The activity whose sign-ups are shown, as the activity list hands it over. */
export interface ListedActivity {
  activityId: string
  activityType: string
  shareTitle: string
}

export const redeemed = ({ salesStatus }: SignUp) =>
  salesStates.is(salesStatus, 'redeemed') ? '该报名已经核销过了' : undefined
