import { cardMethodId } from '../../../facts/codes'
import { auditStates } from '../../../facts/money'
import type { CardDocument } from '../../../src/payments/member-cards/card'
import type { HolderOrder, OrderedProduct } from '../../../src/payments/member-cards/details/details.api'
import { takers } from '../../common/callers'
import { blankBaby, type Baby } from '../../common/customers/customer'
import { progressOf } from '../../common/delivery/progress'
import { findOrder, orderGone } from '../../common/orders/findOrders'
import { listed } from '../../common/orders/lists'
import { orderRow } from '../../common/orders/orderRow'
import { liveRoundsOf } from '../../common/orders/records'
import { allowed, notAllowed } from '../../common/organisation/access'
import { phoneFor } from '../../common/organisation/phones'
import { orderBalance } from '../../common/payments/balances'
import { payMethodType, type MemberCard } from '../../common/payments/records'
import { pickFigures } from '../../common/selection/copies'
import { isPhone } from '../../common/textCodes'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { cents, sumOf, yuan } from '../../kernel/money'
import { paymentRights } from '../menu'
import { cardGone, cardRow, findCard, firstRechargeOf, ofPages, path } from './cardRow'

/** On a card flags are texts, and the day on which a baby is due has a field of its own. */
const babyRow = (baby: Baby) => ({
  ...baby,
  babySex: String(baby.babySex),
  isBorn: String(baby.isBorn),
  isLunar: String(baby.isLunar),
  babyBirthday: baby.isBorn ? baby.babyBirthday : '',
  childBrith: baby.isBorn ? '' : baby.babyBirthday,
})

function babyOf(sent: Fields): Baby {
  const isBorn = Number(sent.isBorn)
  return {
    ...saveForm(sent, blankBaby),
    isBorn,
    babySex: Number(sent.babySex) || blankBaby.babySex,
    isLunar: Number(sent.isLunar) || 0,
    babyBirthday: String((isBorn ? sent.babyBirthday : sent.childBrith) ?? ''),
  }
}

const holderFields = { wechatNumber: '', address: '', province: '', city: '', country: '' }

function documentOf(call: Call, id: unknown) {
  const card = findCard(call, id)
  if (!card) return cardGone
  const customer = call.collection('customers').find(card.customerId)
  const sourceType = call.collection('channels').find(customer?.channelId)?.channelName ?? ''
  const document = {
    member: { ...cardRow(call, card), mobile: phoneFor(call, card.mobile) },
    customer: {
      ...saveForm(customer ?? {}, holderFields),
      id: card.customerId,
      sourceId: customer?.channelId,
      sourceType,
    },
    babyList: customer?.customerBabyList.map(babyRow) ?? [],
  }
  return ok(document satisfies CardDocument)
}

function faultOfHolder({ name, mobile }: Fields) {
  if (!String(name ?? '').trim()) return '请输入姓名'
  return isPhone(mobile) ? undefined : '请输入正确的手机号码'
}
const holderOf = ({ name, mobile }: Fields) => ({ name: String(name).trim(), mobile: String(mobile) })
/** Who may not read the phone leaves it out. */
const withPhone = (sent: Fields, { mobile }: Readonly<MemberCard>): Fields => ({
  ...sent,
  mobile: sent.mobile ?? mobile,
})

function update(call: Call<{ member?: Fields; customer?: Fields; babyList?: Fields[] }>) {
  const { collection } = call
  const { member: sent = {}, customer = {}, babyList = [] } = call.body
  const card = findCard(call, sent.id)
  if (!card) return cardGone
  const member = withPhone(sent, card)
  const fault = faultOfHolder(member)
  if (fault) return refuse(fault)

  const opening = firstRechargeOf(call, card.id)
  const payMethodId = String(member.payMethodId ?? '')
  if (opening && payMethodId && payMethodId !== opening.payMethodId) {
    const method = collection('dictEntries').find(payMethodId)
    if (!allowed(call, paymentRights.correction)) return notAllowed()
    if (method?.dictType !== payMethodType || payMethodId === cardMethodId) return refuse('请选择支付方式')
    if (opening.auditStatus !== auditStates.open) return refuse('开卡收款已审核，不能修改支付方式')
    collection('flows').patch(opening.id, { payMethodId, payMethod: method.value })
  }
  collection('memberCards').patch(card.id, { ...holderOf(member), remark: String(member.remark ?? '') })
  collection('customers').patch(card.customerId, {
    ...saveForm(customer, holderFields),
    customerBabyList: babyList.map(babyOf),
    updateTime: momentText(),
  })
  return ok(null, '修改成功')
}

function correctHolder(call: Call) {
  const card = findCard(call, call.body.id)
  if (!card) return cardGone
  const holder = withPhone(call.body, card)
  const fault = faultOfHolder(holder)
  if (fault) return refuse(fault)
  call.collection('memberCards').patch(card.id, holderOf(holder))
  return ok(null, '修改成功')
}

/** A line for each order, with the dates of its first shooting and the sums of all. */
function listOrders(call: Call) {
  const { collection } = call
  const lines = collection('orders')
    .where({ customerId: Number(call.query.customerId) })
    .filter(({ id }) => findOrder(call, id))
    .toReversed()
    .flatMap(({ id: orderId }) => {
      const rows = liveRoundsOf(call, orderId).map((round) => orderRow(call, round))
      if (!rows[0]) return []
      const growNums = rows.map(({ growNum }) => growNum)
      const { arrears } = orderBalance(call, orderId, growNums)
      const added = rows.map((row) => pickFigures(call, row))
      // "cherk" is how the service spells it
      const own = {
        addDi: sumOf(added, ({ addDi }) => addDi),
        addCe: sumOf(added, ({ addCe }) => addCe),
        addprice: yuan(sumOf(rows, (row) => cents(row.afterReceivables))),
        cherkName: rows[0].clerkName,
      }
      return { ...rows[0], ...own, arrears }
    })
  return ok(pageOf(listed(call, lines) satisfies HolderOrder[], call.query))
}

function listProducts(call: Call) {
  const order = findOrder(call, call.query.orderId)
  if (!order) return orderGone
  const products = call
    .collection('orderProducts')
    .where({ orderId: order.id })
    .map((product) => progressOf(call, product))
    .map((product) => ({ ...product, num: product.productNum, isDone: product.isTaked }))
  return ok(pageOf(products satisfies OrderedProduct[], call.query))
}

export const holderEndpoints = [
  route('get', `${path}/selectMember`, takers, (call) => documentOf(call, call.query.memberId)),
  route('get', `${path}/detail/:id`, ofPages, (call) => documentOf(call, call.params.id)),
  route('post', `${path}/update`, ofPages, update),
  route('post', `${path}/updateMemberInfo`, ofPages, correctHolder),
  route('get', 'sorvane/customer/findBycustomerId', ofPages, listOrders),
  route('get', 'sorvane/customer/selectProduct', ofPages, listProducts),
]
