/*
 * Courses that stores book at the operator's: held on site, or by WeChat. A blank names the fields of a form, under which the
 * page saves them.
 */

type Id = number | ''

export interface CourseVideo {
  id: number
  title: string
}

export const blankOfflineCourse = {
  courseName: '',
  referencePrice: 0,
  courseType: '' as Id,
  courseClassify: '' as Id,
  /** From 4 to 5. */
  score: 5,
  /** Added to the true number of learners. */
  virtualNum: 0,
  lecturerArr: [] as number[],
  headmaster: '' as Id,
  picUrl: '',
  shareUrl: '',
  /** 1 large course, 2 small one, 3 by WeChat, 4 for members, 5 an event for members. */
  courseProperties: '' as Id,
  categoryTypes: '' as Id,
  courseDetail: '',
  videos: [] as CourseVideo[],
  audio: [] as unknown[],
  status: '1',
}

export interface OfflineCourse extends Readonly<typeof blankOfflineCourse> {
  id: number
  browseRecord: number
}

export const blankSchedule = {
  courseId: '' as Id,
  city: '' as Id,
  courseCost: 0,
  applyMoney: 0,
  applyMoneyDepict: '',
  /** Empty: returning customers pay as all do. */
  lowerPrice: '' as number | '',
  lowerPriceDepict: '',
  totalNum: 0,
  openCondition: 1,
  /** -1: the cost by head without the prepayment, 0: nothing, else the amount. */
  tailType: 0,
  hotelName: '',
  coordinate: '',
  /** Metres; empty without a limit. */
  signScope: '' as number | '',
  isCoupon: '1',
  isBargain: '0',
  isSafflower: '1',
  courseBargainingRules: null as Record<string, unknown> | null,
  applyStartTime: '',
  applyEndTime: '',
  classStartTime: '',
  classEndTime: '',
  onlineUrl: '',
  learningMaterials: '',
  batchNo: '',
  sorvaneAboutLabelList: [] as { labelId: number }[],
}

/** One run of a course. */
export interface CourseSchedule extends Readonly<typeof blankSchedule> {
  id: number
  /** How staff call it. */
  groupNum: string
  /** One of `scheduleStates`. */
  status: number
  /** 1 on the shelf. */
  isGrounding: number
  sort: number
  browseRecord: number
}

/** With one of them a member gets into a course by WeChat; they come in batches. */
export interface InviteCode {
  id: number
  batch_no: string
  batch_name: string
  code: string
  code_url: string
  start_time: string
  end_time: string
  tips: string
  /** "1" once somebody has used it. */
  is_use: string
}

export const courseOrderStates = {
  cancelled: -1,
  unpaid: 0,
  booked: 1,
  signedUp: 2,
  refunding: 3,
  refunded: 4,
  refundFailed: 5,
  restDue: 6,
  toComment: 7,
  done: 8,
}

/** Who booked a course; not to be taken for the orders of a university membership. */
export interface CourseOrder {
  id: number
  deposit_no: string
  courseId: number
  scheduleId: number
  /** Who sold it, at the operator's. */
  sysUserId: number
  nick_name: string
  deposit_payment: string
  deposit_paytime: string | null
  sign_num: number
  order_money: number
  pay_money: number
  deposit_discount: number
  /** Paid with coupons. */
  discount_money: number
  refund_money: number
  /** One of `courseOrderStates`. */
  order_status: number
  /** How much of the course's videos was watched, in percent, by their ids. */
  watched: Record<number, number>
}

/** Whether the customers' app shows a picture or a film; `waiting` for somebody to look at it. */
export const mediaStates = { shown: 0, hidden: 1, waiting: 2 }

/** What learners say of a course. */
export interface StudioComment {
  id: number
  courseId: number
  comment_info: string
  comment_time: string
  nick_name: string
  /** 1 shown. */
  status: number
  /** Points that it earned. */
  safflowerNum: number
  pictures: { id: number; url: string; status: number }[]
  video: { id: number; videoUrl: string; status: number } | null
}

declare module '../../kernel/records' {
  interface RecordKinds {
    offlineCourses: OfflineCourse
    courseSchedules: CourseSchedule
    inviteCodes: InviteCode
    courseOrders: CourseOrder
    studioComments: StudioComment
  }
}
