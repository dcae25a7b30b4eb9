import { colleague, inTurn, pastMoment } from '../customers/demoPeople'
import { dayOf, today } from '../kernel/days'
import { cents, yuan } from '../kernel/money'
import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { demoOrder } from '../orders/demoOrder'
import { shootingStatus } from '../common/orders/orderStatus'
import {
  blankOrderService,
  keyOf,
  serviceKinds,
  stageStates,
  type Order,
  type Round,
  type Staff,
} from '../common/orders/records'
import { addFlow } from './addFlow'
import { balanceOf } from '../common/payments/balances'
import {
  auditStates,
  cardMethodId,
  flowStatus,
  payMethods,
  payMethodType,
  rechargeKinds,
  type Flow,
} from '../common/payments/records'

type Money = Partial<Flow> & Pick<Flow, 'storeId' | 'customerId' | 'status' | 'received' | 'paymentTime'>

/** Books money that these people earn from alike; what is older than three days has passed its audit. */
function book(studio: Studio, earners: Staff[], money: Money) {
  const turn = studio.collection('flows').all().length
  const payMethodId = money.payMethodId ?? inTurn(['1002', '1003', '1002', '1001', '1004'], turn)
  const { clerkId: payeeId, clerkName: payee } = colleague(studio, money.storeId, '前台')
  const { received, paymentTime } = money
  const achievements = earners.map(({ clerkId, clerkName }, place) => ({
    id: place + 1,
    clerkId,
    clerkName,
    clerkType: '' as const,
    scenicName: '',
    isMaster: place ? 0 : 1,
    amount: received,
    rate: 100 / earners.length,
    achievementAmount: yuan(Math.round(cents(received) / earners.length)),
    achievementType: 0,
    serviceId: money.orderServices?.[0]?.serviceId,
    allocatedAt: paymentTime,
  }))
  return addFlow(studio, {
    collectionTypeId: money.status,
    payMethodId,
    payMethod: payMethods[Number(payMethodId) as keyof typeof payMethods],
    payeeId,
    payee,
    achievements,
    auditStatus: paymentTime < minutesAgo(3 * 24 * 60) ? auditStates.passed : auditStates.open,
    ...money,
  })
}

/** What has been paid for a demo order by now. */
export function payFor(studio: Studio, order: Readonly<Order>) {
  const { collection } = studio
  const { id: orderId, storeId, customerId, seryPrice, createTime } = order
  const rounds = collection('rounds').where({ orderId })
  const pay = (
    status: number,
    received: number,
    paymentTime: string,
    more: Partial<Flow> = {},
    earners = order.orderClerks,
  ) => book(studio, earners, { orderId, storeId, customerId, status, received, paymentTime, ...more })
  const { delType, delTime } = rounds[0]!
  if (delType === 1) return

  if (order.serviceType === serviceKinds.service) {
    const [line] = collection('orderServices').where({ orderId })
    if (!line) return void pay(flowStatus.deposit, 300, createTime, {}, [])
    const isPaid = orderId % 2 || dayOf(line.serviceBeginTime) === today()
    const received = isPaid ? line.productPrice : line.productPrice / 2
    const status = received === seryPrice ? flowStatus.whole : flowStatus.earnest
    return void pay(status, received, createTime, { orderServices: [{ serviceId: line.id, received }] })
  }

  const advance = Number(collection('packages').find(order.seryId)?.advanceAmount) || 200
  const earnest = Math.min(advance, seryPrice)
  if (orderId % 4 === 0 && !delType) pay(flowStatus.whole, seryPrice, createTime)
  else if (earnest) pay(flowStatus.earnest, earnest, createTime)
  if (delType && earnest) pay(flowStatus.earlyRefund, earnest, delTime, { remark: '退单' })
  if (delType) return

  // the rest is paid at the first shooting, though not by everybody
  const spots = collection('arrangements').where(keyOf(rounds[0]!))
  const { arrears } = balanceOf(studio, orderId, 1).early
  if (arrears && shootingStatus(spots) === stageStates.done && orderId % 7) {
    pay(flowStatus.rest, arrears, spots[0]!.finished, orderId === demoOrder(studio, 'arrived').id ? { storeId: 2 } : {})
  }

  const hasProducts = collection('products').where({ storeId, status: 0 }).length > 0
  for (const round of hasProducts ? rounds : []) {
    if (round.stages.select.finished && round.id % 2) sellMore(round)
    else if (round.stages.beginner.planned && round.id % 6 === 2) serveMore(round)
  }

  function sellMore({ id, growNum, stages: { select } }: Readonly<Round>) {
    const product = inTurn(collection('products').where({ storeId, status: 0 }).slice(0, 6), id)
    const price = Number(product.productPrice)
    const sale = collection('addOnSales').insert({
      orderId,
      growNum,
      collectedTypeId: 3,
      secondSaleTypeId: 3,
      secondSaleType: '选片二销',
      productId: product.id,
      productName: product.productName,
      productPrice: price,
      addProduct: `${product.productName}，加选 ${5 + (id % 10)} 张`,
      receivables: price + 300,
      scenicId: '',
      scenicName: '',
      payeeClerks: select.clerks,
      createTime: select.finished,
    })
    const received = id % 3 ? sale.receivables : sale.receivables / 2
    pay(flowStatus.late, received, select.finished, { growNum, tradeId: sale.id }, select.clerks)
  }

  function serveMore({ id, growNum }: Readonly<Round>) {
    const product = collection('products').where({ storeId, productName: '加拍一组造型' })[0]
    if (!product) return
    const line = collection('orderServices').insert({
      ...blankOrderService,
      orderId,
      growNum,
      productId: product.id,
      productName: product.productName,
      productTypeName: collection('dictEntries').find(product.productTypeId)!.value,
      productPrice: Number(product.productPrice),
      source: 2,
      moneyAffiliation: 2,
      serviceStatus: 1,
      finished: spots[0]!.finished,
    })
    const isWhole = id % 4 === 0
    const received = isWhole ? line.productPrice : 100
    const paid = { growNum, collectionTypeId: isWhole ? 15 : 20, orderServices: [{ serviceId: line.id, received }] }
    const { clerkId: saleId, clerkName: saleName } = order.orderClerks[0]!
    pay(flowStatus.middle, received, spots[0]!.finished, { ...paid, saleId, saleName })
  }
}

/** Cards of customers who still owe something: what was paid in, and the gift on top. Some have two. */
const cards: [customer: number, received: number, gift: number][] = [
  [0, 3000, 500],
  [0, 1000, 100],
  [1, 5000, 1000],
  [2, 100, 0],
  [3, 500, 0],
]

/** A customer who has ordered opens a card, with what is paid in and a gift on top. */
export function openCard(studio: Studio, order: Readonly<Order>, received: number, giveAmount: number) {
  const { collection } = studio
  const { storeId, createTime, orderClerks: memberClerks } = order
  const { id: customerId, name, mobile } = collection('customers').find(order.customerId)!
  const chargeType = '前期充值'
  const card = collection('memberCards').insert({
    storeId,
    customerId,
    cardNumber: `${88_000_000 + storeId * 10_000 + collection('memberCards').all().length + 1}`,
    name,
    mobile,
    chargeType,
    createTime,
    remark: '',
    memberClerks,
    isDel: 0,
  })
  book(studio, memberClerks, {
    storeId,
    customerId,
    memberId: card.id,
    received,
    paymentTime: createTime,
    status: flowStatus.recharge,
    collectionTypeId: rechargeKinds.early,
    chargeType,
    giveAmount,
    totalAmount: received + giveAmount,
  })
  return card
}

/** A part of an order's price is paid from a card. */
export const payByCard = (
  studio: Studio,
  { id: orderId, storeId, customerId, orderClerks }: Readonly<Order>,
  memberId: number,
  received: number,
  paymentTime: string,
) =>
  book(studio, orderClerks, {
    orderId,
    storeId,
    customerId,
    memberId,
    received,
    paymentTime,
    status: flowStatus.rest,
    payMethodId: cardMethodId,
  })

function openCards(studio: Studio, storeId: number) {
  const { collection } = studio
  const owing = collection('orders')
    .where({ storeId })
    .filter(({ id }) => {
      const isAlive = !collection('rounds').where({ orderId: id })[0]!.delType
      return isAlive && balanceOf(studio, id, 1).early.arrears > 500
    })
  for (const [place, received, giveAmount] of cards) {
    const order = owing[place]
    if (!order) continue
    const { id } = openCard(studio, order, received, giveAmount)
    // this one is used up
    if (place === 3) payByCard(studio, order, id, received, order.createTime)
  }
}

export function seedPayments(studio: Studio) {
  const { collection } = studio
  for (const [id, value] of Object.entries(payMethods)) {
    collection('dictEntries').insert({ id: Number(id), storeId: 0, dictType: payMethodType, value, parentId: 0 })
  }
  for (const order of collection('orders').all()) payFor(studio, order)
  for (const storeId of [1, 2]) openCards(studio, storeId)

  const { id: orderId, storeId, customerId, orderClerks } = demoOrder(studio, 'refunded')
  const refund = { orderId, storeId, customerId, status: flowStatus.earlyRefund, paymentTime: pastMoment(-2, '16:00') }
  book(studio, orderClerks, { ...refund, received: 200, remark: '金额录错', cancelStatus: 1 })
  book(studio, orderClerks, { ...refund, received: 100, remark: '少拍一组造型，退差价' })
}
