import { toRaw } from 'vue'
import type { Booking } from '@/common/slots/slots'
import { copyOf } from '@/core/helpers/copyOf'
import { isAlike } from '@/core/helpers/isAlike'
import { mergeChanges } from '@/core/helpers/mergeChanges'
import { omit } from '@/core/helpers/omit'
import { isServiceOrder, linesOf, priceOf, type Order, type Round } from './order'

// What it takes to save an order whole while colleagues save it too, and on a network that loses answers.

/** How a colleague's changes are named; the rest follows from them, or from what happens to the order. */
const orderLabels: Record<string, string> = {
  'head.serviceTypeId': '服务类型',
  'head.seryId': '套系',
  'head.seryName': '套系',
  'head.seryPrice': '套系价格',
  'head.remark': '订单备注',
  'head.orderClerks': '接单人员',
  'head.orderCreaters': '录单人',
  'head.orderDevelopId': '开发人',
  'head.marryDate': '婚期',
  'head.expectedDay': '预产期',
  'head.shotId': '拍摄类型',
  'head.photoPeoNum': '拍摄人数',
  'head.clothingImages': '服装图片',
  'head.booking': '拍摄预约',
  customer: '客户信息',
  'customer.kept': '',
  babies: '宝宝信息',
  'babies.kept': '',
  rounds: '拍摄内容',
  'rounds.spots.booking': '拍摄预约',
  'rounds.spots.kept': '',
  'rounds.products': '产品',
  'rounds.products.isReceipt': '',
  'rounds.products.kept': '',
  'rounds.services': '服务',
  'rounds.services.kept': '',
  'rounds.services.isReceipt': '',
  'rounds.services.arrearsStatus': '',
}

type Part = Partial<Round> & { id?: number; customerId?: unknown }

/** A round is known by its first spot, and the only one of a service order by being that. */
const idsIn =
  (order: Order) =>
  ({ spots, id, customerId }: Part) => {
    if (spots) return isServiceOrder(order) ? 'services' : spots[0]?.id
    return id ?? customerId
  }

const bookingWords = ({ day, start }: Booking) => `${day} ${start}`.trim()
const wholes = { 'head.booking': bookingWords, 'rounds.spots.booking': bookingWords }
export const mergeWays = (order: Order) => ({ idOf: idsIn(order), whole: Object.keys(wholes) })
/** For `takeInChanges`. */
export const sharingOf = (order: Order) => ({ labels: orderLabels, texts: wholes, idOf: idsIn(order) })

type StoredLine = { id?: number }
const allLines = (order: Order): StoredLine[] => [
  ...linesOf(order, 'spots'),
  ...linesOf(order, 'products'),
  ...linesOf(order, 'services'),
]
const newLines = (order: Order) => allLines(order).filter(({ id }) => !id)
const namesIn = (line: object) => {
  const { scenicId, scenicName, productId, productName } = line as Partial<Record<string, unknown>>
  return [scenicId, scenicName, productId, productName]
}

/** A save without an answer: the order as it was sent, and the lines of the form that were new in it. */
export interface LostSave {
  sent: Order
  lines: StoredLine[]
}
export const lostSaveOf = (order: Order): LostSave => ({
  sent: copyOf(order),
  lines: newLines(order).map((line) => toRaw(line)),
})

/**
 * Whether the order as it is stored by now shows that save. Its new lines then know their ids, also those in the form, and
 * aren't added a second time.
 */
export function hasArrived({ sent, lines }: LostSave, before: Order, now: Order) {
  const known = new Set(allLines(before).map(({ id }) => id))
  const arrivals = allLines(now).filter(({ id }) => !known.has(id))
  for (const [place, line] of newLines(sent).entries()) {
    const found = arrivals.findIndex((arrival) => isAlike(namesIn(arrival), namesIn(line)))
    if (found < 0) continue
    const [arrival] = arrivals.splice(found, 1)
    line.id = arrival!.id
    lines[place]!.id = arrival!.id
  }
  const { changes } = mergeChanges(asTyped(before), asTyped(now), asTyped(sent), mergeWays(now))
  // the next booking follows from the rounds, unless it was changed itself
  return changes.length === 0 && [before, now].some((order) => isAlike(nextBookingOf(order), nextBookingOf(sent)))
}

const nextBookingOf = ({ head: { booking, studioId } }: Order) => [booking.day, booking.start, studioId]

/** What the service keeps beside the page's fields follows its own rules. */
function known<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(known) as Value
  if (typeof value !== 'object' || value === null) return value
  const fields = Object.entries(value).filter(([field]) => field !== 'kept')
  return Object.fromEntries(fields.map(([field, inner]) => [field, known(inner)])) as Value
}

/** It also knows itself when a slot ends, and which round is booked next. */
function asTyped(order: Order) {
  const typed = known({ ...order, head: { ...order.head, seryPrice: String(priceOf(order)) } })
  for (const spot of linesOf(typed, 'spots')) spot.booking = { ...spot.booking, end: '', dayId: '' }
  return {
    ...omit(typed, 'nextPlace', 'pricedAt', 'parentId', 'packageCounts'),
    head: omit(typed.head, 'booking', 'studioId', 'growNum'),
  }
}

/** Lines that a colleague has removed, and the user keeps, are new ones. */
export function forgetRemovedIds(order: Order, now: Order) {
  const known = new Set(allLines(now).map(({ id }) => id))
  for (const line of allLines(order)) if (line.id && !known.has(line.id)) delete line.id
}
