import { omit } from '@/core/helpers/omit'
import type { DocumentService, DocumentSpot, OrderDocument } from './document'
import {
  asksFor,
  babyCodes,
  isBooked,
  isServiceOrder,
  namesOf,
  priceOf,
  type Order,
  type OrderBaby,
  type OrderHead,
  type OrderParts,
  type Service,
  type Spot,
  type Staff,
} from './order'
import { removedIds } from './removedIds'

export const staffEntries = (staff: Staff[]) => staff.map((person) => ({ ...person, clerkName: person.name }))

/** Beside their lists, the service wants the last one's id and the names of all. */
export const creatorsAndDevelopers = ({ orderCreaters, orderDevelopId }: OrderHead) => ({
  orderCreaters: staffEntries(orderCreaters),
  createrId: orderCreaters.at(-1)?.clerkId ?? ('' as const),
  createrName: namesOf(orderCreaters),
  orderDevelopId: staffEntries(orderDevelopId),
  developId: orderDevelopId.at(-1)?.clerkId ?? ('' as const),
  developer: namesOf(orderDevelopId),
})

export const babyEntry = (baby: OrderBaby) => ({
  ...baby,
  ...(baby.isBorn === babyCodes.yes ? { childBrith: '' } : { babyName: '', babyBirthday: '', isLeapMonth: 0 }),
})

function spotRow(spot: Spot, first: Spot, growNum: number): DocumentSpot {
  const { day, start, dayId } = spot.booking
  const end = spot.booking.end || start
  return {
    ...omit(spot, 'booking', 'photoStoreId'),
    growNum,
    isUrgent: first.isUrgent,
    urgentDate: first.urgentDate,
    startDate: day,
    ...(isBooked(spot) && {
      endDate: `${start}-${end}`,
      photographerStartDate: `${day} ${start}`,
      photographerEndDate: `${day} ${end}`,
      dayId,
    }),
  }
}

export const serviceLine = (line: Service): DocumentService => ({
  ...line,
  productType: line.productTypeName,
  orderServiceClerks: staffEntries(line.orderServiceClerks),
  checkedData: namesOf(line.orderServiceClerks),
  serviceDateArr: line.serviceBeginTime ? [line.serviceBeginTime, line.serviceEndTime] : [],
})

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
  const entry = (place: number) => ({ growNum: place + 1, orderId: head.orderId })
  const { province, city, country } = customer

  return {
    order: {
      ...omit(
        head,
        ...without('isShowMarryDate', 'marryDate', 'marryIsLunar', 'marryIsLeapMonth'),
        ...without('isShowExpectedDay', 'expectedDay', 'expectedIsLunar', 'expectedIsLeapMonth'),
      ),
      ...creatorsAndDevelopers(head),
      seryPrice: priceOf(order),
      orderClerks: staffEntries(head.orderClerks).map((person, place) => ({ ...person, isMaster: place === 0 })),
      checkedData: namesOf(head.orderClerks),
      customerId: customer.customerId,
      ...(head.orderId && { sourceId: customer.channelId }),
    },
    storeCustomer: omit(customer, ...without('isShowSecondMan', 'spouseSex', 'spouseName', 'spouseMobile')),
    provincesValueMother: [province, city, country].filter(Boolean),
    ...(!hides('isShowAddChild') && { babys: babies.map(babyEntry) }),
    orderGrowScenics: rounds.map(({ spots }, place) => ({
      ...entry(place),
      orderScenics: spots.map((spot) => spotRow(spot, spots[0]!, place + 1)),
    })),
    orderGrowProducts: rounds.map(({ products }, place) => ({ ...entry(place), products })),
    ...(!hides('isShowServiceInfo') && {
      orderGrowServices: rounds.map(({ services }, place) => ({
        ...entry(place),
        orderServices: services.map(serviceLine),
      })),
    }),
    ...removedIds(loaded, order),
  }
}
