import { toRaw } from 'vue'
import { homeFields, homeText } from '@/common/regions'
import type { Booking } from '@/common/slots/slots'
import { takeInChanges } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isAlike } from '@/core/helpers/isAlike'
import { mergeChanges } from '@/core/helpers/mergeChanges'
import { omit, pick } from '@/core/helpers/omit'
import { hasBegun, linesOf, nextPlaceOf, nextSpotOf, priceOf, type Order, type Round, type Spot } from './order'

// What it takes to save an order whole while colleagues save it too, and on a network that loses answers.

/** What a package brings, and what follows from the rounds: none of it means anything in another one. */
const ofPackage = [
  ...(['seryId', 'seryName', 'seryTypeId', 'seryType', 'seryPrice'] as const),
  ...(['viewOriginal', 'viewPreliminary', 'viewIntensive', 'viewDesign'] as const),
  ...(['serviceTypeId', 'serviceType', 'serviceTypeName'] as const),
]
const ofNextRound = ['booking', 'studioId', 'growNum'] as const
const packageParts = ['package', 'rounds', 'packageCounts', 'pricedAt'] as const
const together = {
  package: packageParts.slice(1),
  customer: ['babies', 'parentId'],
  'customer.home': homeFields,
  'customer.birthday': ['isLunar', 'isLeapMonth'],
  'customer.spouseBirthday': ['isLunar2', 'isLeapMonth2'],
  'babies.babyBirthday': ['isLunar', 'isLeapMonth'],
  'head.marryDate': ['marryIsLunar', 'marryIsLeapMonth'],
  'head.expectedDay': ['expectedIsLunar', 'expectedIsLeapMonth'],
}

/**
 * Every save numbers the rounds anew. Each is known as the one of `was` with which it shares a spot, or without any such, as
 * the one in its place; what was added since, by its first spot.
 */
function withIds({ rounds }: Pick<Order, 'rounds'>, was: Order): (Round & { id?: string | number })[] {
  const formerOf = ({ spots }: Round) =>
    was.rounds.findIndex((former) => former.spots.some(({ id }) => id && spots.some((spot) => spot.id === id)))
  const formers = rounds.map(formerOf)
  return rounds.map((round, place) => {
    const former = formers[place]! < 0 && !formers.includes(place) ? place : formers[place]!
    return { ...round, id: former in was.rounds ? `${former}` : round.spots[0]!.id }
  })
}
const idOf = ({ id, customerId, seryId }: Record<string, unknown>) => id ?? customerId ?? seryId

/**
 * An order as versions of it are compared since it `was` loaded: what belongs together stands side by side. What nobody
 * changes in a form is as it is `stored`.
 */
function comparable(version: Order, was: Order, stored = version) {
  const { head, ...order } = asNow(version, stored)
  const rounds = withIds(order, was)
  return {
    ...order,
    rounds,
    head: omit(head, ...ofPackage, ...ofNextRound),
    package: pick(head, ofPackage),
    next: { ...pick(head, ofNextRound), round: rounds[nextPlaceOf(version)]!.id },
  }
}
type Comparable = ReturnType<typeof comparable>
const orderOf = ({ head, package: sery, next, rounds, ...order }: Comparable): Order => ({
  ...order,
  rounds: rounds.map((round) => omit(round, 'id')),
  head: { ...head, ...sery, ...omit(next, 'round') },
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
  'rounds.kept': '',
  'rounds.spots.booking': '拍摄预约',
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

/** Brings into `mine` what a colleague has made of the order since it was `was`; mine stays where both have changed the same. */
export function mergeOrders(was: Order, mine: Order, theirs: Order) {
  const versionOf = (order: Order) => comparable(order, was)
  const options = { idOf, whole: Object.keys(texts), together }
  return orderOf(mergeChanges(versionOf(was), versionOf(mine), versionOf(theirs), options).merged)
}

const spotIn = (order: Order, { id }: Spot) => linesOf(order, 'spots').find((spot) => spot.id === id)
const withSpots = (order: Order, change: (spot: Spot) => Spot): Order => ({
  ...order,
  rounds: order.rounds.map((round) => ({ ...round, spots: round.spots.map(change) })),
})

/** How far a shooting is, and under which number it stands, nobody changes in a form. */
const asNow = (order: Order, stored: Order) =>
  withSpots(order, (spot) =>
    spot.id ? { ...spot, ...pick(spotIn(stored, spot) ?? spot, ['kept', 'shooting']) } : spot,
  )

const differ = (one: Comparable, other: Comparable, parts: readonly (keyof Comparable)[]) =>
  !isAlike(pick(one, parts), pick(other, parts))
const frameOf = ({ package: { seryId }, rounds }: Comparable) => [seryId, rounds.map(({ id }) => id)]

/**
 * The same before a save, when the user decides. Undefined when the order isn't to be saved now. What was chosen for another
 * order than it is by now `isHeld`: it is shown as it is stored, and chosen again. So is a package where the former one has
 * changed, or a time where another shooting is the next. `keepsPackage`: what is sent can't bring back package and rounds.
 */
export async function takeInOrder(before: Order, own: Order, stored: Order, keepsPackage = false) {
  const versionOf = (order: Order) => comparable(order, before, stored)
  const [was, mine, now] = [versionOf(before), versionOf(own), versionOf(stored)]
  const isShotMeanwhile = linesOf(stored, 'spots').some(
    (spot) => hasBegun(spot) && !hasBegun(spotIn(before, spot) ?? spot) && !spotIn(own, spot),
  )
  const hasOtherPackage = keepsPackage
    ? !isAlike(frameOf(was), frameOf(now))
    : was.package.seryId !== mine.package.seryId && (isShotMeanwhile || differ(was, now, packageParts))
  if (hasOtherPackage) Object.assign(mine, pick(was, packageParts))
  const hasOtherNext = was.next.round !== now.next.round
  const hasOtherTime = hasOtherNext && !isAlike(nextBookingOf(before), nextBookingOf(own))
  if (hasOtherNext) was.next = mine.next = now.next

  // after a save without an answer: the next time stands at its shooting, too, by now
  const isOwnTime = bookingWords(nextSpotOf(before).booking) !== bookingWords(before.head.booking)
  const taken = await takeInChanges({
    was,
    mine,
    read: async () => ({ ok: true, data: now, msg: '' }),
    labels: isOwnTime ? { ...labels, 'rounds.spots.booking': '' } : labels,
    texts,
    together,
    idOf,
  })
  const outdated = [hasOtherPackage && '套系和拍摄内容', hasOtherTime && '拍摄预约'].filter(Boolean).join('、')
  if (taken && outdated) toast.warning(`订单刚有变化，已显示最新的${outdated}，请重新修改`)
  return taken && { was: stored, mine: withShotTimes(orderOf(taken.mine), stored), isHeld: outdated !== '' }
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
  const options = { idOf, whole: ['rounds.spots.booking'] }
  const [was, stored, wanted] = [before, now, sent].map((order) => asTyped(order, before))
  const { changes } = mergeChanges(was, stored, wanted, options)
  // the next booking follows from the rounds, unless it was changed itself
  return changes.length === 0 && [before, now].some((order) => isAlike(nextBookingOf(order), nextBookingOf(sent)))
}

const nextBookingOf = ({ head: { booking, studioId } }: Order) => [booking.day, booking.start, studioId]

/** What the service keeps beside the page's fields follows its own rules. */
export function withoutKept<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(withoutKept) as Value
  if (typeof value !== 'object' || value === null) return value
  const fields = Object.entries(value).filter(([field]) => field !== 'kept')
  return Object.fromEntries(fields.map(([field, inner]) => [field, withoutKept(inner)])) as Value
}

/** It also knows itself when a slot ends, and which round is booked next. */
function asTyped(order: Order, was: Order) {
  const head = { ...order.head, seryPrice: String(priceOf(order)) }
  const typed = withoutKept({ ...order, head, rounds: withIds(order, was) })
  for (const spot of linesOf(typed, 'spots')) {
    spot.booking = { ...spot.booking, end: '', dayId: '' }
    delete spot.shooting
  }
  return {
    ...omit(typed, 'pricedAt', 'parentId', 'packageCounts'),
    head: omit(typed.head, 'booking', 'studioId', 'growNum', 'seryType'), // the type's name: not every service tells it
  }
}

/** Lines that a colleague has removed, and the user keeps, are new ones. */
export function forgetRemovedIds(order: Order, now: Order) {
  const known = new Set(allLines(now).map(({ id }) => id))
  for (const line of allLines(order)) if (line.id && !known.has(line.id)) delete line.id
}
