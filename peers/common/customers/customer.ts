import { customerStages, validities } from '../../../facts/customers'

/** 0 or 1. The customer service sends most of them as texts, the order service as numbers. */
export type Flag = number

export interface Baby {
  babyName: string
  /** The day of birth, or the day on which it is due. */
  babyBirthday: string
  /** 1 a boy, 2 a girl; orders count 0 and 1. */
  babySex: number
  isBorn: Flag
  isLunar: Flag
  isLeapMonth: Flag
  babyStature: string
  babyWeight: string
}

export const blankBaby: Baby = {
  babyName: '',
  babyBirthday: '',
  babySex: 1,
  isBorn: 1,
  isLunar: 0,
  isLeapMonth: 0,
  babyStature: '',
  babyWeight: '',
}

/** Why a customer is useless: never was one, or went elsewhere. */
export const uselessTypes = { none: 0, invalid: 1, lost: 2 } as const

/** How far an enquiry has come. It stays so while an order or an audit says more, and counts again once they are gone. */
const enquiryStatuses = ['FOLLOW', 'RESERVED', 'ARRIVAL', 'UNCERTAIN', 'USELESS'] as const
type EnquiryStatus = (typeof enquiryStatuses)[number]
export const isEnquiryStatus = (status: CustomerStatus): status is EnquiryStatus =>
  enquiryStatuses.some((one) => one === status)
/** With what follows from other records: nobody at work has the customer, a step is audited, an order was opened. */
export type CustomerStatus = EnquiryStatus | 'ALLOT' | 'AUDIT' | 'ORDER'

/** Every field of a customer, as a new one has it. An id of 0 is nobody and nothing; days and moments are texts. */
export const blankCustomer = {
  customerNumber: '',
  name: '',
  mobile: '',
  wechatNumber: '',
  /** 1 a woman; the partner is of the other sex. */
  sex: 1,
  occupation: '',
  birthday: '',
  isLunar: 0,
  isLeapMonth: 0,
  spouseName: '',
  spousePhone: '',
  spouseBirthday: '',
  isLunar2: 0,
  isLeapMonth2: 0,
  province: '',
  city: '',
  /** The district. */
  country: '',
  address: '',
  /** Who recommended the studio. */
  promoterName: '',
  promoterPhone: '',
  promoterWeixin: '',
  promoterRemark: '',
  customerBabyList: [] as Baby[],
  shotType: 0,
  /** Number of the intention class; A is 1. */
  intentionDegree: 0,
  level: 0,
  budget: '' as number | '',
  marryDate: '',
  marryDateLunar: 0,
  marryIsLeapMonth: 0,
  expectedDay: '',
  isPregnancy: 0,
  predictTransactionTime: '',
  remark: '',
  channelId: 0,
  siteId: 0,
  sourceStoreId: 0,
  /** Who brought the customer in, and who has the customer at each stage. */
  exploiterId: 0,
  purificationId: 0,
  netSalesId: 0,
  clerkId: 0,
  purificationTime: '',
  netSalesTime: '',
  clerkTime: '',
  mobileStatus: 0,
  wechatStatus: 0,
  createTime: '',
  updateTime: '',

  stage: customerStages.invite as number,
  firstStatusCode: 'FOLLOW' as EnquiryStatus,
  /** When the customer is to be called next, and when last somebody did. */
  followTime: '',
  contactTime: '',
  appointmentTime: '',
  arrivalTime: '',
  firstArrivalTime: '',
  validStatus: validities.unknown as number,
  uselessType: uselessTypes.none as number,
  uselessReason: '',
  uncertainCause: '',
  /** Since when the customer is in the high seas, where anybody may fish. */
  seasTime: '',
  /** A manager refused the last step, and nobody has taken another since. */
  isSentBack: 0,
  /** The sign-up to a marketing activity by which the customer came. */
  activityOrderId: 0,
  /** Which follow-up its staff were last reminded of. */
  remindedOf: '',
}

type CustomerFields = typeof blankCustomer

/** A person, once for all services: `id` is `customerId` everywhere. `withStatus` tells where the customer stands. */
export interface StoredCustomer extends CustomerFields {
  id: number
  storeId: number
  /** Orders can say so: two friends, mother and grandmother. */
  isSpouseSameSex?: boolean
  /** The referrer, where an order named one of the store's customers. */
  promoterId?: number
}

export interface Customer extends Omit<StoredCustomer, 'firstStatusCode'> {
  firstStatusCode: CustomerStatus
  /** All orders are only held for the customer, who has yet to choose a package. */
  isOrderReserved?: Flag
}

/** Something that was done about a customer; remarks and the operation log are two views of these. */
export interface FollowUp {
  id: number
  customerId: number
  clerkId: number
  time: string
  /** What was done, in words: 录入客资, 继续跟进. */
  action: string
  /** The step that the customer waited for, and its outcome; 0 where it was no step. */
  operator: number
  operationType: number
  text: string
  imgs: string[]
  /** What the log says beside the action: the reason, the next time, what was changed. */
  details?: string
  /** Why the customer doesn't book, where that was the outcome. */
  reason?: { kind: 'invalid' | 'lost' | 'undecided'; name: string }
}

/**
 * A label of the store's catalogue, for customers and for materials. It has three levels; the ids of ancestors are 0 where
 * there are none.
 */
export interface Label {
  id: number
  storeId: number
  labelName: string
  /** One of `labelTypes`. */
  labelType: number
  /** Whose it is, if it is a personal one. */
  clerkId?: number
  firstClassId: number
  secondClassId: number
}

/** A look at the store's site. */
export interface Browsing {
  id: number
  customerId: number
  time: string
  /** 1 read something, 2 kept something, 3 only came by. */
  behaviorType: number
  behaviorDescription: string
  contentName: string
  browDuration: number
  interestingness: number
}

export interface CustomerTag {
  id: number
  customerId: number
  labelId: number
}

/** A step that waits for a manager's decision; `id` is `checkId`. */
export interface Audit {
  id: number
  customerId: number
  clerkId: number
  time: string
  kind: 'useless' | 'reserveOrder' | 'postpone' | 'highSeas'
  remark: string
  imgs?: string[]
  /** What becomes of the customer if it passes. */
  change: Partial<StoredCustomer>
  result: 'waiting' | 'passed' | 'sentBack' | 'repealed'
}

declare module '../../kernel/records' {
  interface RecordKinds {
    customers: StoredCustomer
    followUps: FollowUp
    audits: Audit
    browsings: Browsing
    labels: Label
    customerTags: CustomerTag
  }
}
