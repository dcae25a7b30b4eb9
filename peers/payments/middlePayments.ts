import { flowStatus, middleKinds } from '../../facts/money'
import { serviceKinds } from '../../facts/orders'
import { paymentsPage } from '../common/callers'
import { findOrder, findRound, orderGone } from '../common/orders/findOrders'
import { blankOrderService, keyOf } from '../common/orders/records'
import { allowed, inGroup, notAllowed } from '../common/organisation/access'
import { itemBalances } from '../common/payments/balances'
import { orderFlowKinds, type Flow } from '../common/payments/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { amountOf } from '../kernel/money'
import { changeFlow } from './bookCollection'
import { paymentRights } from './menu'
import { bookLines, lineGone, type SentLinePayment } from './paidLines'
import type { SentShare } from './shares'
import { tradeOf } from './tradeInfo'

type SentPayment = SentLinePayment<SentShare & { result?: unknown }> & { salesId?: unknown; sales?: string }

function tradeInfo(call: Call) {
  const round = findRound(call, call.body)
  if (!round) return orderGone
  const { title, capitalFlows } = tradeOf(call, round)
  const products = [...itemBalances(call, round.orderId, round.growNum, 'middle')].map(([id, balance]) => ({
    ...call.collection('orderServices').find(id),
    ...balance,
    achievements: [],
  }))
  const flows = capitalFlows.filter(({ status }) => orderFlowKinds[status]?.stage === 'middle')
  return ok({ title, tradeId: round.id, products, capitalFlows: flows })
}

function pay(call: Call<SentPayment>, edited?: Readonly<Flow>) {
  const { body } = call
  const round = findRound(call, edited ?? body)
  if (!round) return orderGone
  const collectionTypeId = Number(body.collectionTypeId)
  if (!Object.values<number>(middleKinds).includes(collectionTypeId)) return refuse('请选择收款类别')
  const seller = call.collection('clerks').find(body.salesId)
  if (!seller) return refuse('请选择销售人员')

  const flow = {
    ...keyOf(round),
    customerId: findOrder(call, round.orderId)!.customerId,
    status: flowStatus.middle,
    collectionTypeId,
    saleId: seller.id,
    saleName: body.sales || seller.name,
  }
  // Here `achievementAmount` is the share of the line's whole price. Staff earn from what is paid, which is `result`.
  const lines = (body.orderServices ?? []).map(({ id, achievements }) => ({
    id,
    achievements: achievements?.map((share) => ({ ...share, achievementAmount: share.result })),
  }))
  return bookLines(call, 'middle', { flow, edited }, lines)
}

function addLines(call: Call<{ orderId?: unknown; growNum?: unknown; orderServices?: { productId?: unknown }[] }>) {
  const { body, collection } = call
  const round = findRound(call, body)
  if (!round) return orderGone
  if (findOrder(call, round.orderId)!.serviceType === serviceKinds.service) return refuse('服务订单没有中期收款')
  const products = (body.orderServices ?? []).map(({ productId }) => collection('products').find(productId))
  if (!products.length) return refuse('没有选中的产品')
  if (!products.every((product) => product?.status === 0 && inGroup(call, product.storeId))) {
    return refuse('产品不存在或已下架')
  }
  for (const product of products) {
    const { id: productId, productName, productPrice, productTypeId, pNumber } = product!
    collection('orderServices').insert({
      ...blankOrderService,
      ...keyOf(round),
      productId,
      productName,
      productTypeName: collection('dictEntries').find(productTypeId)?.value ?? '',
      productPrice: Number(productPrice) || 0,
      pNumber: pNumber ?? '',
      source: 2,
      moneyAffiliation: 2,
    })
  }
  return ok(null, '添加成功')
}

/** The lines that a request names, with what is paid on each; none unless all are there. */
function findLines(call: Call<{ ids?: unknown[] }>) {
  const ids = call.body.ids ?? []
  const lines = ids.flatMap((id) => {
    const line = call.collection('orderServices').find(id)
    const balance =
      line && findRound(call, line) && itemBalances(call, line.orderId, line.growNum, 'middle').get(line.id)
    return balance ? { ...line, ...balance } : []
  })
  return lines.length === ids.length ? lines : []
}

function changeLine(call: Call<{ ids?: unknown[]; productPrice?: unknown; productNum?: unknown; remark?: string }>) {
  const { body } = call
  const [line] = findLines(call)
  if (!line) return lineGone
  if (line.received) return refuse('存在收款，不可修改！')
  const productPrice = amountOf(body.productPrice)
  if (!productPrice) return refuse('产品价格应大于0')
  if (!/^[1-9]\d{0,2}$/.test(String(body.productNum))) return refuse('产品数量应大于0')

  const fields = { productPrice, productNum: Number(body.productNum), remark: body.remark ?? '' }
  const changed = (['productPrice', 'productNum', 'remark'] as const).filter((field) => fields[field] !== line[field])
  if (!changed.every((field) => allowed(call, `${paymentRights.middle}_${field}`))) return notAllowed()
  call.collection('orderServices').patch(line.id, fields)
  return ok(null, '修改成功')
}

function deleteLines(call: Call<{ ids?: unknown[] }>) {
  const lines = findLines(call)
  if (!lines.length) return lineGone
  if (lines.some(({ received }) => received)) return refuse('存在收款，不可删除！')
  for (const { id } of lines) call.collection('orderServices').remove(id)
  return ok(null, '删除成功')
}

const path = 'sorvane/guest/payment'

export const middlePaymentEndpoints = [
  route('post', `${path}/getTradeInfo/center`, paymentsPage, tradeInfo),
  route<SentPayment>('post', `${path}/center/payment`, paymentRights.middle, (call) => pay(call)),
  route<SentPayment>('post', `${path}/center/paymentEdit`, paymentRights.correction, (call) =>
    changeFlow(call, '修改', [flowStatus.middle], (flow) => pay(call, flow)),
  ),
  route('post', `${path}/add/orderService`, paymentRights.middle, addLines),
  route('post', `${path}/update/orderService`, paymentRights.middle, changeLine),
  route('post', `${path}/delete/orderService`, paymentRights.middle, deleteLines),
]
