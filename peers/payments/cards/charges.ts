import { cardMethodId } from '../../../facts/codes'
import { flowStatus, rechargeKinds } from '../../../facts/money'
import { takers } from '../../common/callers'
import { blankBaby } from '../../common/customers/customer'
import { findRound, orderGone } from '../../common/orders/findOrders'
import { namesOf, staffOf } from '../../common/orders/records'
import { inGroup, outOfReach } from '../../common/organisation/access'
import { cardBalance } from '../../common/payments/balances'
import type { MemberCard } from '../../common/payments/records'
import { isPhone } from '../../common/textCodes'
import { addCustomer } from '../../customers/addCustomer'
import { takeUp } from '../../customers/allot'
import { isKnownIn } from '../../customers/duplicates'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { mergeForm } from '../../kernel/lists'
import { amountOf, cents } from '../../kernel/money'
import { bookCollection, timeOf, type SentCollection } from '../bookCollection'
import { cardRights, paymentRights } from '../menu'
import { cardGone, findCard, path } from './cardRow'

const usualTypes = ['前期充值', '加挑充值']
/** The second page sends one amount, all of it received, and has names of its own for number and mobile. */
interface SentCharge extends SentCollection {
  totalAmount?: unknown
  giveAmount?: unknown
  arrears?: unknown
  amount?: unknown
  chargingAmount?: unknown
  chargeType?: string
  createTime?: string
  memberClerks?: { clerkId?: unknown }[]
  name?: string
  cardNumber?: string
  cardNum?: string
  mobile?: string
  phoneNum?: string
  babyName?: string
  babyBirthday?: string
}

function sellersOf(call: Call<SentCharge>) {
  const sent = staffOf(call, call.body.memberClerks)
  return sent.length ? sent : staffOf(call, [{ clerkId: call.clerk.id }])
}

/** Books a recharge for the card, or, without one, for whom the caller then opens one. */
function charge(call: Call<SentCharge>, storeId: number, card?: Readonly<MemberCard>): Answer {
  const { body } = call
  const single = body.amount ?? body.chargingAmount
  const totalAmount = amountOf(body.totalAmount ?? single)
  const received = amountOf(body.received ?? single)
  const giveAmount = amountOf(body.giveAmount ?? 0)
  const arrears = amountOf(body.arrears ?? 0)
  if (totalAmount === undefined || received === undefined || giveAmount === undefined || arrears === undefined) {
    return refuse('请输入有效的充值金额')
  }
  if (!totalAmount) {
    // nothing new for the card: what was left unpaid at an earlier charge
    const owed = card ? cardBalance(call, card.id).arrears : 0
    if (!received || giveAmount || arrears || !owed) return refuse('请输入有效的充值金额')
    if (cents(received) > cents(owed)) return refuse('补交金额不能大于欠款金额')
  } else if (cents(totalAmount) !== cents(received) + cents(giveAmount) + cents(arrears)) {
    return refuse('充值金额应等于实收、赠送与欠款之和')
  }
  if (String(body.payMethodId) === cardMethodId) return refuse('不能用会员卡充值')
  const round = body.orderId ? findRound(call, body) : { orderId: 0, growNum: 1 }
  if (!round) return orderGone

  const chargeType = body.chargeType ?? usualTypes[0]!
  const sellers = sellersOf(call)
  const flow = {
    orderId: round.orderId,
    growNum: round.growNum,
    customerId: card?.customerId ?? 0,
    memberId: card?.id ?? 0,
    status: flowStatus.recharge,
    collectionTypeId: chargeType === usualTypes[1] ? rechargeKinds.addOnRecharge : rechargeKinds.earlyRecharge,
    collectionType: chargeType,
    chargeType,
    totalAmount,
    giveAmount,
    saleId: sellers[0]!.clerkId,
    saleName: namesOf(sellers),
  }
  const money = { ...body, storeId, received, paymentTime: body.createTime }
  return bookCollection({ ...call, body: money }, { flow, mayBeZero: true })
}

function holderOf(call: Call<SentCharge>, storeId: number, name: string, mobile: string) {
  const { body, collection } = call
  const known = collection('customers')
    .where({ mobile })
    .find((customer) => isKnownIn(call, storeId, customer))
  if (known) return known
  const { babyName = '', babyBirthday = '' } = body
  return addCustomer(call, {
    ...mergeForm<Record<string, string>>(body, ['wechatNumber', 'address', 'province', 'city', 'country']),
    storeId,
    name,
    mobile,
    exploiterId: call.clerk.id,
    customerBabyList: babyName ? [{ ...blankBaby, babyName, babyBirthday }] : [],
  })
}

export function openCard(call: Call<SentCharge>) {
  const { body, collection } = call
  const store = inGroup(call, body.storeId)
  if (!store) return outOfReach()
  const cardNumber = String(body.cardNumber ?? body.cardNum ?? '')
  const name = body.name?.trim()
  const mobile = String(body.mobile ?? body.phoneNum ?? '')
  // a form keeps its number, so one that is sent again opens no second card
  if (collection('memberCards').where({ cardNumber }).length) return refuse('该卡号已经开卡，请不要重复提交')
  if (!collection('issuedCardNumbers').where({ cardNumber }).length) return refuse('卡号不正确')
  if (!name) return refuse('请输入姓名')
  if (!isPhone(mobile)) return refuse('请输入正确的手机号码')
  const createTime = timeOf(body.createTime)
  if (!createTime) return refuse('开卡时间不正确')

  const isEmpty = Number(body.totalAmount ?? body.chargingAmount ?? 0) === 0
  const booked = isEmpty ? ok() : charge(call, store.id)
  if (!booked.ok) return booked
  const holder = holderOf(call, store.id, name, mobile)
  const customerId = holder.id
  takeUp(call, holder)
  const { id: memberId } = collection('memberCards').insert({
    storeId: store.id,
    customerId,
    cardNumber,
    name,
    mobile,
    chargeType: body.chargeType ?? usualTypes[0]!,
    createTime,
    remark: body.remark ?? '',
    memberClerks: sellersOf(call),
    isDel: 0,
  })
  if (!isEmpty) collection('flows').patch(Number(booked.data), { customerId, memberId })
  return ok(memberId, '开卡成功')
}

function recharge(call: Call<SentCharge>) {
  const card = findCard(call, call.body.id)
  if (!card) return cardGone
  const booked = charge(call, card.storeId, card)
  return booked.ok ? ok({ id: booked.data, orderId: call.body.orderId ?? null }, '充值成功') : booked
}

export function issueNumber({ collection, store }: Call) {
  const issued = collection('issuedCardNumbers')
  const cardNumber = String(66_000_001 + issued.all().length + (store.id % 10) * 100_000)
  issued.insert({ cardNumber })
  return cardNumber
}

const typesOf = ({ collection, store }: Call) => [
  ...usualTypes.map((chargeType, place) => ({ id: place + 1, storeId: 0, chargeType })),
  ...collection('chargeTypes')
    .where({ storeId: store.id })
    .map((type) => ({ ...type, id: type.id + usualTypes.length })),
]

function addType(call: Call) {
  const chargeType = String(call.body.chargeType ?? '').trim()
  if (!chargeType || chargeType.length > 20) return refuse('请输入有效的充值类型')
  if (typesOf(call).some((type) => type.chargeType === chargeType)) return refuse('该充值类型已存在')
  call.collection('chargeTypes').insert({ storeId: call.store.id, chargeType })
  return ok(null, '添加成功')
}

// whoever takes add-on money after a selection sells cards too
const sellers = ['/memberCards', paymentRights.late]

export const chargeEndpoints = [
  route('get', `${path}/createNumber`, takers, (call) => ok({ code: issueNumber(call) })),
  route<SentCharge>('post', `${path}/add`, ['/memberList', ...sellers], openCard),
  route<SentCharge>('post', `${path}/recharge`, [cardRights.recharge, ...sellers], recharge),
  route('get', `${path}/getChargeTypes`, takers, (call) => ok(typesOf(call))),
  route('post', `${path}/addChargeType`, ['/memberList', ...sellers], addType),
]
