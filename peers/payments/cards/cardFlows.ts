import { flowStatus } from '../../../facts/money'
import { takers } from '../../common/callers'
import { cardBalance } from '../../common/payments/balances'
import { collectionTypes, isVoided, orderFlowKinds, type Flow } from '../../common/payments/records'
import { refundedOf } from '../../common/payments/returns'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { cents } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { deleteFlow, isAudited } from '../bookCollection'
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

/**
 * Whether something of a recharge went back. A refunded gift doesn't name its recharge: the gift counts as gone once less
 * than it is left on the card.
 */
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

export const cardFlowEndpoints = [
  route('post', `${path}/getRecordList`, takers, listRecords),
  route('post', `${path}/deleteMemberRecord`, deletionRights, deleteDeduction),
  route('post', `${path}/deleteMemberRecharge`, cardRights.rechargeDeletion, deleteRecharge),
]
