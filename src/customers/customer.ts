import type { Baby } from '@/common/people'
import { codeTable } from '@/core/blocks'
import * as codes from '@facts/customers'

/** The states with a behaviour of their own; the service may know more. */
export const firstStatus = {
  all: 'ALL',
  follow: 'FOLLOW',
  allot: 'ALLOT',
  audit: 'AUDIT',
  reserved: 'RESERVED',
  arrival: 'ARRIVAL',
  uncertain: 'UNCERTAIN',
  order: 'ORDER',
  useless: 'USELESS',
} as const

/** The posts around a customer, as the lists of staff are asked for. */
export const userTypes = { developer: 1, purifier: 2, inviter: 3, salesman: 4 } as const

export const stages = codeTable(codes.customerStages, {
  purify: '提纯',
  invite: '邀约',
  store: '门市',
})

export const validity = codeTable(codes.validities, {
  valid: { text: '有效', color: 'success' },
  unknown: { text: '待定', color: 'warning' },
  useless: { text: '无用', color: 'info' },
})

export const arrivalStates = codeTable([
  { code: '0', text: '未到店' },
  { code: '1', text: '已到店' },
])

export const followStates = codeTable([
  { code: '0', text: '新客资' },
  { code: '1', text: '跟进中' },
  { code: '2', text: '无跟进时间' },
  { code: '3', text: '跟进完成' },
])

/** A baby's codes in the customer service; orders count otherwise. */
export const babyCodes = { boy: '1', girl: '2', no: '0', yes: '1' } as const

export interface CustomerBaby extends Baby {
  babyStature: string
  babyWeight: string
}

/** An id that may be missing. */
export type Id = number | '' | null
type Text = string | null

/** A step that waits for a manager's decision. */
export interface PendingAudit {
  checkId: number
  checkTypeName?: string
  applyUserName?: string
  applyTime?: string
  applyReason?: string
  remark?: string
  remarkImgList?: string[] | null
  /** False where the user may not decide it, or not take it back. */
  canCheck?: boolean
  canCancel?: boolean
}

/** A customer as the detail gives it. What may be missing comes with some services, or with the list alone. */
export interface Customer {
  customerId: number
  storeId: number
  customerNumber: string
  name: Text
  mobile: Text
  wechatNumber: Text
  sex: number | '' | null
  occupation: Text
  birthday: Text
  spouseName: Text
  spousePhone: Text
  spouseBirthday: Text
  province: string | number | null
  city: string | number | null
  /** The district. */
  country: string | number | null
  provinceName: Text
  cityName: Text
  countryName: Text
  address: Text
  promoterName: Text
  promoterPhone: Text
  promoterWeixin: Text
  promoterRemark: Text
  babyList: CustomerBaby[] | null
  shotType: Id
  shotTypeCode: Text
  shotTypeName?: Text
  intentionDegree: Id
  intentionDegreeDescribe?: Text
  level: Id
  levelName?: Text
  budget: number | '' | null
  marryDate: Text
  marryDateLunar: string | number | null
  marryIsLeapMonth: string | number | null
  expectedDay: Text
  isPregnancy: number
  predictTransactionTime: Text
  channelParentId: Id
  channelId: Id
  channelName: Text
  siteId: Id
  siteName?: Text
  sourceStoreId?: Id
  labelName?: Text
  /** The latest remark. */
  remarkContent?: Text

  exploiterId: Id
  exploiterName: Text
  purificationId: Id
  purificationName: Text
  netSalesId: Id
  netSalesName: Text
  clerkId: Id
  clerkName: Text

  firstStatusCode: string
  secondStatus: Id
  secondStatusCode?: Text
  secondStatusName: Text
  customerStatus?: number
  /** The step that the customer waits for; empty where the user has none to take. */
  operation: number | '' | null
  checkInfo: PendingAudit | null
  notEdit?: boolean
  validStatus: number
  isFollow?: string | number
  isArrival: string | number | null
  followTime?: Text
  contactTime?: Text
  appointmentTime?: Text
  arrivalTime: Text
  firstArrivalTime: Text
  uselessReason?: Text
  uncertainCause?: Text
  mobileStatus?: Id
  mobileStatusColor?: Text
  wechatStatus?: Id
  wechatStatusColor?: Text
  fontColor?: Text
  backdropColor?: Text
  createTime: string
  updateTime?: string

  /** 1: the phone may not be emptied. */
  isMobile: number
  isMember: number
  lastOrderTime: Text
  orderAmount?: number
  payAmount?: number
  arrears?: number
  /** The order of a marketing activity by which the customer came, its audit, and (not 0) whether that is final. */
  activityOrderId?: Id
  auditStatus?: number | null
  isEdit?: number | null
}

/** A customer in a list: whatever its columns show. */
export type CustomerRow = Pick<Customer, 'customerId'> & Partial<Customer>
