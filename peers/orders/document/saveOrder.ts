import { customerStages } from '../../../facts/customers'
import { serviceKinds, stageStates } from '../../../facts/orders'
import type { OrderDocument } from '../../../src/orders/order/document'
import type { CustomerPart, FlatOrder, ParentsPart } from '../../../src/orders/order/flatOrderOf'
import { blankBaby, type StoredCustomer } from '../../common/customers/customer'
import { logOperation } from '../../common/operationLog'
import { liveOrder, mayOpenOrder, orderGone } from '../../common/orders/findOrders'
import { listed } from '../../common/orders/lists'
import { openOrder, packageLabelOf, settleEnquiry } from '../../common/orders/openOrder'
import { orderRow } from '../../common/orders/orderRow'
import { blankOrder, changeStage, type Order, type OrderBaby, liveRoundsOf } from '../../common/orders/records'
import { allowed, inGroup, notAllowed, outOfReach, type Caller } from '../../common/organisation/access'
import { settingsOf } from '../../common/organisation/storeSettings'
import { balanceOf } from '../../common/payments/balances'
import { addCustomer } from '../../customers/addCustomer'
import { remindOfOrder } from '../../customers/remind'
import { ok, refuse, type Answer, type Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { amountOf, cents } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { whyLocked } from './lockedFields'
import { priceOfLines } from './orderInfo'
import { planOf, saveRounds, whyNotSavable } from './saveRounds'
import { babiesOf, customerOf, flatWeddingOf, readDocument, readFlat, staffListsOf, type SentOrder } from './sentOrder'

const typeGone = refuse('该服务类型不存在或已停用')
const customerGone = refuse('该客户不存在或已删除')
const foreignPackage = refuse('请选择开单门店的套系')

/** A record by its id, if it belongs to a store of the user's group. */
function inReach<Kind extends 'serviceTypes' | 'customers'>(call: Call<unknown>, kind: Kind, id: unknown) {
  const record = call.collection(kind).find(id)
  return record && inGroup(call, record.storeId) ? record : undefined
}

function whyNoCustomer({ name, mobile }: Partial<StoredCustomer>) {
  if (!name?.trim()) return refuse('请输入客户姓名')
  if (!mobile) return refuse('请输入电话')
}

function whyIncomplete({ head, customer }: SentOrder, kind: number) {
  if (!head.orderClerks?.length) return refuse('请选择接单人员')
  if (kind === serviceKinds.service) return whyNoCustomer(customer)
  if (!head.seryName) return refuse('请选择套系')
  return amountOf(head.seryPrice) === undefined ? refuse('请输入正确的套系价格') : whyNoCustomer(customer)
}

/** What a store wants to know of every new order. */
function whyNotOpened(studio: Studio, storeId: number, { head, customer }: SentOrder) {
  const { channelRequired, developerRequired } = settingsOf(studio, storeId)
  if (channelRequired === 1 && !customer.channelId) return refuse('请选择来源渠道')
  if (developerRequired === 1 && !head.orderDevelopId?.length) return refuse('请选择开发人')
}

/** Whoever may not read phones leaves out those that they haven't typed: they stay. */
function withKnownPhones({ collection, clerk }: Call<unknown>, id: unknown, customer: Partial<StoredCustomer>) {
  const known = collection('customers').find(id)
  if (clerk.isRead !== 0 || !known) return customer
  const unread = (['mobile', 'spousePhone', 'promoterPhone'] as const).filter((phone) => !customer[phone])
  return { ...customer, ...Object.fromEntries(unread.map((phone) => [phone, known[phone]])) }
}

/** The customer gains the children that the order names, and loses none. */
function saveCustomer({ collection }: Studio, id: number, fields: Partial<StoredCustomer>, babies: OrderBaby[] = []) {
  const known = collection('customers').find(id)!.customerBabyList
  const added = babies
    .filter(({ babyName, isBorn }) => isBorn && !known.some((baby) => baby.babyName === babyName))
    .map(({ babyName, babyBirthday, babySex, isLunar, isLeapMonth }) => ({
      ...blankBaby,
      babyName,
      babyBirthday,
      babySex: babySex + 1,
      isLunar,
      isLeapMonth,
    }))
  collection('customers').patch(id, { ...fields, customerBabyList: [...known, ...added], updateTime: momentText() })
}

/** Without an id the order stays with its customer, whose phone may have changed. */
const customerIdOf = (call: Call<unknown>, order: Readonly<Order>, sentId: unknown) =>
  !sentId || Number(sentId) === order.customerId ? order.customerId : inReach(call, 'customers', sentId)?.id

const isService = ({ serviceType }: Pick<Order, 'serviceType'>) => serviceType === serviceKinds.service

/** What an order is to become, or why it can't. A new one has no id; a stored one keeps what has gone out of sale since. */
function wantedOf(call: Call<OrderDocument | FlatOrder>, order: Readonly<Order>) {
  const { collection, body } = call
  const serviceTypeId = Number(body.order?.serviceTypeId) || order.serviceTypeId
  const isOtherType = !order.id || serviceTypeId !== order.serviceTypeId
  const type = isOtherType ? inReach(call, 'serviceTypes', serviceTypeId) : undefined
  if (isOtherType && type?.status !== 1) return typeGone
  const { serviceType } = type ?? order
  if (order.id && isService({ serviceType }) !== isService(order)) return refuse('拍摄订单与服务订单不能互相转换')

  const sent = 'orderServices' in body ? readFlat(call, body) : readDocument(call, body)
  const sold = collection('packages').find(sent.head.seryId)
  if (sold && sold.id !== order.seryId && sold.storeId !== order.storeId) return foreignPackage
  // the ids that lines of a new order may still have are a package's
  const copied = order.id ? [] : sent.rounds
  for (const line of copied.flatMap(({ spots, products, services }) => [...spots, ...products, ...services])) {
    line.id = undefined
  }
  const customerId = customerIdOf(call, order, sent.customerId)
  if (customerId === undefined) return customerGone
  sent.customer = withKnownPhones(call, customerId, sent.customer)
  const plan = planOf(call, order.id, sent)
  const typed = { ...order, serviceType }
  const refusal =
    whyLocked(call, typed, sent) ?? whyIncomplete(sent, serviceType) ?? whyNotSavable(call, typed, sent, plan)
  return refusal ?? { sent, plan, customerId, head: { ...sent.head, serviceTypeId, serviceType } }
}
type Wanted = Exclude<ReturnType<typeof wantedOf>, Answer>

/** Everything but the order's own fields, which are `saved` by now. Tells what else has changed by it. */
function saveRest(call: Call<unknown>, before: Readonly<Order>, saved: Readonly<Order>, { sent, plan }: Wanted) {
  const { collection } = call
  const hadLines = collection('orderServices').where({ orderId: before.id }).length > 0
  saveCustomer(call, saved.customerId, sent.customer, sent.head.babys)
  const notes = saveRounds(call, saved, sent, plan)
  if (isService(saved)) {
    const price = priceOfLines(call, saved.id)
    collection('orders').patch(saved.id, { seryPrice: price || hadLines ? price : before.seryPrice })
  }
  return notes
}

export function insertOrder(call: Call<OrderDocument>) {
  const { collection, clerk, body } = call
  const store = inGroup(call, body.order?.storeId)
  if (!store) return outOfReach()
  const ids = { id: 0, storeId: store.id, customerId: 0, serviceTypeId: 0, serviceType: 0 }
  const blank = { ...blankOrder, ...ids, orderNum: '', createTime: '' }
  const wanted = wantedOf(call, blank)
  if ('ok' in wanted) return wanted
  const { sent, head } = wanted
  const { serviceTypeId } = head
  const refusal = whyNotOpened(call, store.id, sent)
  if (refusal) return refusal

  const unsaved = { ...blank, ...head }
  const customerId =
    wanted.customerId ||
    addCustomer(call, {
      ...sent.customer,
      storeId: store.id,
      stage: customerStages.store,
      exploiterId: unsaved.orderDevelopId[0]?.clerkId ?? clerk.id,
      clerkId: unsaved.orderClerks[0]!.clerkId,
      clerkTime: momentText(),
      marryDate: unsaved.marryDate,
      marryDateLunar: unsaved.marryIsLunar,
      marryIsLeapMonth: unsaved.marryIsLeapMonth,
      expectedDay: unsaved.expectedDay,
    }).id
  const opened = openOrder(call, {
    ...head,
    storeId: store.id,
    customerId,
    isSorvaneStore: Number(body.order?.isSorvaneStore) || 2,
    openedInStoreId: store.id === call.store.id ? 0 : call.store.id,
  })
  saveRest(call, blank, opened, wanted)
  remindOfOrder(call, customerId)
  const content = `新建订单${opened.seryName && `，套系“${opened.seryName}”`}`
  logOperation(call, { orderId: opened.id, growNum: 1 }, { actionId: 71, content })
  collection('orderDrafts').removeWhere({ clerkId: clerk.id, storeId: call.store.id, serviceTypeId })
  const [row] = listed(call, [orderRow(call, liveRoundsOf(call, opened.id)[0]!)])
  return ok({ ...row!, id: opened.id }, '开单成功')
}

/** What an order tells of itself. Another customer who gets it has thereby ordered, and paid what was paid on it. */
function changeHead(call: Caller, order: Readonly<Order>, head: Partial<Order> & Pick<Order, 'customerId'>) {
  const { customerId, seryName } = order
  const isRepacked = seryName && head.seryName && head.seryName !== seryName
  const content = isRepacked ? `套系由“${seryName}”改为“${head.seryName}”` : '修改订单信息'
  logOperation(call, { orderId: order.id, growNum: 1 }, { actionId: 72, content })
  if (head.customerId !== customerId) {
    settleEnquiry(call, head.customerId)
    const flows = call.collection('flows')
    for (const { id } of flows.where({ orderId: order.id, customerId }))
      flows.patch(id, { customerId: head.customerId })
  }
  return call.collection('orders').patch(order.id, head)!
}

export function whyNotPriced(studio: Studio, order: Readonly<Order>, price: number) {
  const cut = cents(order.seryPrice) - cents(price)
  const { received, arrears } = balanceOf(studio, order.id, 1).early
  if (cut > 0 && received > 0 && cut > cents(arrears)) return refuse('套系价格不能低于已收金额，请先退款')
}

/** What was selected for one kind of service doesn't hold for another. */
function resetSelections(studio: Studio, orderId: number) {
  for (const { id } of liveRoundsOf(studio, orderId)) {
    changeStage(studio, id, 'select', { status: stageStates.waiting, started: '', finished: '' })
  }
}

export function updateOrderInfo(call: Call<OrderDocument | FlatOrder>) {
  const order = liveOrder(call, call.body.order?.orderId)
  if (!order) return orderGone
  if (!mayOpenOrder(call, order)) return notAllowed()
  const wanted = wantedOf(call, order)
  if ('ok' in wanted) return wanted
  const { head, customerId } = wanted
  if (!isService(order)) {
    const isRepriced = Number(head.seryId) !== Number(order.seryId) || cents(head.seryPrice) !== cents(order.seryPrice)
    if (isRepriced && !allowed(call, 'orderManage_orderInfoEdit')) return notAllowed()
    const tooLow = whyNotPriced(call, order, head.seryPrice!)
    if (tooLow) return tooLow
  }

  const seryLabel = head.seryId === order.seryId ? order.seryLabel : packageLabelOf(call, head.seryId)
  const saved = changeHead(call, order, { ...head, seryLabel, customerId })
  const notes = saveRest(call, order, saved, wanted)
  if (head.serviceType !== order.serviceType) resetSelections(call, order.id)
  return ok(null, ['修改成功', ...notes].join('，'))
}

/** The two persons as records of their own; a second one that is missing was emptied. */
function parentsOf({ parents, order }: ParentsPart): Partial<StoredCustomer> {
  const [first, second] = [0, 1].map((type) => parents.find((parent) => parent.type === type))
  const { name, mobile, birthday, isLunar, isLeapMonth, province, city, country, address } = customerOf({
    ...first,
    name: first?.relaName,
  })
  return {
    name,
    mobile,
    birthday,
    isLunar,
    isLeapMonth,
    province,
    city,
    country,
    address,
    spouseName: second?.relaName ?? '',
    spousePhone: second?.mobile ?? '',
    spouseBirthday: second?.birthday ?? '',
    isLunar2: Number(second?.isLunar) || 0,
    isLeapMonth2: Number(second?.isLeapMonth) || 0,
    channelId: Number(order.sourceId) || 0,
  }
}

function customerChangeOf(studio: Studio, body: OrderDocument | CustomerPart | ParentsPart) {
  const shotId = Number(body.order?.shotId) || ('' as const)
  if ('parents' in body) {
    const sentId = body.parents.map((parent) => ('customerId' in parent ? parent.customerId : undefined))[0]
    return { sentId, customer: parentsOf(body), head: { shotId, ...flatWeddingOf(body.order) } as Partial<Order> }
  }
  const { orderClerks, ...others } = staffListsOf(studio, body.order ?? {})
  const head: Partial<Order> =
    'orderGrowScenics' in body
      ? {}
      : { shotId, babys: babiesOf(body.babys), ...others, ...(orderClerks.length > 0 && { orderClerks }) }
  return { sentId: body.storeCustomer?.customerId, customer: customerOf(body.storeCustomer), head }
}

export function updateCustomerInfo(call: Call<OrderDocument | CustomerPart | ParentsPart>) {
  const order = liveOrder(call, call.body.order?.orderId)
  if (!order) return orderGone
  if (!mayOpenOrder(call, order)) return notAllowed()
  const { sentId, customer: sent, head } = customerChangeOf(call, call.body)
  const customerId = customerIdOf(call, order, sentId)
  if (!customerId) return customerGone
  const customer = withKnownPhones(call, customerId, sent)
  const refusal = whyLocked(call, order, { customer, rounds: [] }) ?? whyNoCustomer(customer)
  if (refusal) return refusal
  saveCustomer(call, customerId, customer, head.babys)
  changeHead(call, order, { ...head, customerId })
  return ok(null, '修改成功')
}
