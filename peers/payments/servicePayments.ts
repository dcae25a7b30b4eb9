import { flowStatus } from '../../facts/money'
import { serviceKinds } from '../../facts/orders'
import { findOrder, findRound, orderGone } from '../common/orders/findOrders'
import { balanceOf, itemBalances } from '../common/payments/balances'
import type { Flow } from '../common/payments/records'
import { ok, refuse, route, type Answer, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { cents, sumOf, yuan } from '../kernel/money'
import { bookCollection, bringCardBack, changeFlow, deleteFlow, timeOf, type Terms } from './bookCollection'
import { earlyStatuses } from './earlyPayments'
import { paymentRights } from './menu'
import { bookLines, lineGone, type SentLinePayment } from './paidLines'
import { tradeOf } from './tradeInfo'

type PaymentCall = Call<SentLinePayment>

function findServiceOrder(call: Call<unknown>, orderId: unknown) {
  const round = findRound(call, { orderId })
  const order = round && findOrder(call, orderId)
  if (!round || order?.serviceType !== serviceKinds.service) return undefined
  const lines = call.collection('orderServices').where({ orderId: order.id })
  return { round, lines, owner: { orderId: order.id, growNum: 1, customerId: order.customerId } }
}

/** Pays products where the order has some, else the order. */
function pay(call: PaymentCall, { edited, deposit }: Pick<Terms, 'edited' | 'deposit'> = {}): Answer {
  const order = findServiceOrder(call, (edited ?? deposit ?? call.body).orderId)
  if (!order) return orderGone
  const sentKind = Number(call.body.collectionTypeId)
  const kind = deposit && sentKind === flowStatus.deposit ? flowStatus.earnest : sentKind
  if (!earlyStatuses.includes(kind)) return refuse('请选择收款类别')

  const flow = { ...order.owner, status: kind, collectionTypeId: kind, ...(deposit && { tradeId: deposit.id }) }
  if (order.lines.length) return bookLines(call, 'early', { flow, edited, deposit })
  return bookCollection(call, { flow, edited, deposit, owed: balanceOf(call, flow.orderId, 1).early.arrears })
}

function takeDeposit(call: PaymentCall) {
  const order = findServiceOrder(call, call.body.orderId)
  if (!order) return orderGone
  if (!order.lines.length && tradeOf(call, order.round).capitalFlows.length) {
    return refuse('该订单已有押金或收款，不能再收押金')
  }
  const flow = { ...order.owner, status: flowStatus.deposit, collectionTypeId: flowStatus.deposit }
  return bookCollection(call, { flow, shares: [], isMethodOptional: true })
}

const depositGone = refuse('该押金不存在，或已退回、已转前期')

/** Ends a deposit that is still held, if `use` succeeds. */
function closeDeposit(
  call: Call<unknown>,
  id: unknown,
  use: (deposit: Readonly<Flow>) => Answer,
  closedTime = momentText(),
) {
  const deposit = call.collection('flows').find(id)
  if (deposit?.status !== flowStatus.deposit || deposit.closedTime || !findOrder(call, deposit.orderId)) {
    return depositGone
  }
  const answer = use(deposit)
  if (answer.ok) call.collection('flows').patch(deposit.id, { closedTime })
  return answer
}

/**
 * The card that paid the deposit has paid: the request names none. The money stops being a deposit on the day on which it
 * counts as a payment.
 */
const convertDeposit = (call: PaymentCall) =>
  closeDeposit(
    call,
    call.body.tradeId,
    (deposit) => pay({ ...call, body: { ...call.body, memberId: deposit.memberId } }, { deposit }),
    timeOf(call.body.paymentTime),
  )

function returnDeposit(call: Call) {
  const answer = closeDeposit(call, call.body.id, () => ok(null, '退回成功'))
  if (answer.ok) bringCardBack(call, call.collection('flows').find(call.body.id)!.memberId)
  return answer
}

const deletePayment = (call: Call) =>
  call.collection('flows').find(call.body.id)?.closedTime
    ? depositGone
    : deleteFlow([...earlyStatuses, flowStatus.deposit])(call)

function deleteProduct(call: Call) {
  const line = call.collection('orderServices').find(call.body.id)
  const order = line && findServiceOrder(call, line.orderId)
  if (!order) return lineGone
  const balances = itemBalances(call, line.orderId, 1, 'early')
  const { due, received } = balances.get(line.id)!
  if (received) return refuse('存在收款，不可删除！')
  if (cents(due) > cents(balanceOf(call, line.orderId, 1).early.arrears)) {
    return refuse('删除后订单金额不足以抵扣优惠，请先修改优惠金额')
  }
  call.collection('orderServices').remove(line.id)
  const seryPrice = yuan(sumOf([...balances.values()], (one) => cents(one.due)) - cents(due))
  call.collection('orders').patch(line.orderId, { seryPrice })
  return ok(null, '删除成功')
}

const path = 'sorvane/guest/payment'

export const servicePaymentEndpoints = [
  route<SentLinePayment>('post', `${path}/servicePay`, paymentRights.service, (call) => pay(call)),
  route<SentLinePayment>('post', `${path}/servicePayProduct`, paymentRights.service, (call) => pay(call)),
  route<SentLinePayment>('post', `${path}/servicePayProductEdit`, paymentRights.correction, (call) =>
    changeFlow(call, '修改', earlyStatuses, (edited) => pay(call, { edited })),
  ),
  route('post', `${path}/depositPayment`, paymentRights.service, takeDeposit),
  route('post', `${path}/depositToBefore`, paymentRights.service, convertDeposit),
  route('post', `${path}/backDeposit`, paymentRights.depositReturn, returnDeposit),
  route('post', `${path}/deleteServicePay`, paymentRights.serviceDeletion, deletePayment),
  route('post', `${path}/deleteProductTrade`, paymentRights.serviceLineDeletion, deleteProduct),
]
