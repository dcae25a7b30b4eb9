import { serviceKinds, stageStates } from '../../facts/orders'
import { appointmentTypes, scheduleTypes } from '../../facts/schedule'
import type { Package } from '../catalogue/packages/records'
import { productIdBehind } from '../common/catalogue/productNumbers'
import { openOrder } from '../common/orders/openOrder'
import { changeStage, keyOf, type Order, type Round, type StageName } from '../common/orders/records'
import type { RoleName } from '../common/organisation/defaultRoles'
import { plannedSlots } from '../common/schedule/places'
import { blankAppointment } from '../common/schedule/records'
import { addDemoCustomer, colleague, inTurn, momentAt, pastMoment } from '../customers/demoPeople'
import { dayAfter } from '../kernel/days'
import type { Studio } from '../kernel/records'
import { addPackageRound } from './fromPackage'

/** What some orders of the demo are there for: later seeds, and tests, ask for them by these names. */
export type DemoOrderName =
  /** All its products wait in the store. */
  | 'inStore'
  /** A product was made again and is in the store since; the pickup is overdue. */
  | 'reworked'
  /** One product is in the mail, one is made again. */
  | 'mailed'
  /** One product has arrived, one is made again; its rest was paid in another store. */
  | 'arrived'
  /** Designed, and nothing sent yet. */
  | 'designed'
  /** The customer has bought only the files. */
  | 'withoutProducts'
  /** Some of the money went back, once by mistake. */
  | 'refunded'

declare module '../kernel/records' {
  interface RecordKinds {
    demoOrderNames: { id: number; name: DemoOrderName; orderId: number }
  }
}

export const nameDemoOrder = ({ collection }: Studio, name: DemoOrderName, { id: orderId }: Readonly<Order>) =>
  collection('demoOrderNames').insert({ name, orderId })

export function demoOrder({ collection }: Pick<Studio, 'collection'>, name: DemoOrderName) {
  const [named] = collection('demoOrderNames').where({ name })
  return collection('orders').find(named!.orderId)!
}

/** How far a round has come: its order status, the day of its shooting from today, and which slot of that day. */
export type DemoRound = [status: number, day?: number, slot?: number]

interface DemoOrder {
  storeId: number
  /** Name of the package. */
  sery: string
  /** Later shootings of the package are not booked yet. */
  rounds: DemoRound[]
  /** Another kind of service than the package is made for. */
  kind?: number
}

/** The head of an order for a new customer, opened so many days from today. */
export function openDemoOrder(studio: Studio, storeId: number, kind: number, day: number, fields: Partial<Order> = {}) {
  const turn = studio.collection('customers').all().length
  const seller = colleague(studio, storeId, inTurn(['门市', '前台', '门市'] as const, turn), turn)
  const inviter = colleague(studio, storeId, '网销', turn)
  const createTime = pastMoment(day, `${10 + (turn % 8)}:${10 + (turn % 50)}`)
  const enquired = pastMoment(day - 4, '11:05')
  const customer = addDemoCustomer(studio, storeId, turn, kind, {
    createTime: enquired,
    updateTime: createTime,
    contactTime: createTime,
    arrivalTime: createTime,
    firstArrivalTime: createTime,
    stage: 3,
    netSalesId: inviter.clerkId,
    netSalesTime: enquired,
    clerkId: seller.clerkId,
    clerkTime: createTime,
  })
  const types = studio.collection('serviceTypes').where({ storeId, status: 1 })
  const serviceType = types.find((type) => type.serviceType === kind) ?? types[0]!
  return openOrder(studio, {
    storeId,
    customerId: customer.id,
    serviceTypeId: serviceType.id,
    createTime,
    babys: customer.customerBabyList.map(({ babyName, babySex, babyBirthday }) => ({
      babyName,
      babySex: babySex - 1,
      babyBirthday,
      isBorn: 1,
      childBrith: '',
      isLunar: 0,
      isLeapMonth: 0,
    })),
    marryDate: customer.marryDate,
    expectedDay: customer.expectedDay,
    orderClerks:
      turn % 5 ? [seller] : [seller, inviter].filter((one, place) => !place || one.clerkId !== seller.clerkId),
    orderCreaters: [seller],
    orderDevelopId: [inviter],
    isSorvaneStore: turn % 9 ? 2 : inTurn([1, 3], turn),
    ...fields,
  })
}

/** A new customer's order of a package, with all that its rounds have been through. Its money is for payments to add. */
export function addDemoOrder(studio: Studio, { storeId, sery, rounds, kind }: DemoOrder) {
  const named = studio.collection('packages').where({ seryName: sery }) as readonly Package[]
  const taken = named.find((own) => own.storeId === storeId) ?? named[0]!
  const firstDay = rounds[0]?.[1]
  const order = openDemoOrder(
    studio,
    storeId,
    kind ?? taken.seryServiceTypes[0]?.serviceType ?? 0,
    firstDay === undefined ? 0 : Math.min(firstDay - 9, 0),
    {
      seryId: taken.id,
      seryName: taken.seryName,
      seryPrice: Number(taken.seryPrice),
      viewOriginal: taken.viewOriginal,
      viewPreliminary: taken.viewPreliminary,
      viewIntensive: taken.viewIntensive,
      viewDesign: taken.viewDesign,
    },
  )
  taken.shootings.forEach((shooting, index) => {
    const round = addPackageRound(studio, order, index + 1, shooting)
    if (rounds[index]?.[1] !== undefined) advance(studio, order, round, rounds[index])
  })
  return order
}

/** Who does a stage; at which order status it is planned, runs and is done; and so many days after the shooting. */
const stageWays: [StageName, RoleName, planned: number, running: number, done: number, days: number][] = [
  ['beginner', '初修师', 4, 5, 6, 2],
  ['select', '选片师', 7, 8, 9, 5],
  ['refiner', '精修师', 10, 11, 11, 10],
  ['lookRefiner', '选片师', 12, 13, 13, 12],
  ['designer', '设计师', 12, 13, 13, 16],
  ['lookDesigner', '选片师', 13, 14, 14, 18],
  ['sended', '前台', 13, 14, 14, 20],
  ['taked', '前台', 15, 16, 16, 28],
]
/** The stages for which the customer comes: type of the appointment, and of its slots. */
const visits: Partial<Record<StageName, [type: number, slots: number]>> = {
  select: [appointmentTypes.select, scheduleTypes.select],
  lookRefiner: [appointmentTypes.lookRefiner, scheduleTypes.lookRefiner],
  lookDesigner: [appointmentTypes.lookDesigner, scheduleTypes.lookDesign],
  taked: [appointmentTypes.pickup, 0],
}

/** The order statuses from which more is told than what a stage has come to. */
const reached = { shooting: 3, shot: 4, selected: 9, sentOut: 14, backInStore: 15, pickedUp: 16 }

/** How far work has come that begins and ends with these order statuses. */
function stateAt(status: number, running: number, done: number) {
  if (status >= done) return stageStates.done
  return status >= running ? stageStates.running : stageStates.waiting
}

function advance(
  studio: Studio,
  order: Readonly<Order>,
  round: Readonly<Round>,
  [status, day = 0, slot = round.id]: DemoRound,
) {
  const { collection } = studio
  const { storeId } = order
  const key = keyOf(round)
  const staff = (role: RoleName) => [colleague(studio, storeId, role, round.id)]
  /** A slot of that day, or a free time where the store has none. */
  function timesOf(type: number, days: number) {
    const slots = plannedSlots(studio, storeId, type, dayAfter(days))
    const free = inTurn(['09:30', '11:00', '14:00', '16:00'], slot)
    const { serviceStartTime = free, serviceEndTime = free } = slots.length ? inTurn(slots, slot) : {}
    return [momentAt(days, serviceStartTime), momentAt(days, serviceEndTime)] as const
  }

  const isHomeVisit = order.serviceType === serviceKinds.homeVisit
  const [start, end] = timesOf(isHomeVisit ? scheduleTypes.aiYing : scheduleTypes.photo, day)
  for (const { id } of collection('arrangements').where(key)) {
    collection('arrangements').patch(id, {
      photographerStartDate: start,
      photographerEndDate: end,
      photographerStatus: stateAt(status, reached.shooting, reached.shot),
      finished: status >= reached.shot ? pastMoment(day, end.slice(11, 16)) : '',
      // what is further ahead has no crew yet
      ...(day < 8 && {
        photographerClerks: staff('摄影师'),
        dresserClerks: staff('化妆师'),
        guidanceClerks: staff('引导师'),
      }),
      ...(isHomeVisit && {
        teamId: inTurn(collection('doorTeams').where({ storeId }), round.id).id,
        address: collection('customers').find(order.customerId)!.address,
      }),
    })
  }

  for (const [name, role, planned, running, done, days] of stageWays) {
    if (status < planned) break
    const finished = status >= done ? pastMoment(day + days, '17:00') : ''
    const [type, slots] = visits[name] ?? []
    changeStage(studio, round.id, name, {
      status: stateAt(status, running, done),
      planned: type ? '' : momentAt(day + days, '18:00'),
      started: status >= running ? pastMoment(day + days, '09:30') : '',
      finished,
      clerks: staff(role),
    })
    if (!type) continue
    const [arrangeStartDate, arrangeEndDate] = timesOf(slots!, day + days)
    collection('appointments').insert({
      ...blankAppointment,
      ...key,
      type,
      arrangeStoreId: storeId,
      arrangeStartDate,
      arrangeEndDate,
      arrangeClerks: staff(role),
      status: finished ? stageStates.done : stageStates.waiting,
    })
  }

  if (status >= reached.selected)
    collection('rounds').patch(round.id, { selectImgStatus: 1, designerCount: round.pNumber })
  if (status < reached.sentOut) return
  for (const { id, productId } of collection('orderProducts').where(key)) {
    collection('orderProducts').patch(id, {
      factoryId: collection('products').find(productIdBehind(productId))?.factoryId ?? '',
      sendedTime: pastMoment(day + 20, '17:00'),
      sendedId: staff('前台')[0]!.clerkId,
      takedId: status >= reached.pickedUp ? staff('前台')[0]!.clerkId : '',
      backTime: status >= reached.backInStore ? pastMoment(day + 26, '11:00') : '',
      takedTime: status >= reached.pickedUp ? pastMoment(day + 28, '17:00') : '',
    })
  }
}
