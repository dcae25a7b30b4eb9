import Decimal from 'decimal.js'
import { isPaid, isPaidByItself } from '@/common/order-detail/paidLines'
import { serviceKinds, serviceOrderKind } from '@/common/order-lists/codes'
import { shootingCounts } from '@/common/round-lines/spotRows'
import { meantSpot } from '@/common/rounds/round'
import { datesOf, noBooking, textOfBooking, type Booking } from '@/common/slots/slots'
import { codeTable } from '@/core/blocks'
import { productSources } from '@facts/orders'

/** An id or a count; empty where there is none. */
type Optional = number | ''
const none = '' as Optional

/** What the service keeps of a record and the page doesn't know: it goes back as it came. */
interface Stored<Known = object> {
  kept?: Known
}

/** Somebody in a list of staff; the first of a list is the main one. */
export interface Staff extends Stored {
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
export const serviceMoneyKinds = codeTable({
  package: { code: 1, text: '套系金额' },
  own: { code: 2, text: '服务金额' },
})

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
  /** As typed, or as it was agreed on. What a service order costs says `priceOf`. */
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
  /** The channel by which a stored order came, with its name: not always that of the customer. */
  sourceId: none,
  sourceType: '',
  /** The first round that is still to come: the one that the editors book. */
  growNum: none,
  /** When and where it takes place. */
  booking: noBooking(),
  studioId: none,
  clothingDressDate: '',
  clothingBorrowDate: '',
  clothingReturnDate: '',
  clothingImages: [] as string[],
  isSorvaneStore: enteredHere,
})
export type OrderHead = ReturnType<typeof blankHead> &
  Stored<{
    customerId?: number | '' | null
    /** Who works on the services. */
    orderServiceClerks?: { clerkId: number; clerkName?: string }[] | null
  }>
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
export type OrderCustomer = ReturnType<typeof blankCustomer> & Stored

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
export type OrderBaby = ReturnType<typeof blankBaby> & Stored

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
interface Line<Known = object> extends Stored<Known> {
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
})
export type Spot = ReturnType<typeof blankSpot> &
  Line<{
    /** The number of its round, which has gaps where rounds were deleted. */
    growNum?: number | string | null
    /** The store where it takes place, if that isn't the order's. */
    photoStoreId?: number | '' | null
  }> & {
    /** How far its shooting is: above 0 once it has begun. */
    shooting?: number | string
  }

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
  source: productSources.ofPackage,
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
export type Service = ReturnType<typeof blankService> &
  Line<{
    /** From when to when it takes place, as it was stored: to the second. */
    serviceDateArr?: string[]
  }>

interface Lines {
  spots: Spot[]
  products: Product[]
  services: Service[]
}
export type LineKind = keyof Lines

/** One shooting and what belongs to it. Its number is its place. It always has a spot row, if only an empty one. */
export interface Round extends Lines, Stored<{ [Kind in LineKind]?: object }> {}

/** An order as every page holds it. What goes over the wire is known to `readOrder`, `documentOf` and `flatOrderOf`. */
export interface Order extends Stored {
  head: OrderHead
  customer: OrderCustomer
  babies: OrderBaby[]
  rounds: Round[]
  /** What the lines of a service order came to when it was loaded: as long as they do, its price stays. */
  pricedAt?: number
  /** What the package that was taken says of all its rounds together. */
  packageCounts?: ReturnType<typeof toldCounts>
  /** The customer's id, as the page of customers and order sends it. */
  parentId?: number
}

const packageCounts = ['originalPhotoNum', 'bottomEntryNum', 'entryNum', 'refinedNum', 'pNumber'] as const
type PackageCount = (typeof packageCounts)[number]

/** The counts that a package, or the head of a stored order, tells of all rounds together. */
export function toldCounts(told: object | undefined) {
  const counts = told as { [Count in PackageCount]?: unknown } | undefined
  const entries = packageCounts.flatMap((count) => (Number(counts?.[count]) ? [[count, Number(counts![count])]] : []))
  return Object.fromEntries(entries) as { [Count in PackageCount]?: number }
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
export const hasOneProductList = ({ serviceType }: OrderHead) => serviceKinds.is(serviceType, 'wedding', 'portrait')
/** Money was taken for this very line, which keeps it in the order. All lines of a service order are paid by themselves. */
export function holdsMoney(line: Product | Service, isInServiceOrder = false) {
  if (!('moneyAffiliation' in line)) return isPaidByItself(line)
  return isPaid(line) && (isInServiceOrder || serviceMoneyKinds.is(line.moneyAffiliation, 'own'))
}
export const wasAddedLater = ({ source }: Service) => serviceSources.is(source, 'later')
/** Bought at the selection, on top of any package. */
export const wasBoughtOnTop = ({ source }: Product) => source === productSources.boughtOnTop
export const isBooked = ({ booking }: { booking: Booking }) => Boolean(booking.day && booking.start)
export const namesOf = (staff: readonly Staff[]) => staff.map(({ name }) => name).join(',')

export const linesOf = <Kind extends LineKind>({ rounds }: Order, kind: Kind) =>
  rounds.flatMap<Lines[Kind][number]>((round) => round[kind])

/** Under which number the services know a round: there are gaps where others were deleted. */
export const growNumOf = ({ rounds }: Pick<Order, 'rounds'>, place: number) =>
  Number(rounds[place]?.spots[0]?.kept?.growNum) || place + 1

export const hasBegun = ({ shooting }: Spot) => Number(shooting) > 0
export const isUnderWay = ({ spots }: Round) => spots.some(hasBegun)

/** The store whose slots a spot is booked on. */
export const storeOfSpot = ({ kept }: Spot, { storeId }: OrderHead) => kept?.photoStoreId || storeId || undefined

/** Where the round stands that the order's next booking is about. */
export const nextPlaceOf = (order: Pick<Order, 'head' | 'rounds'>) =>
  Math.max(
    order.rounds.findIndex((_, place) => growNumOf(order, place) === Number(order.head.growNum)),
    0,
  )

export function nextSpotOf(order: Order) {
  const { spots } = order.rounds[nextPlaceOf(order)]!
  const arranged = spots.map((spot) => ({
    spot,
    photographerStatus: spot.shooting ?? 0,
    photographerStartDate: datesOf(spot.booking).start,
  }))
  return meantSpot(arranged)?.spot ?? spots[0]!
}

/** When the customer was to come, of stored appointments that an order has lost since it was loaded. */
export function cancelledBookings(loaded: Order, now: Order) {
  const textOf = ({ booking }: { booking: Booking }) => textOfBooking(booking)
  const kept = linesOf(now, 'spots').filter(isBooked)
  // several spots of a round have one appointment
  const isKept = (spot: Spot) => kept.some((other) => other.id === spot.id || textOf(other) === textOf(spot))
  const gone = linesOf(loaded, 'spots').filter((spot) => isBooked(spot) && !isKept(spot))
  const next = isBooked(loaded.head) && !now.head.booking.day ? [loaded.head] : []
  return [...new Set([...next, ...gone].map(textOf))]
}

/** By which channel the order came; without one of its own, by that of its customer. */
export const ownSourceOf = ({ sourceType, sourceId }: OrderHead) => (sourceType ? String(sourceId) : '')
export const sourceOf = ({ head, customer }: Order) => ownSourceOf(head) || customer.channelId

export const totalOf = (lines: readonly Goods[]) =>
  lines
    .reduce((sum, line) => sum.add(Decimal.mul(line.productPrice || 0, line.productNum || 0)), new Decimal(0))
    .toNumber()

/** A service order costs what its lines cost; a price that was agreed on holds until they come to something else. */
export function priceOf(order: Order) {
  const { seryPrice } = order.head
  if (!isServiceOrder(order)) return seryPrice
  const total = totalOf(linesOf(order, 'services'))
  return total === order.pricedAt && seryPrice !== '' ? Number(seryPrice) : total
}
