import { serviceKinds, stageStates } from '../../../facts/orders'
import type { Customer } from '../../common/customers/customer'
import { isPaidByItself } from '../../common/delivery/orderProducts'
import { keyOf, namesOf, type Order, type Round, type Staff, liveRoundsOf } from '../../common/orders/records'
import { regionOf } from '../../common/organisation/regions'
import { itemBalances, orderBalance } from '../../common/payments/balances'
import { meantSpot } from '../../common/schedule/meantSpot'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'

/** A customer under the order service's names. */
export function storeCustomerOf(customer: Readonly<Customer>) {
  const { id, storeId, name, mobile, sex, birthday, isLunar, isLeapMonth, address, promoterName } = customer
  const { spouseName, spouseBirthday, isLunar2, isLeapMonth2 } = customer
  return {
    customerId: id,
    storeId,
    name,
    mobile,
    customerSex: sex,
    birthday,
    isLunar,
    isLeapMonth,
    spouseName,
    spouseMobile: customer.spousePhone,
    spouseBirthday,
    isLunar2,
    isLeapMonth2,
    spouseSex: customer.isSpouseSameSex ? sex : 1 - sex,
    relaName: '',
    channelId: customer.channelId || null,
    promoterId: customer.promoterId ?? null,
    promoterName,
    promoterMobile: customer.promoterPhone,
    ...regionOf(customer.country || customer.city || customer.province),
    address,
  }
}

const entriesOf = ({ collection }: Studio, staff: readonly Staff[]) =>
  staff.map((person, place) => {
    const departmentId = collection('clerks').find(person.clerkId)?.departmentId ?? 0
    const superDepartmentId = collection('departments').find(departmentId)?.parentId ?? 0
    return { ...person, isMaster: place === 0, departmentId, superDepartmentId }
  })

function infoOf(studio: Studio, order: Readonly<Order>, round: Readonly<Round>) {
  const { collection } = studio
  const key = keyOf(round)
  const type = collection('serviceTypes').find(round.serviceTypeId)
  const { originalPhotoNum, ruDi, ruCe, refinedNum, pNumber, isUrgent, urgentDate, photoSchemeId } = round
  const ofRound = {
    ...key,
    originalPhotoNum,
    ruDi,
    ruCe,
    refinedNum,
    pNumber,
    isUrgent,
    urgentDate,
    photoSchemeId,
    photoSchemeName: collection('photoSchemes').find(photoSchemeId)?.schemeName ?? '',
    serviceTypeId: round.serviceTypeId,
    serviceType: type?.serviceType ?? order.serviceType,
    serviceTypeName: type?.serviceName ?? '',
  }
  const spots = collection('arrangements')
    .where(key)
    .map((spot) => ({
      ...spot,
      ...ofRound,
      storeId: spot.photoStoreId,
      studioName: collection('dictEntries').find(spot.studioId)?.value ?? '',
      photographerDate: spot.photographerStartDate,
    }))

  const products = collection('orderProducts')
    .where(key)
    .map((line) => ({ ...line, isReceipt: Number(isPaidByItself(studio, line)) }))

  const stage = order.serviceType === serviceKinds.service ? 'early' : 'middle'
  const balances = itemBalances(studio, order.id, round.growNum, stage)
  const services = collection('orderServices')
    .where(key)
    .map((line) => {
      const { received = 0, arrears = yuan(cents(line.productPrice) * line.productNum) } = balances.get(line.id) ?? {}
      return {
        ...line,
        orderServiceClerks: entriesOf(studio, line.orderServiceClerks),
        serviceDateArr: line.serviceBeginTime ? [line.serviceBeginTime, line.serviceEndTime] : null,
        arrears,
        isReceipt: Number(received > 0 && arrears <= 0),
      }
    })
  return { key, ofRound, spots, products, services }
}

/** A service order costs what its lines cost, whoever has changed them. */
export function priceOfLines({ collection }: Studio, orderId: number) {
  const lines = collection('orderServices').where({ orderId })
  return yuan(sumOf(lines, ({ productPrice, productNum }) => cents(productPrice) * productNum))
}

/** An order in both of its forms at once: grouped by round, and flat. */
export function orderInfoOf(studio: Studio, order: Readonly<Order>) {
  const { collection } = studio
  const { id, babys, ...fields } = order
  const living = liveRoundsOf(studio, id)
  // one in the recycle bin can still be looked at
  const rounds = living.length ? living : collection('rounds').where({ orderId: id })
  const infos = rounds.map((round) => infoOf(studio, order, round))
  const customer = storeCustomerOf(collection('customers').find(order.customerId)!)

  const next =
    infos.find(({ spots }) => spots.some((spot) => spot.photographerStatus !== stageStates.done)) ?? infos.at(-1)
  const nextSpot = next && meantSpot(next.spots)
  const services = infos.flatMap((info) => info.services)
  const products = infos.map(({ key, products: lines }) => ({
    ...key,
    products: lines.map((line) => ({ ...line, detailId: line.id, pnumber: line.pNumber })),
  }))
  const total = (count: (round: Readonly<Round>) => number | '') => sumOf(rounds, (round) => Number(count(round)))
  const balance = orderBalance(
    studio,
    id,
    rounds.map(({ growNum }) => growNum),
  )
  const seryTypeId = collection('packages').find(order.seryId)?.seryTypeIds[0]

  return {
    order: {
      ...fields,
      ...(order.serviceType === serviceKinds.service && services.length > 0 && { seryPrice: priceOfLines(studio, id) }),
      orderId: id,
      storeName: collection('stores').find(order.storeId)?.name ?? '',
      serviceTypeName: collection('serviceTypes').find(order.serviceTypeId)?.serviceName ?? '',
      orderClerks: entriesOf(studio, order.orderClerks),
      createrId: order.orderCreaters.at(-1)?.clerkId ?? null,
      createrName: namesOf(order.orderCreaters),
      developId: order.orderDevelopId.at(-1)?.clerkId ?? null,
      developer: namesOf(order.orderDevelopId),
      sourceId: customer.channelId,
      sourceType: collection('channels').find(customer.channelId)?.channelName ?? '',

      orderType: order.serviceType,
      seryTypeId: seryTypeId ?? null,
      seryType: collection('dictEntries').find(seryTypeId)?.value ?? '',
      growNum: next?.key.growNum ?? 1,
      allGrowNum: rounds.length,
      teamId: nextSpot?.teamId,
      studioId: nextSpot?.studioId,
      dayId: nextSpot?.dayId,
      photographerDate: nextSpot?.photographerStartDate ?? '',
      marryDateLunar: order.marryIsLunar,
      isLeapMonth: order.marryIsLeapMonth,
      originalPhotoNum: total((round) => round.originalPhotoNum),
      bottomEntryNum: total((round) => (round.ruDi === -1 ? round.originalPhotoNum : round.ruDi)),
      entryNum: total((round) => round.ruCe),
      refinedNum: total((round) => round.refinedNum),
      pNumber: total((round) => round.pNumber),
      orderServiceClerks: services[0]?.orderServiceClerks ?? [],
      serviceBeginTime: services[0]?.serviceBeginTime ?? '',
      serviceEndTime: services[0]?.serviceEndTime ?? '',
    },
    storeCustomer: customer,
    babys,
    shotId: order.shotId,
    receivables: balance.due,
    arrears: balance.arrears,

    orderGrowScenics: infos.map(({ key, spots, ofRound }) => ({
      ...key,
      orderScenics: spots.length ? spots : [ofRound],
    })),
    orderGrowProducts: products.map((entry) => ({ ...entry, timeName: `第${entry.growNum}次拍摄` })),
    orderGrowServices: infos.map(({ key, services: orderServices }) => ({ ...key, orderServices })),

    parents: [
      { type: 0, customerId: customer.customerId, relaName: customer.name, mobile: customer.mobile },
      ...(customer.spouseName ? [{ type: 1, relaName: customer.spouseName, mobile: customer.spouseMobile }] : []),
    ],
    orderScenics: infos.flatMap(({ spots }) => spots.slice(0, 1)),
    orderProducts: products,
    products: products.flatMap((entry) => entry.products),
    orderServices: services,
  }
}

/** A customer with the data of their last order; before the first, with what the customer's own record has. */
export function knownCustomerOf({ collection }: Studio, customer: Readonly<Customer>) {
  const last = collection('orders').where({ customerId: customer.id }).at(-1)
  const developer = collection('clerks').find(last?.orderDevelopId.at(-1)?.clerkId ?? customer.exploiterId)
  const ownBabies = customer.customerBabyList.map(
    ({ babyName, babySex, babyBirthday, isBorn, isLunar, isLeapMonth }) => ({
      babyName,
      babySex: babySex - 1,
      isBorn,
      isLunar,
      isLeapMonth,
      ...(isBorn ? { babyBirthday } : { childBrith: babyBirthday }),
    }),
  )
  const wedding = last?.marryDate ? last : { ...customer, marryIsLunar: customer.marryDateLunar }
  return {
    ...storeCustomerOf(customer),
    babys: last?.babys.length ? last.babys : ownBabies,
    developId: developer?.id ?? null,
    developName: developer?.name ?? '',
    marryDate: wedding.marryDate,
    marryIsLunar: wedding.marryIsLunar,
    marryIsLeapMonth: wedding.marryIsLeapMonth,
    expectedDay: last?.expectedDay || customer.expectedDay,
    expectedIsLunar: last?.expectedIsLunar ?? 0,
    expectedIsLeapMonth: last?.expectedIsLeapMonth ?? 0,
  }
}
