import { cardMethodId } from '../../facts/codes'
import { auditStates, flowStatus } from '../../facts/money'
import { logOperation } from '../common/operationLog'
import { findOrder } from '../common/orders/findOrders'
import { keyOf } from '../common/orders/records'
import { allowed, inGroup, notAllowed, outOfReach, reach } from '../common/organisation/access'
import { settingsOf } from '../common/organisation/storeSettings'
import { cardBalance } from '../common/payments/balances'
import { collectionTypes, orderFlowKinds, payMethodType, type Flow } from '../common/payments/records'
import { refundedOf } from '../common/payments/returns'
import { momentOf } from '../kernel/days'
import { ok, refuse, type Answer, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { amountOf, cents } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { addFlow } from './addFlow'
import { hasConsent, useUpConsent } from './cardConsents'
import { deletionRights } from './menu'
import { faultOfShares, isByHand, storedShares, type SentShare } from './shares'

/** What every form that takes money sends. */
export interface SentCollection {
  id?: unknown
  orderId?: unknown
  growNum?: unknown
  tradeId?: unknown
  storeId?: unknown
  collectionTypeId?: unknown
  received?: unknown
  payMethodId?: unknown
  memberId?: unknown
  payeeId?: unknown
  payee?: string
  paymentTime?: string
  remark?: string
  achievements?: SentShare[]
}

export interface Terms {
  /** What the endpoint decides: whose money it is, of what kind, for which lines. */
  flow: Partial<Flow> & Pick<Flow, 'customerId' | 'status' | 'collectionTypeId'>
  /** What is still to pay; no limit unless given. A correction may take its former amount on top. */
  owed?: number
  /** The flow that is corrected. */
  edited?: Readonly<Flow>
  /** The deposit that pays: its money is there already, in its store. */
  deposit?: Readonly<Flow>
  /** In place of the body's `achievements`: those of all paid lines, each with its `serviceId`. */
  shares?: SentShare[]
  isMethodOptional?: boolean
  /** A recharge may be all gift or debt. */
  mayBeZero?: boolean
  /** The money goes back, so a card need not hold it. */
  isRefund?: boolean
}

/** When something was paid or sold: now unless a request says so. Undefined for what is no date. */
export function timeOf(sent: string | undefined) {
  const time = sent ? momentOf(sent) : momentText()
  return Number.isNaN(Date.parse(time)) ? undefined : time
}

/** A card pays what it holds, if its holder agrees. One that was deleted pays no more, but takes money back. */
function faultOfCard(call: Call<SentCollection>, received: number, former?: Readonly<Flow>) {
  const card = call.collection('memberCards').find(call.body.memberId)
  const isFormer = card && former?.memberId === card.id
  if (!card || (card.isDel && received && !isFormer) || !inGroup(call, card.storeId)) return '请选择会员卡信息'
  const paidBefore = isFormer ? cents(former.received) : 0
  if (cents(received) > cents(cardBalance(call, card.id).balance) + paidBefore) return '会员卡余额不足'
  return cents(received) > paidBefore && !hasConsent(call, card) ? '请先通过会员卡消费短信验证' : undefined
}

/** No money moves when a deposit becomes a payment: that is the deposit to the cent, and paid alike. It stays so. */
function faultOfConversion({ body }: Call<SentCollection>, deposit: Readonly<Flow>) {
  const { received, payMethodId, memberId } = body
  if (cents(received) !== cents(deposit.received)) return '转前期的金额必须等于押金金额'
  const isPaidAlike = String(payMethodId) === deposit.payMethodId && Number(memberId ?? 0) === deposit.memberId
  return deposit.payMethodId && !isPaidAlike ? '转前期不能更改押金的支付方式' : undefined
}

/** What a deposit became stays a payment of its day. */
const paymentTimeOf = (call: Call<SentCollection>, { edited }: Terms) =>
  edited && depositBehind(call, edited) ? edited.paymentTime : timeOf(call.body.paymentTime)

/** How is paid: by a method that the store offers, or the flow's own, which may have been deleted since. Undefined where none is meant. */
function methodOf(
  { collection, body }: Call<SentCollection>,
  storeId: number,
  { edited, deposit, isMethodOptional }: Terms,
) {
  const payMethodId = String(body.payMethodId ?? '')
  const method = collection('dictEntries').find(payMethodId)
  const isOffered = method?.dictType === payMethodType && [0, storeId].includes(method.storeId)
  if (isOffered) return { payMethodId, payMethod: method.value }
  const former = edited ?? deposit
  if (payMethodId === former?.payMethodId) return { payMethodId, payMethod: method?.value ?? former.payMethod }
  return !payMethodId && isMethodOptional ? { payMethodId, payMethod: '' } : undefined
}

/** A card that was used up and deleted is there again as soon as money has come back to it. */
export function bringCardBack(studio: Studio, memberId: number) {
  const card = studio.collection('memberCards').find(memberId)
  if (card?.isDel && cardBalance(studio, card.id).balance) studio.collection('memberCards').patch(card.id, { isDel: 0 })
}

/** The one way in which money is booked: checks amount, store, method, card and shares, then adds or replaces the flow. */
export function bookCollection(call: Call<SentCollection>, terms: Terms): Answer {
  const { collection, body } = call
  const { flow, owed, edited, shares = body.achievements ?? [] } = terms

  const received = amountOf(body.received)
  if (received === undefined || (!received && !terms.mayBeZero)) return refuse('请输入有效的收款金额')
  if (owed !== undefined && cents(received) > cents(owed) + cents(edited?.received)) {
    return refuse('收款金额不能大于欠款金额')
  }
  const store = inGroup(call, terms.deposit?.storeId ?? body.storeId ?? edited?.storeId)
  if (!store) return outOfReach()
  const paymentTime = paymentTimeOf(call, terms)
  if (!paymentTime) return refuse('收款时间不正确')
  const deposit = terms.deposit ?? (edited && depositBehind(call, edited))
  const changed = deposit && faultOfConversion(call, deposit)
  if (changed) return refuse(changed)

  const method = methodOf(call, store.id, terms)
  if (!method) return refuse('请选择支付方式')
  const isByCard = method.payMethodId === cardMethodId
  const spent = terms.isRefund ? 0 : received
  const fault = (isByCard && faultOfCard(call, spent, edited ?? terms.deposit)) || faultOfShares(call, shares)
  if (fault) return refuse(fault)

  const isShared = !terms.isRefund || shares.some(isByHand)
  const payee = collection('clerks').find(body.payeeId) ?? call.clerk
  const fields = {
    storeId: store.id,
    received,
    paymentTime,
    ...method,
    memberId: isByCard ? Number(body.memberId) : 0,
    payeeId: payee.id,
    payee: body.payee || payee.name,
    remark: body.remark ?? '',
    collectionType: collectionTypes[flow.collectionTypeId] ?? '',
    // of a refund that nobody has shared by hand, they follow from the payments
    achievements: isShared ? storedShares(call, shares, { ...flow, received, paymentTime }, edited) : undefined,
    ...flow,
  }
  useUpConsent(call, call.clerk.id, collection('memberCards').find(fields.memberId)?.mobile)
  if (!edited) {
    const { id, memberId } = addFlow(call, { ...fields, bookedTime: momentText() })
    bringCardBack(call, memberId)
    return ok(id, '收款成功')
  }
  collection('flows').patch(edited.id, { ...fields, auditStatus: auditStates.open })
  bringCardBack(call, edited.memberId)
  return ok(edited.id, '修改成功')
}

/** The deposit that a payment was before. */
export const depositBehind = ({ collection }: Studio, { status, tradeId }: Readonly<Flow>) =>
  orderFlowKinds[status]?.stage === 'early' && tradeId ? collection('flows').find(tradeId) : undefined

const flowGone = refuse('该收款记录不存在或已删除')

/** A flow that the user may touch: of an order that they find, else of a store where they may work. */
function findOwnFlow(call: Call<unknown>, id: unknown, statuses: number[]) {
  const flow = call.collection('flows').find(id)
  if (!flow || !statuses.includes(flow.status)) return undefined
  return (flow.orderId ? findOrder(call, flow.orderId) : reach(call, flow.storeId)) && flow
}

/** What an auditor has passed stays in the books, unless the store lets it go. */
export const isAudited = (call: Call<unknown>, { auditStatus }: Readonly<Flow>) =>
  auditStatus === auditStates.passed && settingsOf(call, call.store.id).allowDelAuditPass !== 1

/** Runs `change` on a payment, if it is of one of these statuses and may still be corrected or deleted. */
export function changeFlow(
  call: Call<{ id?: unknown }>,
  purpose: '修改' | '删除',
  statuses: number[],
  change: (flow: Readonly<Flow>) => Answer,
): Answer {
  const flow = findOwnFlow(call, call.body.id, statuses)
  if (!flow) return flowGone
  if (refundedOf(call, flow)) return refuse(`该收款已有退款，不能${purpose}`)
  // an expense that was rejected is put right; a payment is taken anew
  const isPutRight = flow.status === flowStatus.otherExpense && flow.auditStatus === auditStates.rejected
  const isJudged = flow.auditStatus !== auditStates.open && !isPutRight
  const isLocked = purpose === '修改' ? isJudged : isAudited(call, flow)
  return isLocked ? refuse(`该收款已审核，不能${purpose}`) : change(flow)
}

/** The handler that deletes payments of these statuses. What a card paid is on it again, and a deposit is held again. */
export const deleteFlow = (statuses: number[]) => (call: Call<{ id?: unknown }>) =>
  changeFlow(call, '删除', statuses, (flow) => {
    if (flow.orderId && !allowed(call, ...deletionRights)) return notAllowed()
    const about = flow.orderId ? keyOf(flow) : { customerId: flow.customerId, storeId: flow.storeId }
    const content = `删除${flow.collectionType}${flow.received.toFixed(2)}元`
    if (call.collection('customers').find(flow.customerId)) logOperation(call, about, { actionId: 311, content })
    call.collection('flows').remove(flow.id)
    call.collection('flows').patch(depositBehind(call, flow)?.id, { closedTime: '' })
    bringCardBack(call, flow.memberId)
    return ok(null, '删除成功')
  })
