import { takers } from '../../common/callers'
import { cardBalance, payableFrom } from '../../common/payments/balances'
import {
  cardMethodId,
  collectionTypes,
  flowStatus,
  isVoided,
  orderFlowKinds,
  type Flow,
} from '../../common/payments/records'
import { refundedOf } from '../../common/payments/returns'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { amountOf, cents } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { addFlow } from '../addFlow'
import { bookCollection, deleteFlow, isAudited, type SentCollection } from '../bookCollection'
import { cardRights, deletionRights } from '../menu'
import { refundEarners } from '../refunds'
import { flowRow } from '../tradeInfo'
import { cardGone, findCard, path } from './cardRow'

/** The `status` under which a card lists what orders took from it or gave back. */
const deduction = 5
const refundNames: Record<number, string | undefined> = {
  [flowStatus.earlyRefund]: '前期退款',
  [flowStatus.middleRefund]: '中期退款',
  [flowStatus.lateRefund]: '选片二销退款',
  [flowStatus.otherRefund]: '其他收入退款',
}

/** Of gifts, no recharge is named: one counts as taken back when the card no longer holds as much. */
const isRefunded = (studio: Studio, recharge: Readonly<Flow>) =>
  refundedOf(studio, recharge) > 0 ||
  cents(recharge.giveAmount) > cents(cardBalance(studio, recharge.memberId).giveAmount)

function recordOf(call: Call, flow: Readonly<Flow>) {
  const row = {
    ...flowRow(call, flow),
    flowId: flow.id,
    orderNum: call.collection('orders').find(flow.orderId)?.orderNum ?? '',
    /** 1: the order has gone, and its flows stay as they are. */
    isStoreDel: Number(
      call
        .collection('rounds')
        .where({ orderId: flow.orderId })
        .some(({ growNum, delType }) => delType && growNum === flow.growNum),
    ),
    /** 1: it has a voucher. */
    type: Number(flow.status === flowStatus.recharge),
  }
  if (flow.status === flowStatus.recharge) return { ...row, refundStatus: Number(isRefunded(call, flow)) }
  if (flow.status === flowStatus.cardRefund) return row
  return {
    ...row,
    refundStatus: Number(row.refundAmount > 0),
    status: deduction,
    collectionType: refundNames[flow.status] ?? collectionTypes[deduction],
  }
}

function listRecords(call: Call) {
  const card = findCard(call, call.body.memberId)
  if (!card) return cardGone
  const flows = call
    .collection('flows')
    .where({ memberId: card.id })
    .filter((flow) => !isVoided(flow) && !flow.closedTime)
    .toSorted((one, other) => other.id - one.id)
  const page = pageOf(flows, call.body)
  const money = { status: flowStatus.cardRefund, memberId: card.id, orderId: 0, growNum: 1, otherOrderId: 0 }
  return ok({
    ...page,
    content: page.content.map((flow) => recordOf(call, flow)),
    earners: refundEarners(call, money),
  })
}

const paymentStatuses = Object.keys(orderFlowKinds)
  .map(Number)
  .filter((status) => orderFlowKinds[status]!.sign === 1)

function deleteDeduction(call: Call) {
  const flow = call.collection('flows').find(call.body.flowId)
  if (!flow || flow.closedTime || !findCard(call, flow.memberId)) return refuse('该消费记录不存在或已删除')
  return deleteFlow([...paymentStatuses, flowStatus.deposit, flowStatus.otherIncome])({
    ...call,
    body: { id: flow.id },
  })
}

function deleteRecharge(call: Call) {
  const flow = call.collection('flows').find(call.body.flowId)
  if (flow?.status !== flowStatus.recharge || !findCard(call, flow.memberId)) return refuse('该充值记录不存在或已删除')
  if (isAudited(call, flow)) return refuse('该充值已审核，不能删除')
  if (isRefunded(call, flow)) return refuse('该充值已有退款，不能删除')
  const { balance, arrears } = cardBalance(call, flow.memberId)
  if (cents(flow.totalAmount) > cents(balance)) return refuse('该充值已被消费，不能删除')
  if (cents(flow.totalAmount) - cents(flow.received) - cents(flow.giveAmount) > cents(arrears)) {
    return refuse('该充值的欠款已补交，请先删除补交记录')
  }
  call.collection('flows').remove(flow.id)
  return ok(null, '删除成功')
}

type SentRefund = SentCollection & { customerId?: unknown; money?: unknown; giveAmount?: unknown; imgUrl?: string }

/** The short forms may name the customer only, who must then have just one card. */
function refundedCard(call: Call<SentRefund>) {
  const { memberId, customerId } = call.body
  const owned = call.collection('memberCards').where({ customerId: Number(customerId), isDel: 0 })
  return findCard(call, memberId ?? (owned.length === 1 ? owned[0]!.id : undefined))
}

/** Gives back what was paid in, or takes back a gift; neither beyond what is left on the card. */
function refund(call: Call<SentRefund>, part: 'received' | 'giveAmount') {
  const { body, clerk, store } = call
  const card = refundedCard(call)
  if (!card) return cardGone
  const amount = amountOf(part === 'received' ? (body.received ?? body.money) : body.giveAmount)
  if (!amount) return refuse('请输入有效的退款金额')
  const { balance, arrears, giveAmount } = cardBalance(call, card.id)
  const isMoney = part === 'received'
  if (cents(amount) > cents(balance) - (isMoney ? cents(arrears) : 0)) return refuse('会员卡余额不足')
  if (cents(amount) > cents(isMoney ? payableFrom(call, card.id) : giveAmount)) {
    return refuse(`退款金额不能大于${isMoney ? '实收' : '赠送'}金额`)
  }

  const { cardRefund: status } = flowStatus
  const flow = { memberId: card.id, customerId: card.customerId, status, collectionTypeId: status }
  if (part === 'received' && body.received !== undefined) {
    if (String(body.payMethodId) === cardMethodId) return refuse('请选择退款方式')
    const booked = bookCollection(call, { flow: { ...flow, imgUrl: body.imgUrl ?? '' }, isRefund: true })
    return booked.ok ? ok(null, '退款成功') : booked
  }
  if (!body.remark) return refuse('请输入退款说明')
  const cashier = { storeId: store.id, payeeId: clerk.id, payee: clerk.name }
  addFlow(call, { ...flow, ...cashier, remark: body.remark, received: 0, [part]: amount })
  return ok(null, '退款成功')
}

export const cardFlowEndpoints = [
  route('post', `${path}/getRecordList`, takers, listRecords),
  route('post', `${path}/deleteMemberRecord`, deletionRights, deleteDeduction),
  route('post', `${path}/deleteMemberRecharge`, cardRights.rechargeDeletion, deleteRecharge),
  route<SentRefund>('post', `${path}/payMomey`, cardRights.refund, (call) => refund(call, 'received')),
  route<SentRefund>('post', `${path}/payMomey2`, cardRights.refund, (call) => refund(call, 'giveAmount')),
]
