import type { RoundKey } from '../rounds/round'
import { serviceOrderKind } from './codes'

export { roundKeyOf, type RoundKey } from '../rounds/round'

interface OrderClerk {
  clerkId: number
  clerkName: string
  storeId: number
  departmentId: number
  isMaster: number
  backgroundColor: string
}

/** Empty where nobody entered one. */
type Count = number | ''

// prettier-ignore
type OrderText =
  | 'orderNum' | 'openOrderTime' | 'orderSource' | 'orderType' | 'businessName' | 'serviceTypeName'
  | 'seryName' | 'seryLabel' | 'clerkName' | 'createrName' | 'developer' | 'orderStatus' | 'urgentDate'
  | 'scenicName' | 'clothNum'

// prettier-ignore
type CustomerText =
  | 'customerName' | 'customerMobile' | 'motherMobile' | 'customerBirthday' | 'motherBirthday'
  | 'spouseName' | 'spouseMobile' | 'spouseBirthday' | 'relaName' | 'birthday' | 'birthDay' | 'expectedDay'
  | 'marryDate' | 'marryDateSolar' | 'address' | 'channelName' | 'promoterName' | 'promoterMobile'

/** Names, joined by commas. */
// prettier-ignore
type StageStaff =
  | 'photographer' | 'photoAssistant' | 'dresser' | 'dresserAssistant' | 'guidance'
  | 'beginner' | 'selectner' | 'refiner' | 'lookRefiner' | 'designer' | 'lookDesigner'
  | 'sendedName' | 'sendedName2' | 'takedName'

/** Not every list of orders tells these. */
// prettier-ignore
type SometimesText =
  | 'storeName' | 'remark' | 'studioName' | 'guidanceAssistant' | 'lookRefinerDate' | 'lookDesignerDate'
  | 'photographerStartDate' | 'photographerEndDate'
type SometimesAmount = 'deposit' | 'refundAmount' | `center${'Receivables' | 'Received' | 'Arrears'}`

type Stage = 'photographer' | 'beginner' | 'select' | 'refiner' | 'lookRefiner' | 'designer' | 'lookDesigner'

// prettier-ignore
type StageMoment =
  | `${Exclude<Stage, 'lookRefiner' | 'lookDesigner'>}Date`
  | `${'beginner' | 'select' | 'refiner' | 'designer'}PlanDate`
  | `${'photographer' | 'beginner' | 'refiner' | 'designer'}UploadDate`
  | `${'select' | 'lookRefiner' | 'lookDesigner'}FinishDate`
  | `${'photographer' | 'select' | 'lookRefiner' | 'lookDesigner'}Time`
  | 'predictSendedTime' | 'sendedTime' | 'sendedTime2' | 'backTime' | 'postTime' | 'receiveTime'
  | 'bookingPickUp' | 'takedTime' | 'takedTime2'

// prettier-ignore
export const amountFields = [
  'seryPrice', 'discountAmount', 'receivables', 'received', 'arrears', 'deposit', 'refundAmount',
  // "Rreceived" is how the service spells them
  'beforeReceivables', 'beforeRreceived', 'beforeArrears',
  'centerReceivables', 'centerReceived', 'centerArrears',
  'afterReceivables', 'afterRreceived', 'afterArrears',
  'beforeAuditPassAmount', 'beforeAuditFailAmount', 'afterAuditPassAmount', 'afterAuditFailAmount', 'totalAuditPassAmount',
] as const

/** One round of an order, as every list of orders gets it. */
export interface OrderRow
  extends
    RoundKey,
    Record<OrderText | CustomerText | StageStaff | StageMoment | `${Stage | 'mv'}Status`, string>,
    Partial<Record<SometimesText, string>>,
    Record<Exclude<(typeof amountFields)[number], SometimesAmount>, number>,
    Partial<Record<SometimesAmount, number>>,
    Record<'originalPhotoNum' | 'refinedNum' | 'designerCount', Count>,
    Partial<Record<'ruDi' | 'ruCe', Count>> {
  id: number
  /** Tells rows apart: the rounds of an order share all other numbers. */
  arrangeNum: string
  arrangeId: number
  allGrowNum: number
  /** 1: an order of several rounds. */
  grow: number
  takePhotoNum: number
  pNumber?: number | string
  /** Both are the store that opened the order. */
  storeId: number
  beginnerStoreId: number
  /** One of `serviceKinds`; `orderType` is its text. */
  serviceType: number
  serviceTypeId: number
  customerId: number
  orderClerks: OrderClerk[]
  isUrgent: number
  /** From which photos the customer selects; null until that is chosen. */
  selectImgStatus: number | null
  /** The selection sheet of the store's former system. */
  dorenSelectImg?: string | null
  lookRefinerStoreId: number
  lookDesignerStoreId: number
}

/** An order without a shooting: hired clothes, make-up. */
export interface ServiceOrderRow
  extends
    OrderRow,
    Partial<Record<`service${'Name' | 'Status' | 'BeginTime' | 'EndTime' | 'ClerkName'}`, string>>,
    Partial<Record<`clothing${'Borrow' | 'Dress' | 'Return'}Date`, string>> {
  clothingImages?: string[] | null
}

export const isServiceOrder = ({ serviceType }: { serviceType?: unknown }) => Number(serviceType) === serviceOrderKind
