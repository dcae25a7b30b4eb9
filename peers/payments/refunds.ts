import { cardMethodId } from '../../facts/codes'
import { flowStatus } from '../../facts/money'
import { stageStates } from '../../facts/orders'
import type { Flow as ShownFlow } from '../../src/payments/flow'
import type { Refundable, RefundableItem, RefundEarner } from '../../src/payments/refund/refund.api'
import { paymentsPage } from '../common/callers'
import { findRound, orderGone, liveOrder } from '../common/orders/findOrders'
import { keyOf, liveRoundsOf, type RoundKey } from '../common/orders/records'
import { allowed, notAllowed, reach } from '../common/organisation/access'
import { balanceOf, cardBalance, whyNotPaidAgain } from '../common/payments/balances'
import { isVoided, orderFlowKinds, type Flow, type MoneyStage } from '../common/payments/records'
import { flowsAlong, moneyLeft, isByCard, returnable, takeFrom, type Held } from '../common/payments/returns'
import { ok, refuse, route, type Answer, type Call } from '../kernel/endpoint'
import { amountOf, cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { bookCollection, isAudited, type SentCollection, type Terms } from './bookCollection'
import { incomeRefund, paymentRights } from './menu'
import { sharesGivenBack } from './shares'
import { flowRow } from './tradeInfo'

/** By the `status` of a search for stores. */
const stages: Record<string, MoneyStage | undefined> = { 1: 'early', 2: 'late', 3: 'middle' }
const refundStatuses = { early: flowStatus.earlyRefund, middle: flowStatus.middleRefund, late: flowStatus.lateRefund }
const stageNames = ['early', 'middle', 'late'] as const
const refundStageOf = (status: number) =>
  orderFlowKinds[status]?.sign === -1 ? orderFlowKinds[status].stage : undefined

function stateOfOrder(studio: Studio, orderId: number) {
  const { collection } = studio
  const rounds = liveRoundsOf(studio, orderId)
  const spots = collection('arrangements').where({ orderId })
  return {
    isStart:
      spots.some(({ photographerStatus }) => photographerStatus !== stageStates.waiting) ||
      rounds.some((round) => Object.values(round.stages).some(({ status }) => status !== stageStates.waiting)) ||
      collection('orderServices').where({ orderId, serviceStatus: stageStates.done }).length > 0,
    isRefundAll: rounds
      .map(({ growNum }) => balanceOf(studio, orderId, growNum))
      .every(({ total, deposit }) => !total.received && !deposit),
    isPhotoArrange: spots.some(({ photographerStartDate }) => photographerStartDate),
  }
}

/** Early money is the order's, so a refund of it is booked with the payments, and needs only that some round lives. */
const ownerOf = (call: Call<unknown>, stage: MoneyStage, key: Partial<Record<keyof RoundKey, unknown>>) =>
  stage === 'early'
    ? liveOrder(call, key.orderId) && { orderId: Number(key.orderId), growNum: 1 }
    : findRound(call, key)

/** Gives back money of the flows along which this refund goes, as far as they hold it and its method allows. */
export function giveBack(
  call: Call<SentCollection & { imgUrl?: string }>,
  refunded: Terms['flow'] & Pick<Flow, 'orderId' | 'growNum' | 'otherOrderId'>,
  itemId?: number,
): Answer {
  const { body } = call
  const amount = amountOf(body.received)
  if (!amount) return refuse('请输入有效的退款金额')
  const flow = { ...refunded, imgUrl: body.imgUrl ?? '' }
  const money = { ...flow, payMethodId: String(body.payMethodId ?? ''), memberId: Number(body.memberId) }
  const sources = returnable(call, money, itemId)
  const sumOfAll = (held: Held[]) => sumOf(held, ({ left }) => left)
  if (cents(amount) > sumOfAll(sources)) {
    const inAll = sumOfAll(returnable(call, { ...money, payMethodId: cardMethodId }, itemId))
    return refuse(cents(amount) > inAll ? '退款金额不能大于可退金额' : '会员卡支付的部分只能退回会员卡')
  }
  return bookCollection(call, { flow: { ...flow, returned: takeFrom(sources, amount) }, isRefund: true })
}

function refund(call: Call<SentCollection>) {
  const { body } = call
  const kind = Number(body.collectionTypeId)
  const stage = refundStageOf(kind)
  if (!stage) return findRound(call, body) ? refuse('请选择退款类别') : orderGone
  const owner = ownerOf(call, stage, body)
  if (!owner) return orderGone
  const { customerId } = call.collection('orders').find(owner.orderId)!
  const flow = { ...keyOf(owner), otherOrderId: 0, customerId, status: kind, collectionTypeId: kind }
  const booked = giveBack(call, flow, Number(body.tradeId) || undefined)
  return booked.ok ? ok(stateOfOrder(call, owner.orderId), '退款成功') : booked
}

/** The money counts as paid again, so there must be room for it where it came from, and a card must still hold it. */
function cancel(call: Call) {
  const flow = call.collection('flows').find(call.params.id)
  if (flow?.otherOrderId) return cancelOtherRefund(call, flow)
  if (!allowed(call, paymentRights.refund)) return notAllowed()
  const stage = flow && refundStageOf(flow.status)
  if (!flow || !stage || !ownerOf(call, stage, flow)) return refuse('该退款记录不存在')
  if (isVoided(flow)) return refuse('该退款已作废')
  const objection = whyNotPaidAgain(call, flow)
  if (objection) return refuse(objection)
  return voidRefund(call, flow)
}

function cancelOtherRefund(call: Call, flow: Readonly<Flow>) {
  if (!allowed(call, incomeRefund)) return notAllowed()
  const isRefund = flow.status === flowStatus.otherRefund && reach(call, flow.storeId)
  if (!isRefund) return refuse('该退款记录不存在')
  return isVoided(flow) ? refuse('该退款已作废') : voidRefund(call, flow)
}

/** For every refund whose money has its place again. */
function voidRefund(call: Call, flow: Readonly<Flow>) {
  const { id, memberId, received } = flow
  if (isAudited(call, flow)) return refuse('该退款已审核，不能作废')
  if (memberId && cents(received) > cents(cardBalance(call, memberId).balance)) {
    return refuse('会员卡余额不足，不能作废')
  }
  call.collection('flows').patch(id, { cancelStatus: 1 })
  return ok(null, '作废成功')
}

/** Whom a refund of all that can go back would be taken from, each with their part of it. */
export function refundEarners(studio: Studio, account: Parameters<typeof flowsAlong>[1]): RefundEarner[] {
  const held = moneyLeft(flowsAlong(studio, account)).filter(({ left }) => left > 0)
  const whole = sumOf(held, ({ left }) => left)
  const shares = sharesGivenBack(studio, takeFrom(held, yuan(whole)), '')
  return shares.map(({ clerkId, clerkName, clerkType, achievementAmount }) => ({
    clerkId,
    clerkName,
    clerkType,
    percentage: Math.round((cents(achievementAmount) / whole) * 10_000) / 100,
  }))
}

/** The flows of one stage of a round. */
const flowsIn = (studio: Studio, key: RoundKey, stage: MoneyStage) =>
  flowsAlong(studio, { ...keyOf(key), status: refundStatuses[stage], memberId: 0, otherOrderId: 0 })

/** The add-on sales and service lines that a refund can be for, with what can go back of each. */
function itemsOf(studio: Studio, key: RoundKey) {
  const { collection } = studio
  return stageNames.flatMap((stage) => {
    const held = moneyLeft(flowsIn(studio, key, stage)).filter(({ itemId, left }) => itemId && left > 0)
    return [...new Set(held.map(({ itemId }) => itemId))].map((itemId) => {
      const own = held.filter((one) => one.itemId === itemId)
      const sum = (parts: Held[]) => yuan(sumOf(parts, ({ left }) => left))
      const sale = collection('addOnSales').find(itemId)
      const name = stage === 'late' ? sale && (sale.addProduct || sale.secondSaleType) : nameOfLine(studio, itemId)
      return {
        id: itemId,
        collectionTypeId: refundStatuses[stage],
        name: name ?? '',
        refundable: sum(own),
        memberReceived: sum(own.filter(({ flow }) => isByCard(flow))),
      }
    })
  })
}
const nameOfLine = ({ collection }: Studio, id: number) => collection('orderServices').find(id)?.productName

const path = 'sorvane/guest/payment'

/** Whoever gives up an order must know what was paid on it. */
const readers = [paymentsPage, '/orderManage']

export const refundEndpoints = [
  route('get', `${path}/refundInfo/:orderId/:growNum`, readers, (call) => {
    const round = findRound(call, call.params)
    if (!round) return orderGone
    const { early, middle, late } = balanceOf(call, round.orderId, round.growNum)
    return ok({
      beforeRefundable: early.received,
      beforeMemberReceived: early.byCard,
      serviceRefundable: middle.received,
      serviceMemberReceived: middle.byCard,
      afterRefundable: late.received,
      afterMemberReceived: late.byCard,
      items: itemsOf(call, round),
      earners: stageNames.flatMap((stage) => {
        const status = refundStatuses[stage]
        const earners = refundEarners(call, { ...keyOf(round), status, memberId: 0, otherOrderId: 0 })
        return earners.map((earner) => ({ ...earner, collectionTypeId: status }))
      }),
    } satisfies Refundable & { items: RefundableItem[]; earners: RefundEarner[] })
  }),
  route('get', `${path}/refundList/:orderId/:growNum`, readers, (call) => {
    const round = findRound(call, call.params)
    if (!round) return orderGone
    const flows = stageNames.flatMap((stage) => flowsIn(call, round, stage))
    const refunds = flows.filter(({ status }) => refundStageOf(status))
    return ok(
      refunds.toSorted((one, other) => other.id - one.id).map((flow) => flowRow(call, flow)) satisfies ShownFlow[],
    )
  }),
  // the stores that took this stage's money
  route('post', `${path}/getRefundStore`, readers, (call) => {
    const stage = stages[String(call.body.status)]
    const owner = stage && ownerOf(call, stage, call.body)
    if (!owner) return orderGone
    const taken = flowsIn(call, owner, stage).filter(({ status }) => !refundStageOf(status))
    const ids = [...new Set(taken.map(({ storeId }) => storeId))]
    return ok(ids.map((id) => ({ id, storeName: call.collection('stores').find(id)?.name })))
  }),
  route('post', `${path}/refundOperation`, paymentRights.refund, refund),
  route('get', `${path}/refund/cancel/:id`, [paymentRights.refund, incomeRefund], cancel),
]
