import { productSources, serviceStates, stageStates } from '../../../facts/orders'
import type { Studio } from '../../kernel/records'

/** Somebody in a list of staff; the first of a list is the main one. */
export interface Staff {
  clerkId: number
  clerkName: string
  storeId: number
}

/** Counts are empty where nobody entered one. */
type Count = number | ''
const noCount = '' as Count

/** A child as an order names it; leaving one out never takes it from the customer. */
export interface OrderBaby {
  babyName: string
  /** 0 a boy, 1 a girl. */
  babySex: number
  isBorn: number
  babyBirthday: string
  /** When an unborn one is due. */
  childBrith: string
  isLunar: number
  isLeapMonth: number
}

export const blankOrder = {
  seryId: '' as number | '',
  seryName: '',
  /** As it was when the order took the package, which may be changed or deleted later. */
  seryLabel: '',
  /** Of a service order with lines, their sum counts instead. */
  seryPrice: 0,
  discountAmount: 0,
  viewOriginal: 0,
  viewPreliminary: 0,
  viewIntensive: 0,
  viewDesign: 0,
  remark: '',
  shotId: '' as number | '',
  photoPeoNum: noCount,
  babys: [] as OrderBaby[],
  marryDate: '',
  marryIsLunar: 0,
  marryIsLeapMonth: 0,
  expectedDay: '',
  expectedIsLunar: 0,
  expectedIsLeapMonth: 0,
  orderClerks: [] as Staff[],
  orderCreaters: [] as Staff[],
  /** The developers: a list, whatever its name says. */
  orderDevelopId: [] as Staff[],
  clothingDressDate: '',
  clothingBorrowDate: '',
  clothingReturnDate: '',
  clothingImages: [] as string[],
  /** Where it was entered: 1 the store front, 2 this client, 3 the app. */
  isSorvaneStore: 2,
  /** The store whose staff opened it for another one; 0 for an order of its own store. */
  openedInStoreId: 0,
  isRephoto: 0,
  isHistoryOrder: 0,
}

/** Channel, referrer and address are the customer's. */
export type Order = typeof blankOrder & {
  id: number
  storeId: number
  orderNum: string
  createTime: string
  customerId: number
  serviceTypeId: number
  /** Kind of its service type. */
  serviceType: number
  /** The highest number in the `arrangeNum`s of its rounds, those that are gone among them: photos are filed under it. */
  lastRound?: number
}

export const stageNames = [
  'beginner',
  'select',
  'refiner',
  'lookRefiner',
  'designer',
  'lookDesigner',
  'sended',
  'taked',
] as const
export type StageName = (typeof stageNames)[number]

/** Work after the shooting. When the customer comes, for selection, looks and pickup, is told by the appointments. */
export interface Stage {
  status: number
  planned: string
  started: string
  finished: string
  clerks: Staff[]
  storeId: number
}

export const blankStages = (storeId: number) =>
  Object.fromEntries(
    stageNames.map((name): [StageName, Stage] => [
      name,
      { status: stageStates.waiting, planned: '', started: '', finished: '', clerks: [], storeId },
    ]),
  ) as Record<StageName, Stage>

export const mvPosts = ['cameraman', 'editor', 'producer'] as const

export const blankRound = {
  originalPhotoNum: noCount,
  /** Photos for the customer to keep; -1 stands for all. */
  ruDi: noCount,
  /** Photos in the album. */
  ruCe: noCount,
  refinedNum: noCount,
  pNumber: noCount,
  isUrgent: 0,
  urgentDate: '',
  photoSchemeId: '' as number | '',
  /** From which photos the customer selects; null until that is chosen. */
  selectImgStatus: null as number | null,
  mvStatus: 0,
  /** Who makes its film. */
  mv: { cameramanClerks: [] as Staff[], editorClerks: [] as Staff[], producerClerks: [] as Staff[] },
  designerCount: noCount,
  /** 0 while it lives, 1 and 3 deleted, 2 voided, 4 charged back. */
  delType: 0,
  delReason: '',
  delTime: '',
}

/** One shooting of an order with all the work that follows it; a service order has one too. `id` is `arrangeId`. */
export type Round = typeof blankRound & {
  id: number
  orderId: number
  growNum: number
  /** Names tabs, windows and photo folders, so it never changes. */
  arrangeNum: string
  serviceTypeId: number
  stages: Record<StageName, Stage>
  /** A picture of the selection sheet that the store's former system printed. */
  dorenSelectImg?: string
}

/** The steps to the customer, and who sent and handed over; each is empty until it was taken. */
export const undelivered = {
  sendedTime: '',
  sendedId: '' as number | '',
  returnedTime: '',
  backTime: '',
  postTime: '',
  postNumber: '',
  receiveTime: '',
  takedTime: '',
  takedId: '' as number | '',
}

export const blankOrderProduct = {
  productName: '',
  productType: '',
  productTypeId: '' as number | '',
  productPrice: 0,
  productNum: 1,
  /** Its size, material and the like. */
  pNumber: '',
  /** 原始, 加挑 or 升级. */
  source: productSources.ofPackage,
  beforeProductName: '',
  /** What the customer pays for it on top of the package. */
  addOnPrice: 0,
  isUrgent: 0,
  urgentDate: '',
  remark: '',
  factoryId: '' as number | '',
  ...undelivered,
}

/** `id` is `detailId`. */
export type OrderProduct = typeof blankOrderProduct & {
  id: number
  orderId: number
  growNum: number
  productId: number
}

export const blankOrderService = {
  productName: '',
  productTypeName: '',
  productPrice: 0,
  productNum: 1,
  pNumber: '',
  orderServiceClerks: [] as Staff[],
  serviceBeginTime: '',
  serviceEndTime: '',
  /** 1 came with the order, 2 added later. */
  source: 1,
  /** 1 paid with the package, 2 on top of it. */
  moneyAffiliation: 1,
  serviceStatus: serviceStates.open as number,
  /** When it was done. */
  finished: '',
  scheduleRemark: '',
  backColor: '',
  remark: '',
}

/** `id` is `serviceId` on the boards. What is paid on it follows from the flows. */
export type OrderService = typeof blankOrderService & {
  id: number
  orderId: number
  growNum: number
  productId: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    orders: Order
    rounds: Round
    orderProducts: OrderProduct
    orderServices: OrderService
  }
}

/** What names a round in requests and in the records that belong to it. */
export interface RoundKey {
  orderId: number
  growNum: number
}

export const keyOf = ({ orderId, growNum }: { orderId?: unknown; growNum?: unknown }): RoundKey => ({
  orderId: Number(orderId),
  growNum: Number(growNum) || 1,
})

export const roundOf = ({ collection }: Studio, key: { orderId?: unknown; growNum?: unknown }) =>
  collection('rounds').where(keyOf(key))[0]

/** What an order is called that is only held for the customer. */
export const reservedOrder = '保留订单'
export const isReserved = ({ seryId, seryName }: Readonly<Order>) => !seryId && seryName === reservedOrder

/** An order's rounds that weren't deleted, by their numbers. */
export const liveRoundsOf = ({ collection }: Studio, orderId: number) =>
  collection('rounds')
    .where({ orderId, delType: 0 })
    .toSorted((one, other) => one.growNum - other.growNum)

export const namesOf = (staff: readonly Staff[]) => staff.map(({ clerkName }) => clerkName).join(',')

/** A sent list of staff as records keep it: names are the studio's own, and whom it doesn't know is left out. */
export const staffOf = ({ collection }: Studio, sent: readonly { clerkId?: unknown }[] | null | undefined): Staff[] =>
  (sent ?? []).flatMap(({ clerkId }) => {
    const clerk = collection('clerks').find(clerkId)
    return clerk ? { clerkId: clerk.id, clerkName: clerk.name, storeId: clerk.storeId } : []
  })

export function changeStage({ collection }: Studio, roundId: number, name: StageName, change: Partial<Stage>) {
  const { stages } = collection('rounds').find(roundId)!
  collection('rounds').patch(roundId, { stages: { ...stages, [name]: { ...stages[name], ...change } } })
}
