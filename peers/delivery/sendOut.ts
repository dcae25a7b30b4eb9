import type { EarlyPickupRow } from '../../src/delivery/early-pickup/earlyPickup.api'
import { productMovers } from '../common/callers'
import { moveProducts } from '../common/delivery/progress'
import { blankRework } from '../common/delivery/records'
import { keyOf, roundOf } from '../common/orders/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { listedProducts, soldProducts } from './productList'
import { findProducts, productGone } from './progressEndpoints'

/** The products of many orders at once. */
type Confirmation = { orderId: number; detailId: number[] }[]

function confirm(call: Call<Confirmation>, step: 'send' | 'rework') {
  const { collection, clerk, body } = call
  const named = Array.isArray(body) ? body.flatMap(({ detailId }) => detailId) : []
  const products = findProducts(call, named)
  if (!products) return productGone
  const objection = moveProducts(call, products, { step, done: true })
  if (objection) return refuse(objection)
  if (step === 'send') return ok(null, '发片成功')

  for (const round of new Set(products.map((product) => roundOf(call, product)!))) {
    const own = products.filter((product) => roundOf(call, product) === round)
    collection('reworks').insert({
      ...blankRework,
      ...keyOf(round),
      storeId: collection('orders').find(round.orderId)!.storeId,
      clerkId: clerk.id,
      clerkStoreId: clerk.storeId,
      orderDetailIdList: own.map(({ id }) => id),
      createTime: momentText(),
    })
  }
  return ok(null, '返工成功')
}

/** What the store has sold, each once. */
const differing = <Row>(rows: Row[], keyOfRow: (row: Row) => unknown) => [
  ...new Map(rows.filter(keyOfRow).map((row) => [keyOfRow(row), row])).values(),
]
const ordersOf = ({ collection, store }: Call) => collection('orders').where({ storeId: store.id })

function earlyPickupPage(call: Call) {
  const rows = filterRows(soldProducts(call, {}), call.body, {
    seryName: ({ order, productName }, text: string) =>
      mentions(text, order.orderNum, order.customerName, order.customerMobile, productName, order.seryName),
  })
  const page = pageOf(rows, call.body)
  const content = listedProducts(call, page.content) satisfies EarlyPickupRow[]
  return ok({ orderData: { ...page, content } })
}

export const sendOutEndpoints = [
  route('get', 'sorvane/hairpiece/selectSery', productMovers, (call) => {
    const packages = ordersOf(call).map(({ seryId, seryName }) => ({ id: seryId, seryName }))
    return ok(differing(packages, ({ seryName }) => seryName))
  }),
  route('get', 'sorvane/hairpiece/selectProductThree', productMovers, (call) => {
    const types = ordersOf(call)
      .flatMap(({ id }) => call.collection('orderProducts').where({ orderId: id }))
      .map(({ productTypeId, productType }) => ({ id: productTypeId, value: productType }))
    return ok(differing(types, ({ id }) => id))
  }),
  route<Confirmation>('post', 'sorvane/hairpiece/sendBegin', productMovers, (call) => confirm(call, 'send')),
  route<Confirmation>('post', 'sorvane/hairpiece/sendEnd', productMovers, (call) => confirm(call, 'rework')),
  route('post', 'sorvane/Report', productMovers, earlyPickupPage),
]
