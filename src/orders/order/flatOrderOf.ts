import { signedInUser } from '@/common/session'
import type { Booking } from '@/common/slots/slots'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import {
  babyEntry,
  creatorsAndDevelopers,
  headEntry,
  repeatedOf,
  serviceLine,
  spotRow,
  staffEntries,
  whole,
} from './documentOf'
import {
  hasOneProductList,
  isServiceOrder,
  linesOf,
  ownSourceOf,
  sourceOf,
  type Order,
  type OrderBaby,
  type OrderHead,
  type Product,
  type Spot,
} from './order'
import { removedIds } from './removedIds'

// What the order editors send: the same order under other names, with its codes as texts.

const flatClerksOf = ({ orderClerks }: OrderHead) =>
  orderClerks.map(({ clerkId, name }, place) => ({ clerkId, clerkName: name, isMaster: place ? 0 : 1 }))

const flatCustomerOf = (order: Order) => ({
  ...whole(order.customer),
  // whatever store has the customer
  storeId: signedInUser().storeId,
  sourceId: sourceOf(order),
  customerSex: String(order.customer.customerSex),
  spouseSex: String(order.customer.spouseSex),
  isLunar: String(order.customer.isLunar),
  isLunar2: String(order.customer.isLunar2),
})

const flatBaby = (baby: OrderBaby) => ({
  ...babyEntry(baby),
  isBorn: String(baby.isBorn),
  babySex: String(baby.babySex),
  isLunar: String(baby.isLunar),
})

/** "2026-05-02 10:00:00", or nothing. Several slots may begin together, so an end of its own is told, too. */
function momentsOf({ day, start, end }: Booking) {
  const momentAt = (clock: string) => (day && clock ? `${day} ${clock}:00`.slice(0, 19) : '')
  return { photographerDate: momentAt(start), photographerEndDate: end === start ? '' : momentAt(end) }
}

const flatSpot = (spot: Spot, growNum: number) => ({
  ...spotRow(spot, growNum),
  time: spot.booking.start,
  ...momentsOf(spot.booking),
})

/** In a single list of products the service knows price and size by names of their own. */
const flatProduct = ({ id, ...line }: Product, isInSingleList: boolean) => ({
  discountUnitPrice: isInSingleList ? line.productPrice : undefined,
  ...whole(line),
  pNumber: isInSingleList ? line.pNumber : undefined,
  detailId: id,
  pnumber: line.pNumber,
  productNum: Number(line.productNum),
})

/** When and by whom the order's services are done, all in all. */
function servedIn(order: Order) {
  const services = linesOf(order, 'services')
  const moments = services
    .flatMap((line) => [line.serviceBeginTime, line.serviceEndTime])
    .filter(Boolean)
    .toSorted()
  const staff = services.flatMap((line) => staffEntries(line.orderServiceClerks))
  return {
    orderServiceClerks: [...new Map(staff.map((person) => [person.clerkId, person])).values()],
    serviceBeginTime: moments.at(0) ?? '',
    serviceEndTime: moments.at(-1) ?? '',
  }
}

/** For `updateOrderInfo`. Spots, products and services keep their round and their ids. */
export function flatOrderOf(order: Order, loaded: Order) {
  const { head, rounds } = order
  const isService = isServiceOrder(order)
  const { delServiceIds, ...removed } = removedIds(loaded, order)
  return {
    orderId: head.orderId,
    storeCustomer: flatCustomerOf(order),
    order: {
      ...headEntry(order),
      // the next booking is saved by itself
      studioId: undefined,
      photographerDate: undefined,
      dayId: undefined,
      ...repeatedOf(head),
      channelId: order.customer.channelId,
      viewOriginal: String(head.viewOriginal),
      viewPreliminary: String(head.viewPreliminary),
      viewIntensive: String(head.viewIntensive),
      viewDesign: String(head.viewDesign),
      ...(!isEqual(servedIn(order), servedIn(loaded)) && servedIn(order)),
      orderClerks: flatClerksOf(head),
    },
    // nobody is photographed for a service order
    ...(!isService && {
      babys: order.babies.map(flatBaby),
      orderScenics: rounds.flatMap(({ spots }, place) => spots.map((spot) => flatSpot(spot, place + 1))),
    }),
    orderProducts: rounds.map(({ products }, place) => ({
      growNum: place + 1,
      products: products.map((line) => flatProduct(line, hasOneProductList(head))),
    })),
    orderServices: rounds.flatMap((round, place) =>
      round.services.map((line) => ({ ...serviceLine(line), growNum: place + 1 })),
    ),
    delServiceIds,
    ...(!isService && removed),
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
export const arrangementPartOf = ({ head }: Order, studioName: string) => ({
  orderId: head.orderId,
  growNum: head.growNum,
  ...momentsOf(head.booking),
  dayId: head.booking.dayId,
  studioId: head.studioId,
  studioName,
  orderClerks: flatClerksOf(head),
})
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
export function parentsPartOf({ head, customer, parentId }: Order, names: Names = {}) {
  const customerId = parentId ?? customer.customerId
  const { province, provinceName, city, cityName, country, countryName, address } = customer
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
    order: {
      ...names,
      orderId: head.orderId,
      sourceId: ownSourceOf(head),
      shotId: head.shotId,
      marryDate: head.marryDate,
      ...omit(repeatedOf(head), 'orderType'),
    },
  }
}
export type ParentsPart = ReturnType<typeof parentsPartOf>
