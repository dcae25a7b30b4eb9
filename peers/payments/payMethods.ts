import { paymentsPage, takers, incomePage } from '../common/callers'
import { inGroup } from '../common/organisation/access'
import { cardBalance } from '../common/payments/balances'
import { payMethodType, signOf, type MemberCard } from '../common/payments/records'
import { isByCard, refundedOf } from '../common/payments/returns'
import { isPhone, sendTextCode, takeTextCode, wrongTextCode } from '../common/textCodes'
import { ok, refuse, route } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { noteConsent } from './cardConsents'

/** Where a card can pay. */
const byCard = [paymentsPage, incomePage]

/** Money that such a card has paid can still go back to it, also after it was used up and deleted. */
const takesMoneyBack = (studio: Studio, { id: memberId }: MemberCard) =>
  studio
    .collection('flows')
    .where({ memberId })
    .some((flow) => isByCard(flow) && refundedOf(studio, flow) < signOf(flow) * flow.received)

/** By the phone on the card, or by the one that its holder has now. */
function cardsOf(studio: Studio, mobile: string) {
  if (!mobile) return []
  const cards = studio.collection('memberCards')
  const holders = studio.collection('customers').where({ mobile })
  const found = [...cards.where({ mobile }), ...holders.flatMap(({ id }) => cards.where({ customerId: id }))]
  return [...new Set(found)].filter((card) => !card.isDel || takesMoneyBack(studio, card))
}

/** Methods are listed and added as entries of the store dictionaries. */
export const payMethodEndpoints = [
  route('post', 'sorvane/guest/payment/delPayMethod', takers, ({ collection, store, body }) => {
    const method = collection('dictEntries').find(body.id)
    if (method?.storeId === 0) return refuse('系统自带的支付方式不能删除')
    if (method?.dictType !== payMethodType || method.storeId !== store.id) return refuse('该支付方式不存在或已删除')
    collection('dictEntries').remove(method.id)
    return ok(null, '删除成功')
  }),
  // a card pays in all stores of its group
  route('post', 'sorvane/membership/getMemberByMobile', byCard, (call) =>
    ok(
      cardsOf(call, String(call.body.mobile ?? '')).flatMap((card) => {
        const store = inGroup(call, card.storeId)
        return store ? { ...card, ...cardBalance(call, card.id), storeName: store.name } : []
      }),
    ),
  ),
  route('get', 'sorvane/erpOrder/openOrderSendSms/:mobile', byCard, (call) => {
    const { mobile = '' } = call.params
    return isPhone(mobile) ? sendTextCode(call, mobile) : refuse('手机号不正确')
  }),
  route('post', 'sorvane/erpOrder/checkCode', byCard, (call) => {
    if (!takeTextCode(call, call.body.mobile, call.body.codeMsg)) return wrongTextCode()
    noteConsent(call, String(call.body.mobile))
    return ok(null, '验证成功')
  }),
]
