import { stageStates } from '../../../facts/orders'
import { appointmentTypes } from '../../../facts/schedule'
import { clockOf, dayAfter, dayOf } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { businessTypes } from '../catalogue/serviceTypes'
import type { Customer } from '../customers/customer'
import { byMail, daysAtFactory } from '../delivery/records'
import { balanceOf } from '../payments/balances'
import { isOpen, meantSpot, shotWith } from '../schedule/meantSpot'
import { crewPosts, type Appointment, type Arrangement, type CrewPost } from '../schedule/records'
import { agreedAt } from '../selection/records'
import { photoFields } from '../stages/photoFigures'
import { orderStatusOf, shootingStatus } from './orderStatus'
import {
  keyOf,
  liveRoundsOf,
  namesOf,
  type Order,
  type OrderProduct,
  type OrderService,
  type Round,
  type Staff,
} from './records'
import { schemesOf } from './schemes'

const orderSources: Record<number, string> = { 1: 'Sorvane门店', 2: 'PC录单', 3: 'APP录单' }
export const serviceStatusTexts = ['未服务', '已完成', '已取消']

const joined = (texts: unknown[], between = ',') =>
  [...new Set(texts.filter((text) => text !== '' && text !== undefined))].join(between)
export const earliest = (moments: string[]) => moments.filter(Boolean).toSorted()[0] ?? ''
export const latest = (moments: string[]) => moments.toSorted().at(-1) ?? ''
/** When the last of several things happened; empty until all have. */
const whenAll = (moments: string[]) => (moments.includes('') ? '' : latest(moments))

/** "2026-03-08 09:00-10:00", or without an end where it is the start. */
export function timeText(start = '', end = '') {
  if (!start) return ''
  return start.slice(0, 16) + (end > start ? `-${clockOf(end)}` : '')
}

/** A round with all records that belong to it. */
export function factsOf({ collection }: Studio, round: Readonly<Round>) {
  const key = keyOf(round)
  const order = collection('orders').find(round.orderId)!
  const appointments = collection('appointments').where(key)
  const next = (type: number) => {
    const booked = appointments.filter((one) => one.type === type && one.arrangeStartDate)
    return booked.find(({ status }) => status !== stageStates.done) ?? booked.at(-1)
  }
  const products = collection('orderProducts').where(key)
  return {
    round,
    order,
    customer: collection('customers').find(order.customerId)!,
    spots: collection('arrangements').where(key),
    products,
    services: collection('orderServices').where(key),
    selection: next(appointmentTypes.select),
    fineLook: next(appointmentTypes.lookRefiner),
    designLook: next(appointmentTypes.lookDesigner),
    // after a rework the customer comes again, and the day may still be open
    pickup: appointments.findLast(({ type }) => type === appointmentTypes.pickup),
    // what was mailed or handed over isn't waited for
    backTime: whenAll(
      products.filter((one) => one.backTime || !(one.postTime || one.takedTime)).map((one) => one.backTime),
    ),
  }
}
export type RoundFacts = ReturnType<typeof factsOf>

/** Everybody in a post of the shooting, over all its spots. */
export const crewOf = (spots: readonly Arrangement[], post: CrewPost): Staff[] => [
  ...new Map(spots.flatMap((spot) => spot[`${post}Clerks`]).map((one) => [one.clerkId, one])).values(),
]

/** Who meets the customer: those of the appointment, else those planned for the stage. */
export const hostsOf = (planned: Staff[], appointment: Appointment | undefined) =>
  appointment?.arrangeClerks.length ? appointment.arrangeClerks : planned

function orderFields({ collection }: Studio, order: Readonly<Order>) {
  const serviceType = collection('serviceTypes').find(order.serviceTypeId)
  const kind = businessTypes.find((type) => type.serviceType === order.serviceType)?.serviceName ?? ''
  return {
    id: order.id,
    orderId: order.id,
    orderNum: order.orderNum,
    openOrderTime: order.createTime,
    isSorvaneStore: order.isSorvaneStore,
    orderSource: orderSources[order.isSorvaneStore] ?? '',
    storeId: order.storeId,
    beginnerStoreId: order.storeId,
    storeName: collection('stores').find(order.storeId)?.name ?? '',
    serviceType: order.serviceType,
    orderType: kind,
    businessName: kind,
    serviceTypeId: order.serviceTypeId,
    serviceTypeName: serviceType?.serviceName ?? kind,
    seryId: order.seryId,
    seryName: order.seryName,
    seryLabel: order.seryLabel,
    seryPrice: order.seryPrice,
    discountAmount: order.discountAmount,
    clerkName: namesOf(order.orderClerks),
    orderClerks: order.orderClerks.map((staff, place) => ({
      ...staff,
      id: staff.clerkId,
      departmentId: collection('clerks').find(staff.clerkId)?.departmentId ?? 0,
      isMaster: place ? 0 : 1,
      backgroundColor: place ? '#646a73' : '#4f7f1a',
    })),
    createrName: namesOf(order.orderCreaters),
    developer: namesOf(order.orderDevelopId),
    remark: order.remark,
    isRephoto: order.isRephoto,
    clothingDressDate: order.clothingDressDate,
    clothingBorrowDate: order.clothingBorrowDate,
    clothingReturnDate: order.clothingReturnDate,
    clothingImages: order.clothingImages,
  }
}

function customerFields({ collection }: Studio, customer: Readonly<Customer>, order: Readonly<Order>) {
  const birthdays = joined(
    order.babys.map(({ isBorn, babyBirthday }) => (isBorn ? babyBirthday : '')),
    '，',
  )
  const expectedDay = order.expectedDay || (order.babys.find(({ isBorn }) => !isBorn)?.childBrith ?? '')
  return {
    customerId: customer.id,
    customerName: customer.name,
    customerSex: customer.sex,
    customerMobile: customer.mobile,
    motherMobile: customer.mobile,
    customerBirthday: customer.birthday,
    motherBirthday: customer.birthday,
    spouseName: customer.spouseName,
    spouseSex: customer.isSpouseSameSex ? customer.sex : 1 - customer.sex,
    spouseMobile: customer.spousePhone,
    spouseBirthday: customer.spouseBirthday,
    relaName: joined(order.babys.map(({ babyName }) => babyName)),
    birthday: birthdays,
    birthDay: birthdays || expectedDay,
    expectedDay,
    marryDate: order.marryDate,
    marryDateSolar: order.marryDate,
    address: customer.address,
    channelId: customer.channelId,
    channelName: collection('channels').find(customer.channelId)?.channelName ?? '',
    promoterName: customer.promoterName,
    promoterMobile: customer.promoterPhone,
  }
}

/** Time, store and staff are those of the meant spot; once all are shot, everybody has shot them. */
function shootingFields({ collection }: Studio, spots: readonly Arrangement[], meant = meantSpot(spots)) {
  const start = meant?.photographerStartDate ?? ''
  const status = shootingStatus(spots)
  const shown = meant && isOpen(meant) ? [meant, ...shotWith(spots, meant)] : spots
  const crew = crewPosts.flatMap((post) => [
    [post, namesOf(crewOf(shown, post))],
    [`${post}Id`, meant?.[`${post}Clerks`][0]?.clerkId ?? ''],
  ])
  return {
    photoId: meant?.id ?? ('' as const),
    photoStoreId: meant?.photoStoreId ?? '',
    dayId: meant?.dayId ?? '',
    scenicName: joined(spots.map(({ scenicName }) => scenicName)),
    studioName: joined(spots.map(({ studioId }) => collection('dictEntries').find(studioId)?.value)),
    clothNum: spots
      .map(({ clothNum }) => clothNum)
      .filter(Boolean)
      .join('/'),
    photographerStatus: String(status),
    photographerDate: start,
    photographerStartDate: start,
    photographerEndDate: meant?.photographerEndDate ?? '',
    photographerTime: timeText(start, meant?.photographerEndDate),
    photographerUploadDate: status === stageStates.done ? latest(spots.map(({ finished }) => finished)) : '',
    ...(Object.fromEntries(crew) as Record<CrewPost, string> & Record<`${CrewPost}Id`, number | ''>),
  }
}

function stageFields({ round: { stages }, selection, fineLook, designLook, pickup }: RoundFacts) {
  const { beginner, select, refiner, lookRefiner, designer, lookDesigner, sended, taked } = stages
  const selectors = select.status === stageStates.done ? select.clerks : hostsOf(select.clerks, selection)
  const firstOf = (staff: Staff[]) => staff[0]?.clerkId ?? ('' as const)
  const textOf = (appointment?: Appointment) => timeText(appointment?.arrangeStartDate, appointment?.arrangeEndDate)
  return {
    beginnerStatus: String(beginner.status),
    beginnerDate: beginner.planned,
    beginnerPlanDate: beginner.planned,
    beginnerUploadDate: beginner.finished,
    beginner: namesOf(beginner.clerks),
    beginnerId: firstOf(beginner.clerks),

    selectStatus: String(select.status),
    selectDate: selection?.arrangeStartDate ?? '',
    selectPlanDate: selection?.arrangeStartDate ?? '',
    selectTime: textOf(selection),
    selectFinishDate: select.finished,
    selectner: namesOf(selectors),
    selectnerId: firstOf(selectors),

    refinerStatus: String(refiner.status),
    refinerDate: refiner.planned,
    refinerPlanDate: refiner.planned,
    refinerUploadDate: refiner.finished,
    refiner: namesOf(refiner.clerks),
    refinerId: firstOf(refiner.clerks),

    lookRefinerStatus: String(lookRefiner.status),
    lookRefinerDate: fineLook?.arrangeStartDate ?? '',
    lookRefinerTime: textOf(fineLook),
    lookRefinerFinishDate: lookRefiner.finished,
    lookRefiner: namesOf(hostsOf(lookRefiner.clerks, fineLook)),
    lookRefinerStoreId: lookRefiner.storeId,

    designerStatus: String(designer.status),
    designerDate: designer.planned,
    designerPlanDate: designer.planned,
    designerUploadDate: designer.finished,
    designer: namesOf(designer.clerks),
    designerId: firstOf(designer.clerks),

    lookDesignerStatus: String(lookDesigner.status),
    lookDesignerDate: designLook?.arrangeStartDate ?? '',
    lookDesignerTime: textOf(designLook),
    lookDesignerFinishDate: lookDesigner.finished,
    lookDesigner: namesOf(hostsOf(lookDesigner.clerks, designLook)),
    lookDesignerStoreId: lookDesigner.storeId,

    sendedStatus: String(sended.status),
    predictSendedTime: sended.planned,
    predictBackTime: sended.planned && dayAfter(daysAtFactory, sended.planned) + sended.planned.slice(10),
    predictPostTime: pickup?.deliveryWay === byMail ? pickup.arrangeStartDate : '',
    sendedTime: sended.finished,
    sendedTime2: sended.finished,
    sendedName: namesOf(sended.clerks),
    sendedName2: namesOf(sended.clerks),

    takedStatus: String(taked.status),
    bookingPickUp: pickup?.arrangeStartDate ?? '',
    deliveryWay: pickup?.deliveryWay ?? '',
    takedStoreId: taked.storeId,
    takedTime: taked.finished,
    takedTime2: taked.finished,
    takedName: namesOf(hostsOf(taked.clerks, pickup)),
  }
}

const deliveryFields = (products: readonly OrderProduct[]) => ({
  postTime: latest(products.map(({ postTime }) => postTime)),
  receiveTime: whenAll(products.map(({ receiveTime }) => receiveTime)),
})

function serviceFields(lines: readonly OrderService[]) {
  // done or cancelled only when no line is open any more
  const status = lines.length ? Math.min(...lines.map(({ serviceStatus }) => serviceStatus)) : 0
  return {
    serviceName: joined(lines.map(({ productName }) => productName)),
    serviceStatus: serviceStatusTexts[status]!,
    serviceBeginTime: earliest(lines.map(({ serviceBeginTime }) => serviceBeginTime)),
    serviceEndTime: latest(lines.map(({ serviceEndTime }) => serviceEndTime)),
    serviceClerkName: joined(
      lines.flatMap(({ orderServiceClerks }) => orderServiceClerks.map(({ clerkName }) => clerkName)),
    ),
  }
}

function moneyFields(studio: Studio, { orderId, growNum }: Readonly<Round>) {
  const { early, middle, late, total, deposit } = balanceOf(studio, orderId, growNum)
  return {
    receivables: total.due,
    received: total.received,
    arrears: total.arrears,
    refundAmount: total.refunded,
    deposit,
    // "Rreceived" is how the service spells them
    beforeReceivables: early.due,
    beforeRreceived: early.received,
    beforeArrears: early.arrears,
    centerReceivables: middle.due,
    centerReceived: middle.received,
    centerArrears: middle.arrears,
    afterReceivables: late.due,
    afterRreceived: late.received,
    afterArrears: late.arrears,
    beforeAuditPassAmount: early.passed,
    beforeAuditFailAmount: early.rejected,
    afterAuditPassAmount: late.passed,
    afterAuditFailAmount: late.rejected,
    totalAuditPassAmount: total.passed,
  }
}

/** A round as every list of orders shows it. Nothing of it is stored. `imgStatus` is the stage whose cloud state it tells. */
export function orderRow(studio: Studio, round: Readonly<Round>, facts = factsOf(studio, round), imgStatus?: unknown) {
  const { order, customer, spots, products, services, backTime } = facts
  const living = liveRoundsOf(studio, order.id)
  const status = orderStatusOf(facts)
  return {
    // A field stands first: begun with a spread, each of these wide rows gets a shape of its own and lists crawl.
    arrangeId: round.id,
    ...orderFields(studio, order),
    ...customerFields(studio, customer, order),
    arrangeNum: round.arrangeNum,
    growNum: round.growNum,
    /** The number of its last round: those in the recycle bin keep theirs. */
    allGrowNum: Math.max(round.growNum, ...living.map(({ growNum }) => growNum)),
    /** 1: an order of several rounds. */
    grow: living.length > 1 ? 1 : 0,
    takePhotoNum: living.length,
    originalPhotoNum: round.originalPhotoNum,
    ruDi: round.ruDi,
    ruCe: round.ruCe,
    refinedNum: round.refinedNum,
    pNumber: round.pNumber,
    designerCount: round.designerCount,
    ...agreedAt(studio, round),
    isUrgent: round.isUrgent,
    urgentDate: dayOf(round.urgentDate),
    selectImgStatus: round.selectImgStatus,
    dorenSelectImg: round.dorenSelectImg,
    mvStatus: String(round.mvStatus),
    photoSchemeStatus: String(schemesOf(studio, round)[0]?.status ?? ''),
    status: status.id,
    orderStatus: status.name,
    ...shootingFields(studio, spots),
    ...stageFields(facts),
    backTime,
    ...deliveryFields(products),
    ...serviceFields(services),
    ...moneyFields(studio, round),
    ...photoFields(studio, round, imgStatus),
  }
}

export type OrderRow = ReturnType<typeof orderRow>

/** The row of a round with another of its spots as the one that is meant. */
export function rowOfSpot(studio: Studio, row: OrderRow, spot: Arrangement | undefined): OrderRow {
  if (!spot || spot.id === row.photoId) return row
  const spots = studio.collection('arrangements').where(keyOf(row))
  return { ...row, ...shootingFields(studio, spots, spot) }
}
