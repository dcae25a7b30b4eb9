import type { ConsumedCard, ConsumedOrder, MoneyFlow } from '../../../src/finance/prepaid/consumed.api'
import type { PrepaidCustomer } from '../../../src/finance/prepaid/prepaid.api'
import { namesOf } from '../../common/orders/records'
import { own } from '../../common/organisation/access'
import type { Page } from '../../common/page'
import { isVoided, type Flow } from '../../common/payments/records'
import { isByCard } from '../../common/payments/returns'
import { keepSheet } from '../../common/sheets'
import { moneyKinds, moneyKindOf, type MoneyKind } from '../../figures/money'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { consumedCardRow, consumedOrderRow, findConsumed } from './consumed'
import { findUnconsumed } from './unconsumed'

const consumedPage = '/consumedRevenue'
const prepaidPage = '/prepaidRevenue'
export const prepaidMenu: Page[] = [
  { directory: '财务', name: '已消化收入', url: consumedPage, roles: ['财务'] },
  { directory: '财务', name: '待消化预存', url: prepaidPage, roles: ['财务'] },
]

const orderColumns = {
  orderNum: '订单号',
  createTime: '开单时间',
  orderSource: '订单来源',
  orderType: '服务类型',
  channelName: '客户渠道',
  customerName: '客户姓名',
  customerMobile: '客户电话',
  seryLabel: '套系标签',
  seryType: '套系类型',
  babyName: '宝宝姓名',
  birthday: '出生日期',
  ecpectedDate: '预产期',
  marryDate: '婚期',
  seryName: '套系名称',
  seryPrice: '套系价格',
  received: '套系实收金额',
  serviceAmount: '拍摄服务金额',
  addPickAmount: '选片金额',
  totalAmount: '总金额',
}
const cardColumns = {
  cardNumber: '储值卡号',
  customerName: '持卡人',
  customerMobile: '电话',
  consumpAmount: '已消化金额',
  balance: '卡内余额',
  giveAmount: '赠送金额',
  totalAmount: '会员总金额',
}
const customerColumns = {
  storeName: '所属门店',
  customerType: '客户类型',
  chanelName: '客户渠道',
  customerName: '客户',
  customerMobile: '电话',
  customerBirthday: '客户生日',
  ecpectedDate: '客户婚期',
  totalAmount: '预存总金额',
  consumpAmount: '已消费金额',
  balance: '剩余金额',
  allGrowNum: '总拍摄次数',
  surplusGrowNum: '剩余拍摄次数',
  surplusType: '剩余预存类型',
  lastOrderCreateTime: '上次订单时间',
  overOrderDay: '超出订单天数',
  lastPhotographerTime: '上次拍摄时间',
  overPhotogarpherDay: '超出上次拍摄天数',
}

async function sheetOf(call: Call, name: string, columns: Record<string, string>, rows: object[]) {
  if (!rows.length) return refuse('没有可导出的数据')
  const named = Object.entries(columns).map(([field, label]) => ({ field, label }))
  return ok(await keepSheet(call, name, named, rows))
}

/** What goes back to the customer, or to the card, is negative. */
const givenBack: MoneyKind[] = ['cardReturn']
function flowRows({ collection }: Call, flows: readonly Readonly<Flow>[]): MoneyFlow[] {
  const living = flows.filter((flow) => !isVoided(flow) && !flow.closedTime)
  return living.toReversed().flatMap((flow) => {
    const order = collection('orders').find(flow.orderId)
    const kind = moneyKindOf(flow, order)
    if (!kind) return []
    const isBack = moneyKinds[kind].way === 'out' || givenBack.includes(kind)
    const clerks = order?.orderClerks ?? collection('memberCards').find(flow.memberId)?.memberClerks ?? []
    return {
      id: flow.id,
      orderNum: order?.orderNum ?? '',
      seryName: order?.seryName ?? '',
      received: isBack ? -flow.received : flow.received,
      collectionType: moneyKinds[kind].text,
      clerkName: namesOf(clerks),
      payMethod: flow.payMethod,
      payee: flow.payee,
      paymentTime: flow.paymentTime,
      remark: flow.remark,
    }
  })
}

export const prepaidEndpoints = [
  route('post', 'finance/getDigestionOrders', consumedPage, (call) => {
    const { orders, title } = findConsumed(call)
    const page = pageOf(orders, call.body)
    return ok({
      title,
      pages: { ...page, content: page.content.map((one) => consumedOrderRow(call, one)) satisfies ConsumedOrder[] },
    })
  }),
  route('post', 'finance/getDigestionMembers', consumedPage, (call) => {
    const { cards, title } = findConsumed(call)
    const page = pageOf(cards, call.body)
    return ok({
      title,
      pages: { ...page, content: page.content.map((one) => consumedCardRow(call, one)) satisfies ConsumedCard[] },
    })
  }),
  // what a card paid stands with the card
  route<{ orderId?: unknown }>('post', 'finance/getOrderFlows', consumedPage, (call) => {
    const order = own(call, 'orders', call.body.orderId)
    if (!order) return refuse('订单不存在')
    const flows = call.collection('flows').where({ orderId: order.id })
    return ok(
      flowRows(
        call,
        flows.filter((flow) => !isByCard(flow)),
      ),
    )
  }),
  route<{ customerId?: unknown }>('post', 'finance/getMemberFlows', consumedPage, (call) => {
    const { collection, store, body } = call
    const cards = collection('memberCards').where({ storeId: store.id, customerId: Number(body.customerId) })
    const flows = cards.flatMap(({ id: memberId }) => collection('flows').where({ memberId }))
    return ok(
      flowRows(
        call,
        flows.toSorted((one, other) => one.id - other.id),
      ),
    )
  }),
  route('post', 'finance/exportDigestionOrders', consumedPage, (call) => {
    const rows = findConsumed(call).orders.map((one) => consumedOrderRow(call, one))
    return sheetOf(call, '订单消化金额', orderColumns, rows)
  }),
  route('post', 'finance/exportDigestionMembers', consumedPage, (call) => {
    const rows = findConsumed(call).cards.map((one) => consumedCardRow(call, one))
    return sheetOf(call, '会员消化金额', cardColumns, rows)
  }),
  route('post', 'finance/getUnDigestionList', prepaidPage, (call) => {
    const { rows, title } = findUnconsumed(call)
    return ok({ title, pages: pageOf(rows satisfies PrepaidCustomer[], call.body) })
  }),
  route('post', 'finance/exportUnDigestions', prepaidPage, (call) =>
    sheetOf(call, '待消化预存', customerColumns, findUnconsumed(call).rows),
  ),
]
