import { serviceOrderKind } from '@/common/order-lists/codes'
import { bookingOf } from '@/common/slots/slots'
import { idFrom } from '@/core/helpers/numbers'
import type {
  DocumentHead,
  DocumentProduct,
  DocumentService,
  DocumentSpot,
  OrderDocument,
  StaffEntry,
  StoredDocument,
  Wire,
} from './document'
import {
  blankBaby,
  blankCustomer,
  blankHead,
  blankProduct,
  blankService,
  blankSpot,
  totalOf,
  type Order,
  type OrderHead,
  type OrderBaby,
  type Product,
  type Service,
  type Round,
  type Spot,
  type Staff,
} from './order'

type Blank = ReturnType<
  typeof blankHead | typeof blankCustomer | typeof blankSpot | typeof blankProduct | typeof blankService
>
type NumberIn<Record> = Record extends unknown
  ? { [Field in keyof Record]: '' | number extends Record[Field] ? Field : never }[keyof Record]
  : never

/** Numbers of which a blank record has none: there it holds an empty text. Only to a spot is `pNumber` a number. */
const numbers: { [Field in Exclude<NumberIn<Blank>, 'pNumber'>]: true } = {
  orderId: true,
  storeId: true,
  serviceType: true,
  serviceTypeId: true,
  seryId: true,
  seryTypeId: true,
  shotId: true,
  photoPeoNum: true,
  sourceId: true,
  growNum: true,
  studioId: true,
  customerId: true,
  promoterId: true,
  province: true,
  city: true,
  country: true,
  scenicId: true,
  scenicPrice: true,
  styleGroups: true,
  clothGroups: true,
  clothNum: true,
  originalPhotoNum: true,
  ruDi: true,
  ruCe: true,
  refinedNum: true,
  photoSchemeId: true,
  productId: true,
  productPrice: true,
  productNum: true,
  productTypeId: true,
}

/** The plain fields of `blank` with the values that a service gave, each in the form that the model has for it. */
export function filled<Record extends object>(blank: Record, given: object | null | undefined): Record {
  const entries = Object.entries(blank).map(([field, empty]: [string, unknown]) => {
    const value = (given as { [field: string]: string | number | boolean | null } | undefined)?.[field] ?? ''
    if (value === '' || typeof empty === 'object') return [field, empty]
    if (typeof empty === 'boolean') return [field, value === 'true' || Number(value) === 1]
    if (typeof empty === 'string' && !(field in numbers)) return [field, String(value)]
    return [field, Number.isNaN(Number(value)) ? empty : idFrom(value)]
  })
  return Object.fromEntries(entries) as Record
}

/** What the service tells beyond the `known` fields. */
function beyond(known: readonly string[], given: object | null | undefined) {
  const kept = Object.entries(given ?? {}).filter(([field]) => !known.includes(field))
  return kept.length > 0 && { kept: Object.fromEntries(kept) as object }
}

/** A stored record, whole. `otherNames` are those under which the service repeats what the page knows and may change. */
const read = <Record extends object>(blank: Record, given: object | null | undefined, ...otherNames: string[]) => ({
  ...filled(blank, given),
  ...beyond([...Object.keys(blank), ...otherNames], given),
})

const idOf = ({ id }: { id?: unknown }) => (id ? { id: idFrom(id) } : {})

const readStaff = (entries: StaffEntry[] | null | undefined): Staff[] =>
  (entries ?? []).map((entry) => ({
    clerkId: entry.clerkId,
    name: entry.clerkName ?? entry.name ?? '',
    ...(entry.storeId && { storeId: entry.storeId }),
    ...(entry.phone && { phone: entry.phone }),
    ...beyond(['clerkId', 'clerkName', 'name', 'storeId', 'phone', 'isMaster'], entry),
  }))

/** Older records name one person in place of a list. */
export const staffNamed = (clerkId?: number | '' | null, name?: string | null): Staff[] =>
  clerkId ? [{ clerkId, name: name ?? '' }] : []

export const readBabies = (babies: Wire<OrderBaby>[] | null | undefined) =>
  (babies ?? []).map((baby) => read(blankBaby(), baby))

function readSpot(row: DocumentSpot): Spot {
  const start = row.photographerStartDate ?? ''
  const booking = bookingOf(start, row.photographerEndDate || start, row.dayId)
  return {
    ...read(blankSpot(), row, 'id', 'pnumber'),
    ...idOf(row),
    ...((row.photographerStatus ?? '') !== '' && { shooting: row.photographerStatus! }),
    pNumber: row.pNumber === 0 ? 0 : Number(row.pNumber) || '',
    // a draft may have a day that still waits for its time
    booking: { ...booking, day: booking.day || (row.startDate ?? '') },
  }
}

export const readProduct = (row: DocumentProduct): Product => ({
  ...read(blankProduct(), row, 'id', 'growNum', 'detailId', 'pnumber', 'num'),
  ...idOf(row),
})

export function readService(row: DocumentService): Service {
  const line = read(blankService(), row, 'id', 'growNum', 'pnumber', 'num')
  const period = row.serviceDateArr?.length ? row.serviceDateArr : [line.serviceBeginTime, line.serviceEndTime]
  const [begin, end] = period
  const toMinutes = (moment = '') => moment.slice(0, 16)
  return {
    ...line,
    ...idOf(row),
    ...(begin && { kept: { ...line.kept, serviceDateArr: period } }),
    productTypeName: line.productTypeName || (row.productType ?? ''),
    orderServiceClerks: readStaff(row.orderServiceClerks),
    serviceBeginTime: toMinutes(begin),
    serviceEndTime: toMinutes(end),
    arrearsStatus: typeof row.arrears === 'number' && row.arrears < totalOf([line]),
  }
}

type Lists = Pick<OrderDocument, 'orderGrowScenics' | 'orderGrowProducts' | 'orderGrowServices'>

/** A round is where spots are; a service order may have none. */
function roundNumbers({ orderGrowScenics, orderGrowProducts, orderGrowServices }: Lists) {
  const lists = orderGrowScenics?.length ? [orderGrowScenics] : [orderGrowProducts, orderGrowServices]
  const numbers = lists.flatMap((list) => (list ?? []).map(({ growNum }) => Number(growNum)))
  return [...new Set(numbers.length ? numbers : [1])].toSorted((one, other) => one - other)
}

/** The three lists may come in any order. */
export function readRounds(lists: Lists): Round[] {
  const { orderGrowScenics, orderGrowProducts, orderGrowServices } = lists
  return roundNumbers(lists).map((number) => {
    const own = <Entry extends { growNum: number }>(list: Entry[] | null | undefined) =>
      (list ?? []).filter(({ growNum }) => Number(growNum) === number)
    const entries = { spots: own(orderGrowScenics), products: own(orderGrowProducts), services: own(orderGrowServices) }
    const spots = entries.spots.flatMap(({ orderScenics }) => orderScenics ?? [])
    const known = ['growNum', 'timeName', 'orderId', 'orderScenics', 'products', 'orderServices']
    const kept = Object.entries(entries).flatMap(([kind, [entry]]) => {
      const more = beyond(known, entry)
      return more ? [[kind, more.kept] as const] : []
    })
    return {
      spots: spots.length ? spots.map(readSpot) : [blankSpot()],
      products: entries.products.flatMap(({ products }) => (products ?? []).map(readProduct)),
      services: entries.services.flatMap(({ orderServices }) => (orderServices ?? []).map(readService)),
      ...(kept.length > 0 && { kept: Object.fromEntries(kept) }),
    }
  })
}

/** The second row is what a reply tells once more, in the flat form of the order. */
const knownParts = `order storeCustomer babys shotId orderGrowScenics orderGrowProducts orderGrowServices
  parents orderScenics orderProducts orderServices products
  provincesValueMother delScenicIds delDetailIds delServiceIds`.split(/\s+/)

/** The order tells only when its next booking begins; the spot that is meant knows its end. */
function nextBookingOf({ photographerDate, dayId }: DocumentHead, rounds: Round[]) {
  const booking = bookingOf(photographerDate, photographerDate, dayId)
  const isMeant = (spot: Spot) => spot.booking.day === booking.day && spot.booking.start === booking.start
  const spot = booking.day && rounds.flatMap(({ spots }) => spots).find(isMeant)
  return spot ? { ...booking, end: spot.booking.end } : booking
}

function readHead({ order = {}, shotId }: StoredDocument, rounds: Round[]): OrderHead {
  const { marryIsLunar = order.marryDateLunar, marryIsLeapMonth = order.isLeapMonth } = order
  const listOr = (list: StaffEntry[] | null | undefined, single: Staff[]) => (list?.length ? readStaff(list) : single)
  const given = { ...order, marryIsLunar, marryIsLeapMonth, shotId: shotId ?? order.shotId }
  return {
    ...read(blankHead(), given, 'orderType', 'marryDateLunar', 'isLeapMonth'),
    booking: nextBookingOf(order, rounds),
    orderClerks: readStaff(order.orderClerks),
    orderCreaters: listOr(order.orderCreaters, staffNamed(order.createrId, order.createrName)),
    orderDevelopId: listOr(order.orderDevelopId, staffNamed(order.developId, order.developer)),
    clothingImages: order.clothingImages ?? [],
  }
}

/** A stored order or a draft as the pages hold it. */
export function readOrder(document: StoredDocument): Order {
  const { order = {}, storeCustomer, parents } = document
  const rounds = readRounds(document)
  const parentId = parents?.[0]?.customerId
  return {
    head: readHead(document, rounds),
    customer: read(blankCustomer(), storeCustomer),
    babies: readBabies(document.babys),
    rounds,
    ...(Number(order.serviceType) === serviceOrderKind && {
      pricedAt: totalOf(rounds.flatMap(({ services }) => services)),
    }),
    ...(parentId && { parentId }),
    ...beyond(knownParts, document),
  }
}
