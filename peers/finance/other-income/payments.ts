import { cardMethodId } from '../../../facts/codes'
import { flowStatus } from '../../../facts/money'
import { incomePage } from '../../common/callers'
import { allowed, inGroup, notAllowed, outOfReach, reach } from '../../common/organisation/access'
import { maskPhones } from '../../common/organisation/phones'
import { settingsOf } from '../../common/organisation/storeSettings'
import { otherBalance } from '../../common/payments/balances'
import type { Flow } from '../../common/payments/records'
import { isPhone } from '../../common/textCodes'
import { addCustomer } from '../../customers/addCustomer'
import { takeUp } from '../../customers/allot'
import { isBlacklisted } from '../../customers/blacklist/records'
import { duplicateOf } from '../../customers/duplicates'
import { dayOf, today } from '../../kernel/days'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { amountOf, cents } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { bookCollection, changeFlow, deleteFlow, timeOf, type SentCollection } from '../../payments/bookCollection'
import { giveBack, refundEarners } from '../../payments/refunds'
import { incomeRights } from './menu'
import { subjectPath, type OtherOrder, type SentSubject } from './records'
import { incomeFlowRow, incomeRow } from './rows'

interface SentEntry extends SentCollection, SentSubject {
  /** "2" for an expense. */
  type?: unknown
  /** Of a further collection or a refund. */
  otherOrderId?: unknown
  subStoreId?: unknown
  receivables?: unknown
  mobile?: string
  /** The payer; of an expense, who took the money. */
  customerId?: unknown
  customerName?: string
  userType?: unknown
  imgUrl?: string
}

const { otherIncome, otherExpense, otherRefund } = flowStatus
const orderGone = refuse('该收入记录不存在或已删除')
const noSubject = refuse('请选择科目表')

function findOther(call: Call<unknown>, id: unknown) {
  const order = call.collection('otherOrders').find(id)
  return order && reach(call, order.storeId) ? order : undefined
}

const subStoreOf = ({ collection }: Studio, id: unknown) => {
  const entry = collection('crmDicts').find(id)
  return { subStoreId: entry?.id ?? 0, subStoreName: entry?.dictName ?? '' }
}

export function addOtherOrder({ collection }: Studio, fields: Omit<OtherOrder, 'id' | 'serialNumber'>) {
  const { id } = collection('otherOrders').insert({ serialNumber: '', ...fields })
  const serialNumber = `QT${dayOf(fields.createTime).replaceAll('-', '')}${String(id).padStart(4, '0')}`
  return collection('otherOrders').patch(id, { serialNumber })!
}

/** Who pays without having been a customer becomes one, where the store wants that and can reach them. */
function payerOf(call: Call<SentEntry>, storeId: number) {
  const name = call.body.customerName?.trim() ?? ''
  const mobile = call.body.mobile ?? ''
  if (!isPhone(mobile)) return 0
  const known = duplicateOf(call, storeId, { mobile })
  if (known) return known.id
  if (settingsOf(call, storeId).otherPaymentInCrm !== 1 || isBlacklisted(call, storeId, mobile)) return 0
  const customer = addCustomer(call, { storeId, name, mobile, exploiterId: call.clerk.id })
  takeUp(call, customer)
  return customer.id
}

/** What a store is owed beside its orders, with what was paid at once. */
function enterIncome(call: Call<SentEntry>): Answer {
  const { body, clerk, collection } = call
  const store = inGroup(call, body.storeId)
  if (!store) return outOfReach()
  const received = amountOf(body.received ?? 0)
  const receivables = amountOf(body.receivables ?? body.received)
  if (!receivables || received === undefined) return refuse('请输入有效的应收金额')
  if (cents(received) > cents(receivables)) return refuse('实收金额不能大于应付金额')
  const subject = subjectPath(call, body, 'income', store.id)
  if (!subject) return noSubject
  if (!body.customerName?.trim()) return refuse('请输入付款人')
  const createTime = timeOf(body.paymentTime)
  if (!createTime) return refuse('收款时间不正确')

  const imgUrl = body.imgUrl ?? ''
  const money = { customerId: 0, status: otherIncome, collectionTypeId: otherIncome, imgUrl, ...subject }
  const booked = received ? bookCollection(call, { flow: money }) : ok()
  if (!booked.ok) return booked
  const flow = collection('flows').find(booked.data)
  const named = collection('customers').find(body.customerId)
  const customerId = named && inGroup(call, named.storeId) ? named.id : payerOf(call, store.id)
  const { id } = addOtherOrder(call, {
    ...subject,
    ...subStoreOf(call, body.subStoreId),
    storeId: store.id,
    receivables,
    mobile: body.mobile ?? '',
    customerId,
    customerName: body.customerName.trim(),
    userType: Number(body.userType) || 0,
    clerkId: clerk.id,
    clerkName: clerk.name,
    remark: body.remark ?? '',
    imgUrl,
    createTime,
  })
  collection('flows').patch(flow?.id, { otherOrderId: id, customerId })
  return ok(id, '录入成功')
}

/** Takes a further payment, or corrects one. */
function collect(call: Call<SentEntry>, order: Readonly<OtherOrder>, edited?: Readonly<Flow>) {
  const { body } = call
  const store = inGroup(call, body.storeId ?? edited?.storeId)
  const subject = store && subjectPath(call, body, 'income', store.id, edited ?? order)
  if (store && !subject) return noSubject
  const { id: otherOrderId, customerId } = order
  return bookCollection(call, {
    flow: {
      ...subject,
      otherOrderId,
      customerId,
      status: otherIncome,
      collectionTypeId: otherIncome,
      imgUrl: body.imgUrl ?? '',
    },
    // a correction may lower what was paid, not raise it
    owed: edited ? 0 : otherBalance(call, order).arrears,
    edited,
  })
}

function spend(call: Call<SentEntry>, edited?: Readonly<Flow>) {
  const { body, collection } = call
  const store = inGroup(call, body.storeId ?? edited?.storeId)
  if (!store) return outOfReach()
  const subject = subjectPath(call, body, 'expense', store.id, edited)
  if (!subject) return noSubject
  const withdrawer = collection('clerks').find(body.customerId)
  if (!withdrawer) return refuse('请输入取款人')
  if (String(body.payMethodId) === cardMethodId) return refuse('请选择支付方式')
  const booked = bookCollection(call, {
    flow: {
      ...subject,
      ...subStoreOf(call, body.subStoreId),
      customerId: 0,
      withdrawerId: withdrawer.id,
      withdrawer: body.customerName || withdrawer.name,
      status: otherExpense,
      collectionTypeId: otherExpense,
      imgUrl: body.imgUrl ?? '',
    },
    edited,
  })
  return booked.ok && !edited ? ok(booked.data, '录入成功') : booked
}

/** Entries are of today or later, but one that is corrected keeps its day. */
function isOver({ body }: Call<SentEntry>, own = '') {
  const day = dayOf(timeOf(body.paymentTime) ?? '')
  return day !== '' && day < today() && day !== dayOf(own)
}
const pastDay = refuse('日期不能早于今天')

function enter(call: Call<SentEntry>) {
  const { body } = call
  if (!body.otherOrderId && isOver(call)) return pastDay
  if (String(body.type) === '2') return allowed(call, incomeRights.expenses) ? spend(call) : notAllowed()
  if (!body.otherOrderId) return enterIncome(call)
  if (!allowed(call, incomeRights.collect)) return notAllowed()
  const order = findOther(call, body.otherOrderId)
  return order ? collect(call, order) : orderGone
}

const isExpense = ({ collection, body }: Call<{ id?: unknown }>) =>
  collection('flows').find(body.id)?.status === otherExpense

function correct(call: Call<SentEntry>) {
  if (isExpense(call)) {
    if (!allowed(call, incomeRights.changeExpense)) return notAllowed()
    return changeFlow(call, '修改', [otherExpense], (flow) =>
      isOver(call, flow.paymentTime) ? pastDay : spend(call, flow),
    )
  }
  if (!allowed(call, incomeRights.changeCollection)) return notAllowed()
  return changeFlow(call, '修改', [otherIncome], (flow) => {
    const order = findOther(call, flow.otherOrderId)
    return order ? collect(call, order, flow) : orderGone
  })
}

function remove(call: Call) {
  const isSpent = isExpense(call)
  if (!allowed(call, isSpent ? incomeRights.delete : incomeRights.deleteCollection)) return notAllowed()
  return deleteFlow([isSpent ? otherExpense : otherIncome])(call)
}

/** With all its payments, if each of them could be deleted. */
function removeIncome(call: Call) {
  const order = findOther(call, call.params.id)
  if (!order) return orderGone
  const flows = call.collection('flows').where({ otherOrderId: order.id })
  const payments = flows.filter(({ status }) => status === otherIncome).map(({ id }) => ({ ...call, body: { id } }))
  const fault = payments
    .map((payment) => changeFlow(payment, '删除', [otherIncome], () => ok()))
    .find((answer) => !answer.ok)
  if (fault) return fault
  for (const payment of payments) deleteFlow([otherIncome])(payment)
  call.collection('flows').removeWhere({ otherOrderId: order.id }) // voided refunds
  call.collection('otherOrders').remove(order.id)
  return ok(null, '删除成功')
}

const newestFirst = (one: Flow, other: Flow) => other.id - one.id

function flowsOf(call: Call, order: Readonly<OtherOrder>) {
  const flows = call.collection('flows').where({ otherOrderId: order.id }).toSorted(newestFirst)
  const rows = flows.map((flow) => incomeFlowRow(call, flow, order))
  return maskPhones(call, rows, 'mobile')
}

/** Who pays, if the group knows them; `id` tells that they have a member card. */
function checkMobile(call: Call<{ mobile?: string }>) {
  const mobile = String(call.body.mobile ?? '')
  const isNear = ({ storeId }: { storeId: number }) => inGroup(call, storeId)
  const customer = call.collection('customers').where({ mobile }).find(isNear)
  const card = call.collection('memberCards').where({ mobile, isDel: 0 }).find(isNear)
  const customerId = customer?.id ?? card?.customerId
  if (!mobile || !customerId) return ok({ userType: 0, user: null })
  const customerName = customer?.name ?? card?.name
  return ok({ userType: 1, user: { id: card && customerId, customerId, customerName, mobile } })
}

const path = 'sorvane/guest/payment'

export const incomePaymentEndpoints = [
  route<SentEntry>('post', `${path}/otherPayment`, incomePage, enter),
  route<SentEntry>('post', `${path}/otherPaymentEdit`, incomePage, correct),
  route('post', `${path}/deleteOtherPayment`, incomePage, remove),
  route('post', `${path}/delOtherOrder/:id`, incomeRights.delete, removeIncome),
  route('post', `${path}/checkMobile`, incomePage, checkMobile),
  route('post', `${path}/getOtherEnterList`, incomePage, (call) => {
    const order = findOther(call, call.body.otherOrderId)
    if (!order) return orderGone
    const content = flowsOf(call, order)
    const page = { content, totalElements: content.length }
    const [otherOrder] = maskPhones(call, [incomeRow(call, order)], 'mobile')
    return ok({ otherOrder, page, scenics: [], tradeInfo: [] })
  }),
  route('post', `${path}/otherRefundInfo`, incomeRights.refund, (call) => {
    const order = findOther(call, call.body.otherOrderId)
    if (!order) return orderGone
    const { refundable, byCard } = otherBalance(call, order)
    const money = { status: otherRefund, orderId: 0, growNum: 1, memberId: 0, otherOrderId: order.id }
    const earners = refundEarners(call, money)
    return ok({ totalRefundable: refundable, memberRefundAble: byCard, earners })
  }),
  route<SentEntry>('post', `${path}/otherRefund`, incomeRights.refund, (call) => {
    const order = findOther(call, call.body.otherOrderId)
    if (!order) return orderGone
    const { id: otherOrderId, customerId } = order
    const subject = subjectPath(call, order, 'income', order.storeId, order)
    const kind = { status: otherRefund, collectionTypeId: otherRefund }
    const booked = giveBack(call, { ...subject, ...kind, orderId: 0, growNum: 1, otherOrderId, customerId })
    return booked.ok ? ok(booked.data, '退款成功') : booked
  }),
]
