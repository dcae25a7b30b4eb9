import { toRaw } from 'vue'
import { homeFields, homeText } from '@/common/regions'
import type { Booking } from '@/common/slots/slots'
import { takeInChanges } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isAlike } from '@/core/helpers/isAlike'
import { mergeChanges } from '@/core/helpers/mergeChanges'
import { omit, pick } from '@/core/helpers/omit'
import { mapData, type CallResult } from '@/core/request'
import { inPlaceOf } from './changes'
import {
  hasBegun,
  isBooked,
  isServiceOrder,
  linesOf,
  nextSpotOf,
  priceOf,
  type Order,
  type Round,
  type Spot,
} from './order'

// What it takes to save an order whole while colleagues save it too, and on a network that loses answers.

/** What a package brings, and what follows from the rounds: none of it means anything in another one. */
const ofPackage = [
  ...(['seryId', 'seryName', 'seryTypeId', 'seryType', 'seryPrice'] as const),
  ...(['viewOriginal', 'viewPreliminary', 'viewIntensive', 'viewDesign'] as const),
  ...(['serviceTypeId', 'serviceType', 'serviceTypeName'] as const),
]
const ofNextRound = ['booking', 'studioId', 'growNum'] as const
const together = {
  package: ['rounds', 'packageCounts', 'nextPlace', 'pricedAt'],
  customer: ['babies', 'parentId'],
  'customer.home': homeFields,
  'customer.birthday': ['isLunar', 'isLeapMonth'],
  'customer.spouseBirthday': ['isLunar2', 'isLeapMonth2'],
  'babies.babyBirthday': ['isLunar', 'isLeapMonth'],
  'head.marryDate': ['marryIsLunar', 'marryIsLeapMonth'],
  'head.expectedDay': ['expectedIsLunar', 'expectedIsLeapMonth'],
}

/** An order as two versions of it are compared: what belongs together stands side by side. */
const comparable = ({ head, ...order }: Order) => ({
  ...order,
  head: omit(head, ...ofPackage, ...ofNextRound),
  package: pick(head, ofPackage),
  next: pick(head, ofNextRound),
})
type Comparable = ReturnType<typeof comparable>
const orderOf = ({ head, package: sery, next, ...order }: Comparable): Order => ({
  ...order,
  head: { ...head, ...sery, ...next },
})

/** How a colleague's changes are named; the rest follows from them, or from what happens to the order. */
const labels: Record<string, string> = {
  'head.remark': '订单备注',
  'head.orderClerks': '接单人员',
  'head.orderCreaters': '录单人',
  'head.orderDevelopId': '开发人',
  'head.marryDate': '婚期',
  'head.expectedDay': '预产期',
  'head.shotId': '拍摄类型',
  'head.photoPeoNum': '拍摄人数',
  'head.clothingImages': '服装图片',
  package: '套系',
  'package.serviceTypeId': '服务类型',
  'package.seryPrice': '套系价格',
  'next.booking': '拍摄预约',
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

const bookingWords = ({ day, start }: Booking) => `${day} ${start}`.trim()
const texts = { 'next.booking': bookingWords, 'rounds.spots.booking': bookingWords, 'customer.home': homeText }

type Part = Partial<Round> & { id?: number; customerId?: unknown; seryId?: unknown }

/** A stored round is known by its number, and the only one of a service order by being that. */
const idsIn =
  (order: Order) =>
  ({ spots, id, customerId, seryId }: Part) => {
    if (!spots) return id ?? customerId ?? seryId
    return isServiceOrder(order) ? 'services' : (spots.find(({ kept }) => kept?.growNum)?.kept!.growNum ?? spots[0]?.id)
  }

/** Brings into `mine` what a colleague has made of the order since it was `was`; mine stays where both have changed the same. */
export const mergeOrders = (was: Order, mine: Order, theirs: Order) =>
  orderOf(
    mergeChanges(comparable(was), comparable(mine), comparable(theirs), {
      idOf: idsIn(was),
      whole: Object.keys(texts),
      together,
    }).merged,
  )

const spotIn = (order: Order, { id }: Spot) => linesOf(order, 'spots').find((spot) => spot.id === id)
const withSpots = (order: Order, change: (spot: Spot) => Spot): Order => ({
  ...order,
  rounds: order.rounds.map((round) => ({ ...round, spots: round.spots.map(change) })),
})

/** How far a shooting is, nobody changes in a form: whoever removes one that took place is asked before the save. */
const withStates = (order: Order, stored: Order) =>
  withSpots(order, (spot) => (spot.id ? { ...spot, shooting: spotIn(stored, spot)?.shooting } : spot))

const arrangementOf = (spot: Spot) => pick(spot, ['booking', 'studioId', 'studioName'])

/**
 * As if the times that a colleague has booked meanwhile had been there already, but for those that the user has changed, too:
 * there the merge asks.
 */
function withTimes(order: Order, was: Order, mine: Order, stored: Order): Order {
  function timed(spot: Spot): Spot {
    const [before, own, now] = [was, mine, stored].map((version) => spotIn(version, spot))
    if (!before || !now) return spot
    const { kept } = now
    const [known, chosen, booked] = [before, own, now].map((one) => one && arrangementOf(one))
    if (isAlike(booked, known)) return { ...spot, kept }
    const isChosen = own ? !isAlike(chosen, known) && !isAlike(chosen, booked) : isBooked(before)
    return isChosen ? spot : { ...spot, ...booked, kept }
  }
  function isNewTime(spot: Spot) {
    const before = spotIn(was, spot)
    return before && !isBooked(before) && !spotIn(order, spot)
  }
  const rounds = order.rounds.map((round, place) => {
    const free = round.spots.filter(({ id }) => !id)
    const filled = inPlaceOf(stored.rounds[place]?.spots.filter(isNewTime) ?? [], free)
    return { ...round, spots: [...round.spots.map((spot) => (spot.id ? timed(spot) : filled.shift()!)), ...filled] }
  })
  return { ...order, rounds }
}

/**
 * The same before a save, when the user decides. Undefined when the order isn't to be saved now. Another package takes over
 * the times of the one before, whoever has booked them.
 */
export async function takeInOrder(before: Order, own: Order, stored: CallResult<Order>) {
  const asNow = (order: Order) => (stored.ok ? withStates(order, stored.data) : order)
  const [was, mine] = [asNow(before), asNow(own)]
  const isExchanged = stored.ok && mine.head.seryId !== was.head.seryId
  const timed = (order: Order) => comparable(isExchanged ? withTimes(order, was, mine, stored.data) : order)
  const taken = await takeInChanges({
    was: timed(was),
    mine: timed(mine),
    read: async () => mapData(stored, comparable),
    labels,
    texts,
    together,
    idOf: idsIn(was),
  })
  return taken && { was: orderOf(taken.was), mine: withShotTimes(orderOf(taken.mine), orderOf(taken.was)) }
}

/** Whoever was at a shooting is paid for it: what took place while the form stood open keeps its time. */
function withShotTimes(order: Order, stored: Order): Order {
  const shot = linesOf(stored, 'spots').filter(hasBegun)
  const isMoved = ({ id, booking }: Spot) => shot.some((spot) => spot.id === id && !isAlike(spot.booking, booking))
  const next = hasBegun(nextSpotOf(stored)) ? stored.head : order.head
  if (!linesOf(order, 'spots').some(isMoved) && isAlike(order.head.booking, next.booking)) return order
  toast.info('订单已拍摄，拍摄时间保持不变', { isCarriedOn: true })
  const timed = (spot: Spot) => ({ ...spot, booking: shot.find(({ id }) => id === spot.id)?.booking ?? spot.booking })
  return withSpots({ ...order, head: { ...order.head, booking: next.booking } }, timed)
}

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
  const options = { idOf: idsIn(now), whole: ['rounds.spots.booking'] }
  const { changes } = mergeChanges(asTyped(before), asTyped(now), asTyped(sent), options)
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
  for (const spot of linesOf(typed, 'spots')) {
    spot.booking = { ...spot.booking, end: '', dayId: '' }
    delete spot.shooting
  }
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
