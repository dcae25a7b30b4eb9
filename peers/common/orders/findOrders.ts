import { serviceKinds, stageStates } from '../../../facts/orders'
import { photoStages } from '../../../facts/photos'
import { isWithin } from '../../kernel/days'
import { refuse, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, idsOf, isAmong } from '../../kernel/lists'
import { remember } from '../../kernel/remember'
import { sortRows, type SortOrder } from '../../kernel/sorting'
import { productIdBehind } from '../catalogue/productNumbers'
import { productStatusOf } from '../delivery/progress'
import { allowed, reach } from '../organisation/access'
import { meantSpot } from '../schedule/meantSpot'
import type { Arrangement, CrewPost } from '../schedule/records'
import {
  crewOf,
  factsOf,
  hostsOf,
  orderRow,
  rowOfSpot,
  serviceStatusTexts,
  type OrderRow,
  type RoundFacts,
} from './orderRow'
import { namesOf, roundOf, type Order, type Round, type Staff, type StageName, liveRoundsOf } from './records'
import { digitalDesign, workStates } from './workStates'

type Id = number | string
type Found = RoundFacts & { row: OrderRow }
type DateField = { [Field in keyof OrderRow]: OrderRow[Field] extends string ? Field : never }[keyof OrderRow]

/** What the conditions below read beside their own value. All lists of orders share this query. */
export interface OrderQuery {
  queryParams?: string
  timeType?: Id
  timeType2?: Id
  timeType3?: Id
  timeType4?: Id
  clerkType?: Id
  storeTypeId?: Id
  /** The stage whose photos the rows' cloud state is about. */
  imgStatus?: Id
  sort?: SortOrder[]
}

/** By `timeType`, `timeType2`, `timeType3` and `timeType4`. */
const dates: Record<'' | '2' | '3' | '4', Record<Id, DateField>> = {
  '': {
    1: 'openOrderTime',
    2: 'photographerDate',
    3: 'beginnerDate',
    4: 'selectDate',
    5: 'refinerDate',
    6: 'designerDate',
    7: 'bookingPickUp',
    8: 'serviceBeginTime',
    9: 'lookRefinerDate',
    10: 'lookDesignerDate',
    11: 'predictSendedTime',
    12: 'predictBackTime',
    13: 'predictPostTime',
  },
  2: {
    1: 'photographerUploadDate',
    2: 'beginnerUploadDate',
    3: 'selectFinishDate',
    4: 'refinerUploadDate',
    5: 'designerUploadDate',
    6: 'takedTime',
    7: 'lookRefinerFinishDate',
    8: 'lookDesignerFinishDate',
    9: 'sendedTime',
    10: 'backTime',
    11: 'postTime',
  },
  3: { 1: 'customerBirthday', 2: 'birthday' },
  4: { 1: 'birthday', 2: 'expectedDay', 3: 'marryDate' },
}

/** By the beginning of the fields that hold a stage's own range. */
const stageDates = {
  photographer: 'photographerDate',
  photographerUpload: 'photographerUploadDate',
  beginner: 'beginnerDate',
  select: 'selectDate',
  refiner: 'refinerDate',
  designer: 'designerDate',
} as const satisfies Record<string, DateField>

/** By `clerkType`: who works at the shooting. */
const crewByRole: Record<Id, CrewPost> = {
  1: 'photographer',
  2: 'dresser',
  3: 'guidance',
  12: 'photoAssistant',
  13: 'dresserAssistant',
  14: 'guidanceAssistant',
}

/** By `clerkType`. */
const staffByRole: Record<Id, (facts: RoundFacts) => Staff[]> = {
  ...Object.fromEntries(
    Object.entries(crewByRole).map(([role, post]) => [role, ({ spots }: RoundFacts) => crewOf(spots, post)]),
  ),
  0: ({ order }) => order.orderClerks,
  4: ({ round }) => round.stages.beginner.clerks,
  5: ({ round, selection }) => [...round.stages.select.clerks, ...(selection?.arrangeClerks ?? [])],
  6: ({ round }) => round.stages.refiner.clerks,
  7: ({ round }) => round.stages.designer.clerks,
  8: ({ order }) => order.orderDevelopId,
  10: ({ services }) => services.flatMap(({ orderServiceClerks }) => orderServiceClerks),
  11: ({ round, pickup }) => hostsOf(round.stages.taked.clerks, pickup),
  15: ({ round, fineLook }) => hostsOf(round.stages.lookRefiner.clerks, fineLook),
  16: ({ round, designLook }) => hostsOf(round.stages.lookDesigner.clerks, designLook),
  17: ({ round }) => round.stages.sended.clerks,
  18: ({ round }) => round.mv.cameramanClerks,
  19: ({ round }) => round.mv.editorClerks,
  20: ({ round }) => round.mv.producerClerks,
}

const stagesByStoreType: Record<Id, StageName> = {
  3: 'beginner',
  4: 'select',
  5: 'refiner',
  6: 'lookRefiner',
  7: 'designer',
  8: 'lookDesigner',
  9: 'taked',
}

/** By `storeTypeId`: the stores in which that part of the work is done. */
function storesOf({ order, round: { stages }, spots }: RoundFacts, storeTypeId: Id = 1): number[] {
  const stage = stagesByStoreType[storeTypeId]
  if (stage) return [stages[stage].storeId]
  return Number(storeTypeId) === 2 && spots.length ? spots.map(({ photoStoreId }) => photoStoreId) : sellersOf(order)
}

/** The store that an order belongs to, and the one that has opened it for that: its staff finish what they began. */
const sellersOf = ({ storeId, openedInStoreId }: Readonly<Order>) => [storeId, openedInStoreId].filter(Boolean)

const oneOf = (own: (found: Found) => unknown) => (found: Found, sent: Id | Id[]) =>
  isAmong(sent, ...[own(found)].flat())
const contains =
  (field: DateField) =>
  ({ row }: Found, text: string) =>
    row[field].includes(text)
const flag =
  (holds: (row: OrderRow) => unknown) =>
  ({ row }: Found, sent: Id | boolean) =>
    Boolean(holds(row)) === Boolean(Number(sent))
/** Services name their product by either of its numbers. */
function ofProducts({ services }: Found, sent: Id | Id[]) {
  const asked = idsOf(sent).map((id) => productIdBehind(Number(id)))
  return isAmong(asked, ...services.map(({ productId }) => productIdBehind(productId)))
}
/** Several children's birthdays stand in one text. A customer may come to the shooting on several days. */
function momentsOf({ row, spots }: Pick<Found, 'row' | 'spots'>, field: DateField | undefined) {
  if (field === 'photographerDate' && spots.length) return spots.map((spot) => spot.photographerStartDate)
  return field ? row[field].split('，') : ['']
}

/** The ranges of dates that a query may name: two of its fields, and what they are about. */
const rangesOf = (query: OrderQuery): [start: string, end: string, field: DateField | undefined][] => [
  ...(['', '2', '3', '4'] as const).map((suffix): [string, string, DateField | undefined] => [
    `startTime${suffix}`,
    `endTime${suffix}`,
    dates[suffix][query[`timeType${suffix}`] ?? 1],
  ]),
  ...Object.entries(stageDates).map(([stage, field]): [string, string, DateField] => [
    `${stage}StartTime`,
    `${stage}EndTime`,
    field,
  ]),
  ['createStartTime', 'createEndTime', 'openOrderTime'],
  ['birthDayStart', 'birthDayEnd', 'birthDay'],
  ['marryDateStart', 'marryDateEnd', 'marryDate'],
]

const namedPosts = ['photographer', 'dresser', 'guidance'] as const

/**
 * Finds the spots that a query asks for: the day and the people that it names are those of one and the same shooting.
 * Undefined when it names neither.
 */
export function spotsAskedBy(query: OrderQuery) {
  const sent = query as Record<string, unknown>
  const tests: ((spot: Arrangement) => boolean)[] = rangesOf(query)
    .filter(([start, end, field]) => field === 'photographerDate' && (sent[start] || sent[end]))
    .map(
      ([start, end]) =>
        (spot) =>
          isWithin(spot.photographerStartDate, sent[start], sent[end]),
    )
  const post = crewByRole[query.clerkType ?? 0]
  if (post && idsOf(sent.clerkIds).length)
    tests.push((spot) => isAmong(sent.clerkIds, ...spot[`${post}Clerks`].map(({ clerkId }) => clerkId)))
  for (const named of namedPosts)
    if (sent[named]) tests.push((spot) => namesOf(spot[`${named}Clerks`]).includes(String(sent[named])))
  if (!tests.length) return undefined
  return (spots: readonly Arrangement[]) => spots.filter((spot) => tests.every((test) => test(spot)))
}

export function conditionsOf({ collection }: Call<unknown>, query: OrderQuery) {
  const sent = query as Record<string, unknown>
  const ranges = rangesOf(query).flatMap(([start, end, field]) => {
    // one and the same moment lies between both
    const isMet = (found: Found) => momentsOf(found, field).some((moment) => isWithin(moment, sent[start], sent[end]))
    return [[start, isMet] as const, [end, isMet] as const]
  })
  const birthdays = (found: Found) => momentsOf(found, dates[3][query.timeType3 ?? 1])
  const isOfDesign = Number(query.imgStatus) === photoStages.designer
  const channel = oneOf(({ customer }) => [
    customer.channelId,
    collection('channels').find(customer.channelId)?.parentId,
  ])
  return {
    ...Object.fromEntries(ranges),
    queryParams: ({ row }: Found, text: string) =>
      mentions(
        text,
        row.orderNum,
        row.arrangeNum,
        row.customerName,
        row.customerMobile,
        row.spouseName,
        row.spouseMobile,
        row.relaName,
      ),
    year3: (found: Found, year: Id) => birthdays(found).some((day) => day.startsWith(String(year))),
    month3: (found: Found, months: Id | Id[]) => birthdays(found).some((day) => isAmong(months, day.slice(5, 7))),
    isLunar: oneOf(({ customer, order }) =>
      Number(query.timeType3) === 2 ? order.babys.map(({ isLunar }) => isLunar) : customer.isLunar,
    ),
    clerkIds: oneOf((found) => staffByRole[query.clerkType ?? 0]?.(found).map(({ clerkId }) => clerkId)),
    developId: oneOf(({ order }) => order.orderDevelopId.map(({ clerkId }) => clerkId)),
    storeIds: oneOf((found) => storesOf(found, query.storeTypeId)),
    status: oneOf(({ row }) => row.status),
    statuss: oneOf(({ row }) => row.status),
    photographerStatuss: oneOf(({ row }) => row.photographerStatus),
    beginnerStatuss: oneOf(({ row }) => row.beginnerStatus),
    selectStatuss: oneOf(({ row }) => row.selectStatus),
    refinerStatuss: oneOf(({ row }) => row.refinerStatus),
    designerStatuss: oneOf(({ row }) => row.designerStatus),
    lookRefinerStatuss: oneOf(({ row }) => row.lookRefinerStatus),
    lookDesignerStatuss: oneOf(({ row }) => row.lookDesignerStatus),
    photoSchemeStatus: oneOf(({ row }) => row.photoSchemeStatus),
    pushYunStatuss: oneOf(({ row }) => row.pushYunStatus),
    serviceStatuss: oneOf(({ row }) => serviceStatusTexts.indexOf(row.serviceStatus)),
    isSorvaneStores: oneOf(({ order }) => order.isSorvaneStore),
    channelId: channel,
    channelIds: channel,
    serviceTypeIds: oneOf(({ order }) => order.serviceType),
    orderTypes: oneOf(({ order }) => order.serviceType),
    businessIds: oneOf(({ order }) => order.serviceType),
    productId: ofProducts,
    productIds: ofProducts,
    /** Types of packages, whatever the name says. */
    seryIds: oneOf(({ order }) => collection('packages').find(order.seryId)?.seryTypeIds),
    seryName: contains('seryName'),
    seryPriceStart: ({ order }: Found, least: Id) => order.seryPrice >= Number(least),
    seryPriceEnd: ({ order }: Found, most: Id) => order.seryPrice <= Number(most),
    promoterName: contains('promoterName'),
    promoterMobile: contains('promoterMobile'),
    ...Object.fromEntries(
      namedPosts.map((post) => [post, ({ spots }: Found, text: string) => namesOf(crewOf(spots, post)).includes(text)]),
    ),
    beginner: contains('beginner'),
    selectner: contains('selectner'),
    refiner: contains('refiner'),
    designer: contains('designer'),
    sendProductStatus: oneOf(({ products }) => products.map(productStatusOf)),
    hasProducts: oneOf(({ products }) => Math.min(products.length, 1)),
    /** Digital design begins with the shooting; who names an order finds it before that too. */
    step: ({ row }: Found, step: Id) =>
      Number(step) !== digitalDesign ||
      Boolean(query.queryParams) ||
      Number(row.photographerStatus) !== stageStates.waiting,
    orderArrangeStatus: ({ row }: Found, state: Id) => workStates[state]?.(row) ?? false,
    /** The customer has asked for repairs that aren't made yet. */
    isNotRepaire: flag((row) => (isOfDesign ? row.lookDesignerStatus : row.lookRefinerStatus) === '2'),
    isArrangeclerk: flag((row) => (isOfDesign ? row.designer : row.refiner)),
    isUrgent: flag(({ isUrgent }) => isUrgent),
    isArrears: flag(({ arrears }) => arrears > 0),
    isRefund: flag(({ refundAmount }) => refundAmount),
    isRephoto: flag(({ isRephoto }) => isRephoto),
    deposit: flag(({ deposit }) => deposit),
    appointment: flag(({ photographerDate }) => photographerDate),
    isHistoryOrder: oneOf(({ order }) => order.isHistoryOrder),
  }
}

interface Scope {
  /** Both kinds unless given. */
  kind?: 'shooting' | 'service'
  /** The rounds that live unless given. */
  rounds?: (round: Readonly<Round>) => boolean
}

/** The rounds that the user may see and the query asks for; the newest order first, unless it names another order. */
export function findOrders(
  call: Call<unknown>,
  query: OrderQuery,
  { kind, rounds = ({ delType }) => !delType }: Scope = {},
): OrderRow[] {
  const known = remember(
    call,
    `orders ${query.imgStatus ?? ''}`,
    () => new Map<number, RoundFacts & { row?: OrderRow }>(),
  )
  function factsFor(round: Readonly<Round>) {
    if (!known.has(round.id)) known.set(round.id, factsOf(call, round))
    return known.get(round.id)!
  }
  const found = call
    .collection('rounds')
    .all()
    .filter(rounds)
    .map(factsFor)
    .filter(({ order }) => !kind || (order.serviceType === serviceKinds.service) === (kind === 'service'))
    .filter((facts) => storesOf(facts, query.storeTypeId).some((storeId) => storeId && reach(call, storeId)))
    .map((facts): Found => {
      facts.row ??= orderRow(call, facts.round, facts, query.imgStatus)
      return facts as Found
    })
  const askedIn = spotsAskedBy(query)
  const rows = filterRows(found, query, conditionsOf(call, query)).flatMap(({ row, spots }) => {
    const asked = askedIn && spots.length > 1 ? askedIn(spots) : spots
    if (asked.length === spots.length) return row
    return asked.length ? rowOfSpot(call, row, meantSpot(asked)) : []
  })
  rows.sort(
    (one, other) =>
      other.openOrderTime.localeCompare(one.openOrderTime) ||
      other.orderId - one.orderId ||
      one.growNum - other.growNum,
  )
  return sortRows(rows, query.sort)
}

/** The stores that have a part in an order: those that sold it, and all that shoot, retouch, receive or hand over. */
function storesWithPart({ collection }: Call<unknown>, order: Readonly<Order>): number[] {
  const orderId = order.id
  const stages = collection('rounds')
    .where({ orderId })
    .flatMap((round) => Object.values(round.stages))
  return [
    ...sellersOf(order),
    ...stages.map((stage) => stage.storeId),
    ...collection('arrangements')
      .where({ orderId })
      .map(({ photoStoreId }) => photoStoreId),
    ...collection('appointments')
      .where({ orderId })
      .map(({ arrangeStoreId }) => arrangeStoreId),
  ].filter(Boolean)
}

/** An order by its id, under the rule of all lists: one in which a store of the user has a part. */
export function findOrder(call: Call<unknown>, orderId: unknown) {
  const order = call.collection('orders').find(orderId)
  return order && storesWithPart(call, order).some((storeId) => reach(call, storeId)) ? order : undefined
}

/** As `findOrder`, for an order with a round that lives. */
export const liveOrder = (call: Call<unknown>, orderId: unknown) => {
  const order = findOrder(call, orderId)
  return order && liveRoundsOf(call, order.id).length ? order : undefined
}

/** Whether the user may open an order: staff without the right to all details open only those that they took alone. */
export const mayOpenOrder = (call: Call<unknown>, { orderClerks }: Readonly<Order>) =>
  allowed(call, 'orderManage_info') ||
  (allowed(call, 'orderManage_InfoEditMyOrder') && orderClerks.every(({ clerkId }) => clerkId === call.clerk.id))

/** A customer of a store that the user works in, or of an order that they see. */
export function findBuyer(call: Call<unknown>, id: unknown) {
  const customer = call.collection('customers').find(id)
  const isSeen = () =>
    call
      .collection('orders')
      .where({ customerId: customer!.id })
      .some((order) => findOrder(call, order.id))
  return customer && (reach(call, customer.storeId) || isSeen()) ? customer : undefined
}

/** As `findOrder`, for a round that lives. */
export function findRound(call: Call<unknown>, key: { orderId?: unknown; growNum?: unknown }) {
  const round = findOrder(call, key.orderId) && roundOf(call, key)
  return round?.delType === 0 ? round : undefined
}

export const orderGone = refuse('该订单不存在或已删除')
