import Decimal from 'decimal.js'
import { serviceOrderKind } from '@/common/order-lists/codes'
import { shootingCounts } from '@/common/round-lines/spotRows'
import { meantSpot } from '@/common/rounds/round'
import { datesOf, noBooking } from '@/common/slots/slots'
import { codeTable } from '@/core/blocks'

/** An id or a count; empty where there is none. */
type Optional = number | ''
const none = '' as Optional

/** Somebody in a list of staff; the first of a list is the main one. */
export interface Staff {
  clerkId: number
  /** As the staff picker calls it; on the wire it is `clerkName` too. */
  name: string
  storeId?: number
  /** The store's, with whoever opens the order. */
  phone?: string
}

export const babyCodes = { boy: 0, girl: 1, no: 0, yes: 1 } as const
const enteredHere = 2

export const serviceSources = codeTable({
  billing: { code: 1, text: '开单' },
  later: { code: 2, text: '中期' },
})
export const moneyKinds = codeTable([
  { code: 1, text: '套系金额' },
  { code: 2, text: '服务金额' },
])

export const blankHead = () => ({
  orderId: none,
  orderNum: '',
  createTime: '',
  storeId: none,
  storeName: '',
  serviceTypeId: none,
  /** The business kind of the service type. */
  serviceType: none,
  serviceTypeName: '',
  seryId: none,
  seryName: '',
  seryTypeId: none,
  seryType: '',
  /** As typed. A service order costs what its lines cost: see `priceOf`. */
  seryPrice: '',
  viewOriginal: 0,
  viewPreliminary: 0,
  viewIntensive: 0,
  viewDesign: 0,
  remark: '',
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
  shotId: none,
  photoPeoNum: none,
  /** The first round that is still to come: the one that the editors book. */
  growNum: none,
  clothingDressDate: '',
  clothingBorrowDate: '',
  clothingReturnDate: '',
  clothingImages: [] as string[],
  isSorvaneStore: enteredHere,
})
export type OrderHead = ReturnType<typeof blankHead>
export type ChosenStore = Pick<OrderHead, 'storeId' | 'storeName'>

export const blankCustomer = () => ({
  customerId: none,
  storeId: none,
  name: '',
  /** Filled where the name may not be changed. */
  relaName: '',
  mobile: '',
  /** 1 takes the service type's `womanNamed`, 0 its `manNamed`. */
  customerSex: 1,
  birthday: '',
  isLunar: 0,
  isLeapMonth: 0,
  spouseName: '',
  spouseMobile: '',
  spouseSex: 0,
  spouseBirthday: '',
  isLunar2: 0,
  isLeapMonth2: 0,
  channelId: '',
  /** The referrer. */
  promoterId: none,
  promoterName: '',
  promoterMobile: '',
  province: none,
  provinceName: '',
  city: none,
  cityName: '',
  /** The district. */
  country: none,
  countryName: '',
  address: '',
})
export type OrderCustomer = ReturnType<typeof blankCustomer>

export const blankBaby = () => ({
  babyName: '',
  babySex: babyCodes.girl as number,
  isBorn: babyCodes.yes as number,
  babyBirthday: '',
  /** When an unborn one is due. */
  childBrith: '',
  isLunar: 0,
  isLeapMonth: 0,
})
export type OrderBaby = ReturnType<typeof blankBaby>

/** What the first spot row holds for its whole round. */
export const roundFields = [
  ...shootingCounts,
  'serviceTypeId',
  'serviceType',
  'serviceTypeName',
  'photoSchemeId',
  'photoSchemeName',
  'isUrgent',
  'urgentDate',
] as const

/** A line with an `id` is stored; one without is new. */
interface Line {
  id?: number
}

export const blankSpot = () => ({
  scenicId: none,
  scenicName: '',
  scenicType: '',
  type: '',
  level: '',
  scenicPrice: none,
  styleGroups: none,
  clothGroups: none,
  clothNum: none,
  clothRemark: '',
  studioId: none,
  studioName: '',
  remark: '',
  booking: noBooking(),

  serviceTypeId: none,
  serviceType: none,
  serviceTypeName: '',
  originalPhotoNum: none,
  ruDi: none,
  ruCe: none,
  refinedNum: none,
  pNumber: none,
  photoSchemeId: none,
  photoSchemeName: '',
  isUrgent: false,
  urgentDate: '',
  /** Above 0 once its shooting has begun. */
  photographerStatus: 0,
  /** Where it takes place. A new one will be the order's store's; a stored one may lie in another. */
  photoStoreId: none,
})
export type Spot = ReturnType<typeof blankSpot> & Line

const blankGoods = () => ({
  productId: none,
  productName: '',
  productPrice: none,
  productNum: 1 as Optional,
  /** Its size, material and the like. */
  pNumber: '',
  remark: '',
  /** 1: there is a receipt for it. */
  isReceipt: 0,
  /** Something has been paid on it. */
  arrearsStatus: false,
})
export type Goods = ReturnType<typeof blankGoods> & Line

export const blankProduct = () => ({
  ...blankGoods(),
  productType: '',
  productTypeId: none,
  source: '原始',
  isUrgent: false,
  urgentDate: '',
})
export type Product = ReturnType<typeof blankProduct> & Line

export const blankService = () => ({
  ...blankGoods(),
  productTypeName: '',
  orderServiceClerks: [] as Staff[],
  serviceBeginTime: '',
  serviceEndTime: '',
  source: 1,
  moneyAffiliation: 1,
})
export type Service = ReturnType<typeof blankService> & Line

/** One shooting and what belongs to it. Its number is its place. It always has a spot row, if only an empty one. */
export interface Round {
  spots: Spot[]
  products: Product[]
  services: Service[]
}

/** An order as every page holds it. What goes over the wire is known to `readOrder`, `documentOf` and `flatOrderOf`. */
export interface Order {
  head: OrderHead
  customer: OrderCustomer
  babies: OrderBaby[]
  rounds: Round[]
  /** Where the round `head.growNum` stood when the order was loaded; deleted rounds leave gaps in the numbers. */
  nextPlace?: number
}

/** What the orders of a service type ask for. */
export interface OrderParts {
  isShowMarryDate: number | ''
  isShowExpectedDay: number | ''
  isShowAddChild: number | ''
  isShowSecondMan: number | ''
  isShowServiceInfo: number | ''
  isShowClothingDate?: number | ''
}

export interface ServiceType extends OrderParts {
  serviceId: number
  serviceName: string
  /** Its business kind. */
  serviceType: number
  storeId: number
  /** 1 enabled. */
  status: number
  womanNamed: string
  manNamed: string
}

/** An order whose service type is no longer known shows everything. */
export const asksFor = (type: OrderParts | undefined, part: keyof OrderParts) => !type || Number(type[part]) === 1

export const isServiceOrder = ({ head }: Order) => head.serviceType === serviceOrderKind
export const isPaid = ({ isReceipt, arrearsStatus }: Goods) => isReceipt === 1 || arrearsStatus
export const wasAddedLater = ({ source }: Service) => serviceSources.is(source, 'later')
/** Bought at the selection, on top of any package. */
export const wasBoughtOnTop = ({ source }: Product) => source === '加挑'
export const isBooked = ({ booking }: Spot) => Boolean(booking.day && booking.start)
export const namesOf = (staff: readonly Staff[]) => staff.map(({ name }) => name).join(',')

export const linesOf = <Kind extends keyof Round>({ rounds }: Order, kind: Kind) =>
  rounds.flatMap<Round[Kind][number]>((round) => round[kind])

/** The store whose slots a spot is booked on. */
export const storeOfSpot = ({ photoStoreId }: Spot, { storeId }: OrderHead) => photoStoreId || storeId || undefined

/** The spot whose time and studio stand for the next round, as the order was loaded. */
export function nextSpotOf(order: Order, loaded = order) {
  const spotsOf = ({ rounds, nextPlace = 0 }: Order) => (rounds[nextPlace] ?? rounds[0]!).spots
  const arranged = spotsOf(loaded).map(({ photographerStatus, booking }, place) => ({
    place,
    photographerStatus,
    photographerStartDate: datesOf(booking).start,
  }))
  return spotsOf(order)[meantSpot(arranged)?.place ?? 0] ?? spotsOf(order)[0]!
}

export const totalOf = (lines: readonly Goods[]) =>
  lines
    .reduce((sum, line) => sum.add(Decimal.mul(line.productPrice || 0, line.productNum || 0)), new Decimal(0))
    .toNumber()

/** A service order costs what its lines cost; one that came without lines keeps the price that it has. */
export function priceOf(order: Order) {
  if (!isServiceOrder(order)) return order.head.seryPrice
  const lines = linesOf(order, 'services')
  return lines.length ? totalOf(lines) : Number(order.head.seryPrice)
}
