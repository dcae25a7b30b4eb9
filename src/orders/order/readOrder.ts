import { serviceOrderKind } from '@/common/order-lists/codes'
import { bookingOf } from '@/common/slots/slots'
import type { DocumentProduct, DocumentService, DocumentSpot, OrderDocument, StaffEntry, Wire } from './document'
import {
  blankBaby,
  blankCustomer,
  blankHead,
  blankProduct,
  blankService,
  blankSpot,
  totalOf,
  type Order,
  type OrderBaby,
  type Product,
  type Service,
  type Round,
  type Spot,
  type Staff,
} from './order'

/** Fields that are numbers although a blank record has none. */
const isNumeric = (field: string) =>
  /Id$|Num$|Groups$|^(serviceType|scenicPrice|productPrice|ruDi|ruCe|province|city|country)$/.test(field) &&
  !['orderNum', 'channelId'].includes(field)

/** The plain fields of `blank` with the values that a service gave, each in the form that the model has for it. */
export function filled<Record extends object>(blank: Record, given: object | null | undefined): Record {
  const entries = Object.entries(blank).map(([field, empty]: [string, unknown]) => {
    const value = (given as { [field: string]: string | number | boolean | null } | undefined)?.[field] ?? ''
    if (value === '' || typeof empty === 'object') return [field, empty]
    if (typeof empty === 'boolean') return [field, value === 'true' || Number(value) === 1]
    if (typeof empty === 'string' && !isNumeric(field)) return [field, String(value)]
    return [field, Number.isNaN(Number(value)) ? empty : Number(value)]
  })
  return Object.fromEntries(entries) as Record
}

const idOf = ({ id }: { id?: unknown }) => (id ? { id: Number(id) } : {})

const readStaff = (entries: StaffEntry[] | null | undefined): Staff[] =>
  (entries ?? []).map(({ clerkId, clerkName, name, storeId, phone }) => ({
    clerkId,
    name: clerkName ?? name ?? '',
    ...(storeId && { storeId }),
    ...(phone && { phone }),
  }))

/** Older records name one person in place of a list. */
export const staffNamed = (clerkId?: number | '' | null, name?: string | null): Staff[] =>
  clerkId ? [{ clerkId, name: name ?? '' }] : []

export const readBabies = (babies: Wire<OrderBaby>[] | null | undefined) =>
  (babies ?? []).map((baby) => filled(blankBaby(), baby))

function readSpot(row: DocumentSpot): Spot {
  const start = row.photographerStartDate ?? ''
  const booking = bookingOf(start, row.photographerEndDate || start)
  return {
    ...filled(blankSpot(), row),
    ...idOf(row),
    pNumber: row.pNumber === 0 ? 0 : Number(row.pNumber) || '',
    // a draft may have a day that still waits for its time
    booking: { ...booking, day: booking.day || (row.startDate ?? ''), dayId: row.dayId ?? '' },
  }
}

export const readProduct = (row: DocumentProduct): Product => ({ ...filled(blankProduct(), row), ...idOf(row) })

export function readService(row: DocumentService): Service {
  const line = filled(blankService(), row)
  const [begin, end] = row.serviceDateArr?.length ? row.serviceDateArr : [line.serviceBeginTime, line.serviceEndTime]
  const toMinutes = (moment = '') => moment.slice(0, 16)
  return {
    ...line,
    ...idOf(row),
    productTypeName: line.productTypeName || (row.productType ?? ''),
    orderServiceClerks: readStaff(row.orderServiceClerks),
    serviceBeginTime: toMinutes(begin),
    serviceEndTime: toMinutes(end),
    arrearsStatus: typeof row.arrears === 'number' && row.arrears < totalOf([line]),
  }
}

type Lists = Pick<OrderDocument, 'orderGrowScenics' | 'orderGrowProducts' | 'orderGrowServices'>

function roundNumbers({ orderGrowScenics, orderGrowProducts, orderGrowServices }: Lists) {
  const numbers = [orderGrowScenics, orderGrowProducts, orderGrowServices].flatMap((list) =>
    (list ?? []).map(({ growNum }) => Number(growNum)),
  )
  return [...new Set(numbers.length ? numbers : [1])].toSorted((one, other) => one - other)
}

/** The three lists may come in any order, and each may lack rounds that the others have. */
export function readRounds(lists: Lists): Round[] {
  const { orderGrowScenics, orderGrowProducts, orderGrowServices } = lists
  return roundNumbers(lists).map((number) => {
    const own = <Entry extends { growNum: number }>(list: Entry[] | null | undefined) =>
      (list ?? []).filter(({ growNum }) => Number(growNum) === number)
    const spots = own(orderGrowScenics).flatMap(({ orderScenics }) => orderScenics ?? [])
    return {
      spots: spots.length ? spots.map(readSpot) : [blankSpot()],
      products: own(orderGrowProducts).flatMap(({ products }) => (products ?? []).map(readProduct)),
      services: own(orderGrowServices).flatMap(({ orderServices }) => (orderServices ?? []).map(readService)),
    }
  })
}

/** A stored order or a draft as the pages hold it. */
export function readOrder(document: OrderDocument): Order {
  const { order = {}, storeCustomer } = document
  const nextPlace = roundNumbers(document).indexOf(Number(order.growNum))
  const listOr = (list: StaffEntry[] | null | undefined, single: Staff[]) => (list?.length ? readStaff(list) : single)
  const rounds = readRounds(document)
  const isPricedByLines = Number(order.serviceType) === serviceOrderKind && rounds[0]!.services.length > 0
  return {
    head: {
      ...filled(blankHead(), { ...order, shotId: document.shotId ?? order.shotId }),
      ...(isPricedByLines && { seryPrice: '' }),
      orderClerks: readStaff(order.orderClerks),
      orderCreaters: listOr(order.orderCreaters, staffNamed(order.createrId, order.createrName)),
      orderDevelopId: listOr(order.orderDevelopId, staffNamed(order.developId, order.developer)),
      clothingImages: order.clothingImages ?? [],
    },
    customer: filled(blankCustomer(), storeCustomer),
    babies: readBabies(document.babys),
    ...(nextPlace > 0 && { nextPlace }),
    rounds,
  }
}
