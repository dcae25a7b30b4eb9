import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { amountOf, cents } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { findRound, orderGone } from '../orders/findOrders'
import { keyOf, stageStates, type RoundKey } from '../orders/records'
import { balanceOf, cardBalance } from './balances'
import { bookCollection, type SentCollection } from './bookCollection'
import { cardMethodId, orderFlowKinds, type Flow, type MoneyStage } from './records'
import { flowRow } from './tradeInfo'
import { paymentsPage } from './menu'

/** By the `status` of a search for stores. */
const stages: Record<string, MoneyStage | undefined> = { 1: 'early', 2: 'late', 3: 'middle' }
const refundStageOf = (status: number) =>
  orderFlowKinds[status]?.sign === -1 ? orderFlowKinds[status].stage : undefined

function stateOfOrder(studio: Studio, orderId: number) {
  const { collection } = studio
  const rounds = collection('rounds').where({ orderId, delType: 0 })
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

function refund(call: Call<SentCollection & { imgUrl?: string }>) {
  const { body } = call
  const round = findRound(call, body)
  if (!round) return orderGone
  const kind = Number(body.collectionTypeId)
  const stage = refundStageOf(kind)
  if (!stage) return refuse('请选择退款类别')
  const amount = cents(amountOf(body.received))
  if (!amount) return refuse('请输入有效的退款金额')

  const { received, byCard } = balanceOf(call, round.orderId, round.growNum)[stage]
  if (amount > cents(received)) return refuse('退款金额不能大于可退金额')
  if (String(body.payMethodId) !== cardMethodId && amount > cents(received) - cents(byCard)) {
    return refuse('会员卡支付的部分只能退回会员卡')
  }
  const { customerId } = call.collection('orders').find(round.orderId)!
  const flow = { ...keyOf(round), customerId, status: kind, collectionTypeId: kind, imgUrl: body.imgUrl ?? '' }
  const booked = bookCollection(call, { flow, isRefund: true })
  return booked.ok ? ok(stateOfOrder(call, round.orderId), '退款成功') : booked
}

/** The money counts as paid again, so there must be room for it on the order, and a card must still hold it. */
function cancel(call: Call) {
  const flow = call.collection('flows').find(call.params.id)
  const stage = flow && refundStageOf(flow.status)
  if (!flow || !stage || !findRound(call, flow)) return refuse('该退款记录不存在')
  if (flow.cancelStatus === 1) return refuse('该退款已作废')
  if (cents(flow.received) > cents(balanceOf(call, flow.orderId, flow.growNum)[stage].arrears)) {
    return refuse('作废后已收金额将超过应收金额，不能作废')
  }
  if (flow.memberId && cents(flow.received) > cents(cardBalance(call, flow.memberId).balance)) {
    return refuse('会员卡余额不足，不能作废')
  }
  call.collection('flows').patch(flow.id, { cancelStatus: 1 })
  return ok(null, '作废成功')
}

const flowsOf = ({ collection }: Studio, key: RoundKey, holds: (flow: Flow) => unknown) =>
  collection('flows').where(keyOf(key)).filter(holds)

const path = 'sorvane/guest/payment'
const mayRefund = 'theGuestPayment_refund'

export const refundEndpoints = [
  route('get', `${path}/refundInfo/:orderId/:growNum`, paymentsPage, (call) => {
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
    })
  }),
  route('get', `${path}/refundList/:orderId/:growNum`, paymentsPage, (call) => {
    const round = findRound(call, call.params)
    if (!round) return orderGone
    const refunds = flowsOf(call, round, ({ status }) => refundStageOf(status))
    return ok(refunds.toSorted((one, other) => other.id - one.id).map((flow) => flowRow(call, flow)))
  }),
  // the stores that took this stage's money
  route('post', `${path}/getRefundStore`, paymentsPage, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const stage = stages[String(call.body.status)]
    const taken = flowsOf(
      call,
      round,
      ({ status }) => orderFlowKinds[status]?.stage === stage && !refundStageOf(status),
    )
    const ids = [...new Set(taken.map(({ storeId }) => storeId))]
    return ok(ids.map((id) => ({ id, storeName: call.collection('stores').find(id)?.name })))
  }),
  route('post', `${path}/refundOperation`, mayRefund, refund),
  route('get', `${path}/refund/cancel/:id`, mayRefund, cancel),
]
