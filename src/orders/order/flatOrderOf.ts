import { omit } from '@/core/helpers/omit'
import { babyEntry, creatorsAndDevelopers, serviceLine, staffEntries } from './documentOf'
import {
  isBooked,
  linesOf,
  nextSpotOf,
  priceOf,
  type Order,
  type OrderBaby,
  type OrderHead,
  type Product,
  type Spot,
} from './order'
import { removedIds } from './removedIds'

// What the order editors send: the same order under other names, with its codes as texts.

const flatClerksOf = ({ orderClerks }: OrderHead) =>
  staffEntries(orderClerks).map(({ clerkId, clerkName }, place) => ({ clerkId, clerkName, isMaster: place ? 0 : 1 }))

const flatCustomerOf = ({ customer }: Order) => ({
  ...omit(customer, 'relaName'),
  sourceId: customer.channelId,
  customerSex: String(customer.customerSex),
  spouseSex: String(customer.spouseSex),
  isLunar: String(customer.isLunar),
  isLunar2: String(customer.isLunar2),
})

const flatBaby = (baby: OrderBaby) => ({
  ...babyEntry(baby),
  isBorn: String(baby.isBorn),
  babySex: String(baby.babySex),
  isLunar: String(baby.isLunar),
})

const weddingOf = ({ marryDate, marryIsLunar, marryIsLeapMonth }: OrderHead) => ({
  marryDate,
  marryDateLunar: String(marryIsLunar),
  isLeapMonth: marryIsLeapMonth,
})

/** "2026-05-02 10:00:00", or nothing. */
const photographerDateOf = (spot: Spot) =>
  isBooked(spot) ? `${spot.booking.day} ${spot.booking.start}:00`.slice(0, 19) : ''

/** Several slots may begin together. */
const photographerEndOf = (spot: Spot) =>
  isBooked(spot) && spot.booking.end !== spot.booking.start
    ? `${spot.booking.day} ${spot.booking.end}:00`.slice(0, 19)
    : ''

const flatSpot = (spot: Spot, growNum: number) => ({
  ...omit(
    spot,
    'booking',
    'isUrgent',
    'urgentDate',
    'photoSchemeId',
    'photoSchemeName',
    'photographerStatus',
    'photoStoreId',
  ),
  growNum,
  time: spot.booking.start,
  photographerDate: photographerDateOf(spot),
  photographerEndDate: photographerEndOf(spot),
})

const flatProduct = ({ id, pNumber, ...line }: Product) => ({
  ...line,
  detailId: id,
  pnumber: pNumber,
  productNum: Number(line.productNum),
})

const allPhotos = -1
/** The counts of the package: those of its rounds together. */
export function countsOf({ rounds }: Order) {
  const sum = (count: (first: Spot) => number | '') =>
    rounds.reduce((total, { spots }) => total + Number(count(spots[0]!)), 0)
  return {
    originalPhotoNum: sum((first) => first.originalPhotoNum),
    bottomEntryNum: sum((first) => (first.ruDi === allPhotos ? first.originalPhotoNum : first.ruDi)),
    entryNum: sum((first) => first.ruCe),
    refinedNum: sum((first) => first.refinedNum),
    pNumber: sum((first) => first.pNumber),
  }
}

/** For `updateOrderInfo`. Spots, products and services keep their round and their ids. */
export function flatOrderOf(order: Order, loaded: Order) {
  const { head, rounds } = order
  const services = linesOf(order, 'services')
  const moments = services.flatMap((line) => [line.serviceBeginTime, line.serviceEndTime]).filter(Boolean)
  const servers = services.flatMap((line) => staffEntries(line.orderServiceClerks))
  return {
    orderId: head.orderId,
    storeCustomer: flatCustomerOf(order),
    order: {
      orderId: head.orderId,
      storeId: head.storeId,
      createTime: head.createTime,
      orderType: head.serviceType,
      serviceTypeId: head.serviceTypeId,
      seryId: head.seryId,
      seryName: head.seryName,
      seryTypeId: head.seryTypeId,
      seryType: head.seryType,
      seryPrice: priceOf(order),
      remark: head.remark,
      photoPeoNum: head.photoPeoNum,
      channelId: order.customer.channelId,
      viewOriginal: String(head.viewOriginal),
      viewPreliminary: String(head.viewPreliminary),
      viewIntensive: String(head.viewIntensive),
      viewDesign: String(head.viewDesign),
      ...weddingOf(head),
      ...countsOf(order),
      ...creatorsAndDevelopers(head),
      orderClerks: flatClerksOf(head),
      orderServiceClerks: [...new Map(servers.map((person) => [person.clerkId, person])).values()],
      serviceBeginTime: moments.toSorted().at(0) ?? '',
      serviceEndTime: moments.toSorted().at(-1) ?? '',
    },
    babys: order.babies.map(flatBaby),
    orderScenics: rounds.flatMap(({ spots }, place) => spots.map((spot) => flatSpot(spot, place + 1))),
    orderProducts: rounds.map(({ products }, place) => ({
      growNum: place + 1,
      products: products.map(flatProduct),
    })),
    orderServices: rounds.flatMap((round, place) =>
      round.services.map((line) => ({ ...serviceLine(line), growNum: place + 1 })),
    ),
    ...removedIds(loaded, order),
  }
}
export type FlatOrder = ReturnType<typeof flatOrderOf>

/** For `update`: the price and the products alone. */
export function productsPartOf(order: Order, loaded: Order) {
  const { order: orderInfo, orderProducts: productInfo, delDetailIds } = flatOrderOf(order, loaded)
  return { orderInfo, productInfo, delDetailIds }
}
export type ProductsPart = ReturnType<typeof productsPartOf>

/** For `updateOrderArrange`. A slot of the weekly schedule has no `dayId`. */
export function arrangementPartOf(order: Order, loaded: Order) {
  const { head } = order
  const spot = nextSpotOf(order, loaded)
  return {
    orderId: head.orderId,
    growNum: head.growNum,
    photoId: spot.id,
    photographerDate: photographerDateOf(spot),
    photographerEndDate: photographerEndOf(spot),
    dayId: spot.booking.dayId,
    studioId: spot.studioId,
    studioName: spot.studioName,
    orderClerks: flatClerksOf(head),
  }
}
export type ArrangementPart = ReturnType<typeof arrangementPartOf>

/** The names of the chosen customer source and shot type. */
interface Names {
  sourceType?: string
  shotType?: string
}

/** For `updateCustomerInfo`, from the order editor. */
export const customerPartOf = (order: Order, names: Names = {}) => ({
  storeCustomer: flatCustomerOf(order),
  babys: order.babies.map(flatBaby),
  order: {
    ...names,
    orderId: order.head.orderId,
    shotId: order.head.shotId,
    ...creatorsAndDevelopers(order.head),
    orderClerks: flatClerksOf(order.head),
  },
})
export type CustomerPart = ReturnType<typeof customerPartOf>

/** For `updateCustomerInfo`, from the page of customers and order: the two persons as records of their own. */
export function parentsPartOf({ head, customer }: Order, names: Names = {}) {
  const { customerId, province, provinceName, city, cityName, country, countryName, address } = customer
  const first = {
    type: 0,
    relaName: customer.name,
    mobile: customer.mobile,
    birthday: customer.birthday,
    isLunar: String(customer.isLunar),
    isLeapMonth: customer.isLeapMonth,
  }
  const second = {
    type: 1,
    relaName: customer.spouseName,
    mobile: customer.spouseMobile,
    birthday: customer.spouseBirthday,
    isLunar: String(customer.isLunar2),
    isLeapMonth: customer.isLeapMonth2,
  }
  const home = { customerId, province, provinceName, city, cityName, country, countryName, address }
  return {
    parents: [{ ...first, ...home }, ...(second.relaName.trim() || second.mobile.trim() ? [second] : [])],
    order: { ...names, orderId: head.orderId, sourceId: customer.channelId, shotId: head.shotId, ...weddingOf(head) },
  }
}
export type ParentsPart = ReturnType<typeof parentsPartOf>
