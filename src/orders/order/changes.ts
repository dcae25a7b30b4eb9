import { placeSpotRow, removeSpotRow } from '@/common/round-lines/spotRows'
import type { UserInfo } from '@/common/session'
import { copyOf } from '@/core/helpers/copyOf'
import { omit, pick } from '@/core/helpers/omit'
import { productSources } from '@facts/orders'
import type { KnownCustomer, OrderPackage } from './document'
import {
  blankCustomer,
  blankHead,
  blankSpot,
  hasBegun,
  holdsMoney,
  isBooked,
  isServiceOrder,
  isUnderWay,
  roundFields,
  toldCounts,
  wasAddedLater,
  wasBoughtOnTop,
  type ChosenStore,
  type Order,
  type OrderHead,
  type ServiceType,
  type Round,
  type Service,
  type Spot,
} from './order'
import { filled, readBabies, readRounds, staffNamed } from './readOrder'

// The rules by which an order is changed, whichever page does it.

export const typeFields = ({ serviceId, serviceType, serviceName }: ServiceType) => ({
  serviceTypeId: serviceId,
  serviceType,
  serviceTypeName: serviceName,
})
export const typeOf = (head: OrderHead) => pick(head, ['serviceTypeId', 'serviceType', 'serviceTypeName'])

const newSpot = (head: OrderHead): Spot => ({ ...blankSpot(), ...typeOf(head) })
export const newRound = (head: OrderHead): Round => ({ spots: [newSpot(head)], products: [], services: [] })

/** Where an order goes out as a document, a stored line that another round gets is a new one there. */
export const asNewLine = <Line extends { id?: number }>(line: Line) => omit(line, 'id') as Line

/** A new order of the signed-in user; `region` is where the store lies. */
export function newOrder(user: UserInfo, type?: ServiceType, region?: object): Order {
  const { clerkId, clerkName: name, storeId, storeName, storePhone: phone } = user
  const head = {
    ...blankHead(),
    ...(type && typeFields(type)),
    storeId,
    storeName,
    orderClerks: [{ clerkId, name, storeId, phone }],
    orderCreaters: [{ clerkId, name, storeId }],
  }
  return { head, customer: { ...filled(blankCustomer(), region), storeId }, babies: [], rounds: [newRound(head)] }
}

export const forgetPackage = (head: OrderHead) =>
  Object.assign(head, pick(blankHead(), ['seryId', 'seryName', 'seryTypeId', 'seryType', 'seryPrice']))

/**
 * Stored spots that are booked or shot stay, and are about the new places from now on: the appointment, its crew and who
 * shot it hang on them.
 */
function inPlaceOf(former: readonly Spot[], spots: readonly Spot[]): Spot[] {
  const held = former
    .filter((spot) => spot.id && (isBooked(spot) || hasBegun(spot)))
    .toSorted((one, other) => Number(hasBegun(other)) - Number(hasBegun(one)))
  const taken = spots.map((spot, place): Spot => {
    const stored = held[place]
    if (!stored) return spot
    const { id, booking, kept, shooting, studioId, studioName } = stored
    return { ...spot, id, booking, kept, shooting, ...(studioId && { studioId, studioName }) }
  })
  return [...taken, ...held.slice(spots.length).filter(hasBegun)]
}

/**
 * Other rounds take the place of the order's, each with the services that `stays` is true of. A round without a successor
 * goes, unless it was shot or has something that the customer pays for by itself.
 */
export function replaceRounds(
  order: Order,
  successors: Round[],
  stays: (line: Service) => boolean,
  moved: (line: Service) => Service = asNewLine,
) {
  const others: Round[] = []
  for (const [place, former] of order.rounds.entries()) {
    const products = former.products.filter((line) => holdsMoney(line) || wasBoughtOnTop(line))
    const services = former.services.filter((line) => holdsMoney(line) || stays(line))
    const successor = successors[place]
    if (successor) {
      successor.spots = inPlaceOf(former.spots, successor.spots)
      successor.products.push(...products)
      successor.services.push(...services)
    } else if (isUnderWay(former) || products.length || services.some((line) => holdsMoney(line))) {
      others.push({ ...former, products, services })
    } else successors.at(-1)!.services.push(...services.map(moved))
  }
  order.rounds = [...successors, ...others]
}

/** Leaves an order without package, with one empty round and its services. */
function dropPackage(order: Order) {
  forgetPackage(order.head)
  const services = order.rounds.flatMap((round, place) => (place ? round.services.map(asNewLine) : round.services))
  order.rounds = [{ ...newRound(order.head), services }]
}

/** Rounds that followed the order's service type go on doing so. A service order has no package. */
export function changeServiceType(order: Order, type: ServiceType) {
  const before = order.head.serviceTypeId
  const wasServiceOrder = isServiceOrder(order)
  Object.assign(order.head, typeFields(type))
  if (wasServiceOrder !== isServiceOrder(order)) return dropPackage(order)
  for (const spot of order.rounds.flatMap(({ spots }) => spots)) {
    if (!spot.serviceTypeId || spot.serviceTypeId === before) Object.assign(spot, typeFields(type))
  }
}

/**
 * The order gets the package's name, price, rights and rounds, with `keepsRights` not the rights. What the customer has
 * paid for, or has ordered after the order was opened, never came with a package and stays; with `keepsServices` all
 * services do.
 */
export function takePackage(
  order: Order,
  seryId: number,
  offer: OrderPackage,
  { keepsRights = false, keepsServices = false } = {},
) {
  const { head } = order
  const rights = keepsRights ? [] : (['viewOriginal', 'viewPreliminary', 'viewIntensive', 'viewDesign'] as const)
  Object.assign(head, filled(pick(blankHead(), ['seryName', 'seryPrice', 'seryTypeId', ...rights]), offer), { seryId })

  const rounds = readRounds({
    orderGrowScenics: offer.seryGrowScenics?.map(({ growNum, seryScenics }) => ({
      growNum,
      orderScenics: seryScenics,
    })),
    orderGrowProducts: offer.seryGrowProducts?.map(({ growNum, seryProducts }) => ({
      growNum,
      products: seryProducts,
    })),
    orderGrowServices: offer.seryGrowServiceProducts?.map((entry) => ({
      growNum: entry.growNum,
      orderServices: keepsServices ? [] : entry.seryServiceProducts,
    })),
  }).map(({ spots, products, services }): Round => ({
    spots: spots.map((spot) => ({ ...asNewLine(spot), ...typeOf(head), booking: blankSpot().booking })),
    products: products.map((line) => ({
      ...asNewLine(line),
      source: productSources.ofPackage,
      productNum: line.productNum || 1,
    })),
    services: services.map((line) => ({ ...asNewLine(line), source: 1, moneyAffiliation: 1 })),
  }))
  order.packageCounts = toldCounts(offer)
  // those that all stay are the stored ones in another round, too: a billing form that doesn't show them sends none anew
  if (keepsServices) replaceRounds(order, rounds, Boolean, (line) => line)
  else replaceRounds(order, rounds, wasAddedLater)
}

/** Another store has service types and packages of its own, and channels for whom it gets to know. */
export function changeStore(order: Order, store: ChosenStore, type?: ServiceType) {
  if (type) changeServiceType(order, type)
  forgetPackage(order.head)
  if (!order.customer.customerId) order.customer.channelId = ''
  Object.assign(order.head, store)
}

const spotOf = (chosen: { id: number }) => ({
  ...filled(pick(blankSpot(), ['scenicName', 'scenicType', 'type', 'level', 'scenicPrice']), chosen),
  scenicId: chosen.id,
})

/** Puts a spot of the store into a row, or where that has one, into a new row of the round. */
export function addSpot({ spots }: Round, row: Spot, chosen: { id: number }) {
  placeSpotRow(spots, row, spotOf(chosen), { ...blankSpot(), ...pick(spots[0]!, roundFields) })
}

/** A spot of the store as a further round. */
export function addRoundAt(order: Order, chosen: { id: number }) {
  const round = newRound(order.head)
  addSpot(round, round.spots[0]!, chosen)
  order.rounds.push(round)
}

/** The round keeps its counts, and its other spots. */
export function removeSpot({ spots }: Round, row: Spot) {
  if (spots.length > 1) removeSpotRow(spots, row, roundFields)
  else spots[0] = { ...blankSpot(), ...pick(row, roundFields) }
}

/** With its products and services, which keep their ids. */
export function moveRound({ rounds }: Order, from: number, to: number) {
  rounds.splice(to, 0, ...rounds.splice(from, 1))
}

const dueDate = ['expectedDay', 'expectedIsLunar', 'expectedIsLeapMonth'] as const
const datesOfCustomer = [...(['marryDate', 'marryIsLunar', 'marryIsLeapMonth'] as const), ...dueDate]

/**
 * The order is for a customer whom the store knows: a father who comes again is still the father. A wedding date that the
 * store doesn't know stays, unless it came with another one.
 */
export function takeCustomer(order: Order, known: KnownCustomer, dateOwner: number | '' = '') {
  const { head, customer } = order
  const { storeId, customerSex, spouseSex } = customer
  order.customer = { ...filled({ ...blankCustomer(), customerSex, spouseSex }, known), storeId }
  order.babies = readBabies(known.babys)
  const isOthers = dateOwner !== '' && dateOwner !== known.customerId
  const dates = known.marryDate || isOthers ? datesOfCustomer : dueDate
  Object.assign(head, filled(pick(blankHead(), dates), known))
  head.orderDevelopId = staffNamed(known.developId, known.developName)
}

/** The order is its own customer's again, as it is stored. What is `inHead` comes with a customer in the billing form only. */
export function takeBack(order: Order, stored: Order, inHead: boolean) {
  const { head, customer, babies, parentId } = copyOf(stored)
  // the dates first: with a new customer, `useKnownCustomer` notes that the wedding date there is theirs
  if (inHead) Object.assign(order.head, pick(head, [...datesOfCustomer, 'orderDevelopId']))
  Object.assign(order, { customer, babies, parentId })
}
