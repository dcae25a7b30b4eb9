import { cardMethodId } from '../../../facts/codes'
import { flowStatus } from '../../../facts/money'
import { cardBalance, payableFrom } from '../../common/payments/balances'
import type { Flow, MemberCard } from '../../common/payments/records'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { amountOf, cents } from '../../kernel/money'
import { addFlow } from '../addFlow'
import { bookCollection, type SentCollection } from '../bookCollection'
import { cardRights } from '../menu'
import { cardGone, findCard, path } from './cardRow'

/** The long form says `received`, with store, method and shares. The short ones have an amount and an explanation. */
type SentRefund = SentCollection & { customerId?: unknown; money?: unknown; giveAmount?: unknown; imgUrl?: string }

/** A short form may name only the customer, who must then have just one card. */
function refundedCard(call: Call<SentRefund>) {
  const { memberId, customerId } = call.body
  const owned = call.collection('memberCards').where({ customerId: Number(customerId), isDel: 0 })
  return findCard(call, memberId ?? (owned.length === 1 ? owned[0]!.id : undefined))
}

const refundFrom = ({ id: memberId, customerId }: Readonly<MemberCard>) => {
  const { cardRefund: status } = flowStatus
  return { memberId, customerId, status, collectionTypeId: status }
}

/** Books a short form in the user's store and name. */
function bookExplained(
  call: Call<SentRefund>,
  card: Readonly<MemberCard>,
  amount: Pick<Flow, 'received'> & Partial<Pick<Flow, 'giveAmount'>>,
) {
  const { clerk, store, body } = call
  if (!body.remark) return refuse('请输入退款说明')
  const cashier = { storeId: store.id, payeeId: clerk.id, payee: clerk.name }
  addFlow(call, { ...refundFrom(card), ...cashier, remark: body.remark, ...amount })
  return ok(null, '退款成功')
}

/** Pays out what was once paid onto the card, as far as it is still there. */
function payOut(call: Call<SentRefund>) {
  const { received, money, payMethodId, imgUrl = '' } = call.body
  const card = refundedCard(call)
  if (!card) return cardGone
  const amount = amountOf(received ?? money)
  if (!amount) return refuse('请输入有效的退款金额')
  const { balance, arrears } = cardBalance(call, card.id)
  if (cents(amount) > cents(balance) - cents(arrears)) return refuse('会员卡余额不足')
  if (cents(amount) > cents(payableFrom(call, card.id))) return refuse('退款金额不能大于实收金额')
  if (received === undefined) return bookExplained(call, card, { received: amount })

  if (String(payMethodId) === cardMethodId) return refuse('请选择退款方式')
  const booked = bookCollection(call, { flow: { ...refundFrom(card), imgUrl }, isRefund: true })
  return booked.ok ? ok(null, '退款成功') : booked
}

/** Takes back what is left of the card's gifts. */
function takeGiftBack(call: Call<SentRefund>) {
  const card = refundedCard(call)
  if (!card) return cardGone
  const amount = amountOf(call.body.giveAmount)
  if (!amount) return refuse('请输入有效的退款金额')
  const { balance, giveAmount } = cardBalance(call, card.id)
  if (cents(amount) > cents(balance)) return refuse('会员卡余额不足')
  if (cents(amount) > cents(giveAmount)) return refuse('退款金额不能大于赠送金额')
  return bookExplained(call, card, { received: 0, giveAmount: amount })
}

export const cardRefundEndpoints = [
  route<SentRefund>('post', `${path}/payMomey`, cardRights.refund, payOut),
  route<SentRefund>('post', `${path}/payMomey2`, cardRights.refund, takeGiftBack),
]
