import { cardMethodId } from '../../facts/codes'
import { auditStates, flowStatus, middleKinds, rechargeKinds, saleKinds } from '../../facts/money'
import { removals, serviceKinds, stageStates } from '../../facts/orders'
import { shootingStatus } from '../common/orders/orderStatus'
import { blankOrderService, keyOf, type Order, type Round, type Staff } from '../common/orders/records'
import { balanceOf } from '../common/payments/balances'
import { payMethods, payMethodType, type Flow } from '../common/payments/records'
import { colleague, inTurn, pastMoment } from '../customers/demoPeople'
import { dayOf, today } from '../kernel/days'
import { minutesAgo } from '../kernel/moments'
import { cents, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { demoOrder } from '../orders/demoOrder'
import { addFlow } from './addFlow'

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

/** Books money of an order; its own staff earn from it unless others are named. */
function pay(studio: Studio, order: Readonly<Order>, money: OrderMoney, earners = order.orderClerks) {
  const { id: orderId, storeId, customerId } = order
  return book(studio, earners, { orderId, storeId, customerId, ...money })
}
type OrderMoney = Omit<Money, 'storeId' | 'customerId'> & { storeId?: number }

/** What has been paid for a demo order by now. */
export function payFor(studio: Studio, order: Readonly<Order>) {
  const { collection } = studio
  const rounds = collection('rounds').where({ orderId: order.id })
  const { delType } = rounds[0]!
  if (delType === removals.deleted) return
  if (order.serviceType === serviceKinds.service) return void payForService(studio, order)
  if (delType) return void payAndRefund(studio, order, rounds[0]!)
  payForPackage(studio, order, rounds[0]!)

  const hasProducts = collection('products').where({ storeId: order.storeId, status: 0 }).length > 0
  for (const round of hasProducts ? rounds : []) {
    if (round.stages.select.finished && round.id % 2) sellMore(studio, order, round)
    else if (round.stages.beginner.planned && round.id % 6 === 2) serveMore(studio, order, round)
  }
}

function payForService(studio: Studio, order: Readonly<Order>) {
  const { id: orderId, seryPrice, createTime: paymentTime } = order
  const [line] = studio.collection('orderServices').where({ orderId })
  if (!line) return void pay(studio, order, { status: flowStatus.deposit, received: 300, paymentTime }, [])
  const isPaid = orderId % 2 || dayOf(line.serviceBeginTime) === today()
  const received = isPaid ? line.productPrice : line.productPrice / 2
  const status = received === seryPrice ? flowStatus.whole : flowStatus.earnest
  const orderServices = [{ serviceId: line.id, received }]
  pay(studio, order, { status, received, paymentTime, orderServices })
}

function earnestFor({ collection }: Studio, { seryId, seryPrice }: Readonly<Order>) {
  const advance = Number(collection('packages').find(seryId)?.advanceAmount) || 200
  return Math.min(advance, seryPrice)
}

function payAndRefund(studio: Studio, order: Readonly<Order>, { delTime }: Readonly<Round>) {
  const received = earnestFor(studio, order)
  if (!received) return
  pay(studio, order, { status: flowStatus.earnest, received, paymentTime: order.createTime })
  pay(studio, order, { status: flowStatus.earlyRefund, received, paymentTime: delTime, remark: '退单' })
}

/** At once, or an earnest and the rest at the first shooting, though not by everybody. */
function payForPackage(studio: Studio, order: Readonly<Order>, first: Readonly<Round>) {
  const { id: orderId, seryPrice, createTime: paymentTime } = order
  const earnest = earnestFor(studio, order)
  if (orderId % 4 === 0) pay(studio, order, { status: flowStatus.whole, received: seryPrice, paymentTime })
  else if (earnest) pay(studio, order, { status: flowStatus.earnest, received: earnest, paymentTime })

  const spots = studio.collection('arrangements').where(keyOf(first))
  const { arrears } = balanceOf(studio, orderId, 1).early
  if (!arrears || shootingStatus(spots) !== stageStates.done || orderId % 7 === 0) return
  const rest = { status: flowStatus.rest, received: arrears, paymentTime: spots[0]!.finished }
  pay(studio, order, orderId === demoOrder(studio, 'arrived').id ? { ...rest, storeId: 2 } : rest)
}

function sellMore(studio: Studio, order: Readonly<Order>, { id, growNum, stages: { select } }: Readonly<Round>) {
  const { collection } = studio
  const product = inTurn(collection('products').where({ storeId: order.storeId, status: 0 }).slice(0, 6), id)
  const price = Number(product.productPrice)
  const sale = collection('addOnSales').insert({
    orderId: order.id,
    growNum,
    collectedTypeId: saleKinds.secondSale,
    secondSaleTypeId: saleKinds.secondSale,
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
  const money = { status: flowStatus.late, received, paymentTime: select.finished, growNum, tradeId: sale.id }
  pay(studio, order, money, select.clerks)
}

function serveMore(studio: Studio, order: Readonly<Order>, { id, growNum }: Readonly<Round>) {
  const { collection } = studio
  const { id: orderId, storeId, orderClerks } = order
  const product = collection('products').where({ storeId, productName: '加拍一组造型' })[0]
  if (!product) return
  const { finished } = collection('arrangements').where({ orderId, growNum: 1 })[0]!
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
    serviceStatus: stageStates.done,
    finished,
  })
  const isWhole = id % 4 === 0
  const received = isWhole ? line.productPrice : 100
  pay(studio, order, {
    status: flowStatus.middle,
    received,
    paymentTime: finished,
    growNum,
    collectionTypeId: isWhole ? middleKinds.whole : middleKinds.earnest,
    orderServices: [{ serviceId: line.id, received }],
    saleId: orderClerks[0]!.clerkId,
    saleName: orderClerks[0]!.clerkName,
  })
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
    collectionTypeId: rechargeKinds.earlyRecharge,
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
