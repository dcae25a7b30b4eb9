import { stageStates } from '../../facts/orders'
import { productMovers } from '../common/callers'
import { logStep, moveProducts, progressOf, setPickup, type Step } from '../common/delivery/progress'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf, roundOf, staffOf, type OrderProduct, type RoundKey } from '../common/orders/records'
import { maskPhones } from '../common/organisation/phones'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { sumOf } from '../kernel/money'
import { findProducts, productGone, unknownStep } from './progressEndpoints'

/** The step that a product waits for. */
function stateText({ takedTime, postTime, receiveTime, backTime, sendedTime, returnedTime }: Readonly<OrderProduct>) {
  if (takedTime) return '已取件'
  if (postTime) return receiveTime ? '已收件' : '未收件'
  if (backTime) return '未取件'
  return sendedTime || returnedTime ? '未到店' : '未发出'
}

function batchReply(call: Call<unknown>, products: readonly Readonly<OrderProduct>[]) {
  const rows = products.map((product) => {
    const { orderNum, customerId } = call.collection('orders').find(product.orderId)!
    const { name: customerName, mobile } = call.collection('customers').find(customerId)!
    const order = { orderNum, arrangeNum: roundOf(call, product)!.arrangeNum, customerId, customerName, mobile }
    return { ...progressOf(call, product), ...order, productStatus: stateText(product) }
  })
  return ok({
    productList: maskPhones(call, rows, 'mobile'),
    orderCount: new Set(rows.map(({ orderId }) => orderId)).size,
    productCount: sumOf(rows, ({ productNum }) => productNum),
  })
}

function findRounds(call: Call<unknown>, keys: RoundKey[] = []) {
  const rounds = keys.map((key) => findRound(call, key))
  return rounds.every((round) => round !== undefined) ? [...new Set(rounds)] : undefined
}

interface Batch {
  photoParamsList?: (RoundKey & { detailId?: number })[]
  type?: number | string
  takedId?: number
}

/** By `type`. */
const batchSteps: Partial<Record<string, Step>> = { 1: 'send', 3: 'arrive', 4: 'take', 5: 'receive' }

function moveBatch(call: Call<Batch>) {
  const { photoParamsList = [], type = '', takedId } = call.body
  const step = batchSteps[type]
  if (!step) return unknownStep
  const products = findProducts(
    call,
    photoParamsList.map(({ detailId }) => detailId),
  )
  if (!products) return productGone
  const [handler] = staffOf(call, [{ clerkId: takedId }])
  const objection = moveProducts(call, products, { step, done: true, clerkId: handler?.clerkId })
  return objection ? refuse(objection) : ok()
}

function takeWithoutProducts(call: Call<Batch>) {
  const rounds = findRounds(call, call.body.photoParamsList)
  if (!rounds) return orderGone
  if (!rounds.length) return refuse('请选择订单')
  const withProducts = rounds.find((round) => call.collection('orderProducts').where(keyOf(round)).length)
  if (withProducts) return refuse(`订单${withProducts.arrangeNum}有产品，请按产品取件`)
  for (const round of rounds.filter(({ stages }) => stages.taked.status !== stageStates.done)) {
    const clerks = staffOf(call, [{ clerkId: call.clerk.id }])
    setPickup(call, round, { status: stageStates.done, finished: momentText(), clerks })
    logStep(call, round, 'take', '无产品取件')
  }
  return ok()
}

export const batchEndpoints = [
  route('post', 'sorvane/erpOrder/getProductList', productMovers, (call) => {
    const products = findProducts(call, call.body.orderDetailIds)
    return products ? batchReply(call, products) : productGone
  }),
  route<{ orderParamsList?: RoundKey[] }>('post', 'sorvane/erpOrder/getOrderProductList', productMovers, (call) => {
    const rounds = findRounds(call, call.body.orderParamsList)
    const products = rounds?.flatMap((round) => call.collection('orderProducts').where(keyOf(round)))
    return products ? batchReply(call, products) : orderGone
  }),
  route('post', 'sorvane/hairpiece/updateBatchProductStatus2', productMovers, moveBatch),
  route('post', 'sorvane/hairpiece/updateEmptyProductOrderStatus', productMovers, takeWithoutProducts),
]
