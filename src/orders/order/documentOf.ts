import { omit } from '@/core/helpers/omit'
import { allPhotos } from '@facts/codes'
import type { DocumentService, OrderDocument } from './document'
import {
  asksFor,
  babyCodes,
  isBooked,
  isServiceOrder,
  namesOf,
  priceOf,
  type LineKind,
  type Order,
  type OrderBaby,
  type OrderHead,
  type OrderParts,
  type Service,
  type Spot,
  type Staff,
} from './order'
import { removedIds } from './removedIds'

/** A record as it is sent: what the service had told of it, with the changes of the page. */
export const whole = <Record extends { kept?: object }>(record: Record) => {
  const { kept, ...known } = record
  return { ...kept, ...known }
}

export const staffEntries = (staff: Staff[]) => staff.map((person) => ({ ...whole(person), clerkName: person.name }))

/** Beside their lists, the service wants the last one's id and the names of all. */
export const creatorsAndDevelopers = ({ orderCreaters, orderDevelopId }: OrderHead) => ({
  orderCreaters: staffEntries(orderCreaters),
  createrId: orderCreaters.at(-1)?.clerkId ?? ('' as const),
  createrName: namesOf(orderCreaters),
  orderDevelopId: staffEntries(orderDevelopId),
  developId: orderDevelopId.at(-1)?.clerkId ?? ('' as const),
  developer: namesOf(orderDevelopId),
})

/** The counts of the package: those that it says of all its rounds, or what these come to. */
export function countsOf({ rounds, packageCounts }: Order) {
  const sum = (count: (first: Spot) => number | '') =>
    rounds.reduce((total, { spots }) => total + Number(count(spots[0]!)), 0)
  return {
    originalPhotoNum: sum((first) => first.originalPhotoNum),
    bottomEntryNum: sum((first) => (first.ruDi === allPhotos ? first.originalPhotoNum : first.ruDi)),
    entryNum: sum((first) => first.ruCe),
    refinedNum: sum((first) => first.refinedNum),
    pNumber: sum((first) => first.pNumber),
    ...packageCounts,
  }
}

export const headEntry = (order: Order) => ({
  ...omit(whole(order.head), 'booking'),
  // those of a stored package stay, whatever becomes of its rounds
  ...(order.head.orderId && order.packageCounts && countsOf(order)),
  ...creatorsAndDevelopers(order.head),
  seryPrice: priceOf(order),
})

/** What a stored order tells once more, under the names of the flat form. */
export const repeatedOf = ({ serviceType, marryIsLunar, marryIsLeapMonth }: OrderHead) => ({
  orderType: serviceType,
  marryDateLunar: String(marryIsLunar),
  isLeapMonth: marryIsLeapMonth,
})

export const babyEntry = (baby: OrderBaby) => ({
  ...whole(baby),
  ...(baby.isBorn === babyCodes.yes ? { childBrith: '' } : { babyName: '', babyBirthday: '', isLeapMonth: 0 }),
})

export function spotRow(spot: Spot, growNum: number) {
  const { day, start, dayId } = spot.booking
  const end = spot.booking.end || start
  return {
    ...omit(whole(spot), 'booking', 'shooting'),
    growNum,
    startDate: day,
    ...(isBooked(spot)
      ? {
          endDate: `${start}-${end}`,
          photographerStartDate: `${day} ${start}`,
          photographerEndDate: `${day} ${end}`,
          dayId,
        }
      : { endDate: '', photographerStartDate: '', photographerEndDate: '', dayId: '' as const }),
  }
}

/** Minutes are shown; what nobody has changed keeps its seconds. */
function periodOf({ serviceBeginTime, serviceEndTime, kept }: Service) {
  const stored = kept?.serviceDateArr ?? []
  return [serviceBeginTime, serviceEndTime].map((moment, place) =>
    moment && stored[place]?.startsWith(moment) ? stored[place] : moment,
  )
}

export function serviceLine(line: Service): DocumentService {
  const [serviceBeginTime, serviceEndTime] = periodOf(line)
  return {
    ...whole(line),
    serviceBeginTime,
    serviceEndTime,
    productType: line.productTypeName,
    orderServiceClerks: staffEntries(line.orderServiceClerks),
    checkedData: namesOf(line.orderServiceClerks),
    serviceDateArr: serviceBeginTime ? [serviceBeginTime, serviceEndTime!] : [],
  }
}

interface Sending {
  /** The order as it was loaded, if it is a stored one. */
  loaded?: Order
  /** Its service type: what that hides isn't sent. A draft goes whole, without one. */
  type?: OrderParts
}

/** The order as the billing form sends it. */
export function documentOf(order: Order, { loaded, type }: Sending = {}): OrderDocument {
  const { head, customer, babies, rounds } = order
  const hides = (part: keyof OrderParts) => !isServiceOrder(order) && !asksFor(type, part)
  const without = <Field extends string>(part: keyof OrderParts, ...fields: Field[]) => (hides(part) ? fields : [])
  const entry = (place: number, kind: LineKind) => ({
    ...rounds[place]!.kept?.[kind],
    growNum: place + 1,
    orderId: head.orderId,
  })
  const { province, city, country } = customer

  return {
    ...order.kept,
    order: {
      ...(head.orderId && repeatedOf(head)),
      ...omit(
        headEntry(order),
        ...without('isShowMarryDate', 'marryDate', 'marryIsLunar', 'marryIsLeapMonth'),
        ...without('isShowExpectedDay', 'expectedDay', 'expectedIsLunar', 'expectedIsLeapMonth'),
      ),
      orderClerks: staffEntries(head.orderClerks).map((person, place) => ({ ...person, isMaster: place === 0 })),
      checkedData: namesOf(head.orderClerks),
      // a stored order stays with its customer, also where a phone was typed that nobody has
      customerId: customer.customerId || (head.orderId ? head.kept?.customerId : ''),
    },
    storeCustomer: omit(whole(customer), ...without('isShowSecondMan', 'spouseSex', 'spouseName', 'spouseMobile')),
    provincesValueMother: [province, city, country].filter(Boolean),
    ...(!hides('isShowAddChild') && { babys: babies.map(babyEntry) }),
    orderGrowScenics: rounds.map(({ spots }, place) => {
      const { isUrgent, urgentDate } = spots[0]!
      const rows = spots.map((spot) => ({ ...spotRow(spot, place + 1), isUrgent, urgentDate }))
      return { ...entry(place, 'spots'), orderScenics: rows }
    }),
    orderGrowProducts: rounds.map(({ products }, place) => ({
      ...entry(place, 'products'),
      products: products.map(whole),
    })),
    ...(!hides('isShowServiceInfo') && {
      orderGrowServices: rounds.map(({ services }, place) => ({
        ...entry(place, 'services'),
        orderServices: services.map(serviceLine),
      })),
    }),
    ...removedIds(loaded, order),
  }
}
