import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { findOrders } from '../orders/findOrders'
import { listed } from '../orders/lists'
import { keyOf, roundOf } from '../orders/records'
import { productMovers } from './pickupMenu'
import { moveProducts } from './progress'
import { findProducts, productGone } from './progressEndpoints'
import { blankRework } from './records'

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

  for (const [round, own] of Map.groupBy(products, (product) => roundOf(call, product)!)) {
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
const differing = <Row>(rows: Row[], keyOfRow: (row: Row) => unknown) =>
  new Map(rows.filter(keyOfRow).map((row) => [keyOfRow(row), row])).values().toArray()
const ordersOf = ({ collection, store }: Call) => collection('orders').where({ storeId: store.id })

function earlyPickupPage(call: Call) {
  const rounds = listed(call, findOrders(call, { queryParams: call.body.seryName } as object, { kind: 'shooting' }))
  const rows = rounds.flatMap((round) =>
    call
      .collection('orderProducts')
      .where(keyOf(round))
      .map(({ id, productName, productType }) => ({ ...round, id, productName, productType })),
  )
  return ok({ orderData: pageOf(rows, call.body) })
}

export const sendOutEndpoints = [
  route('get', 'sorvane/hairpiece/selectSery', (call) => {
    const packages = ordersOf(call).map(({ seryId, seryName }) => ({ id: seryId, seryName }))
    return ok(differing(packages, ({ seryName }) => seryName))
  }),
  route('get', 'sorvane/hairpiece/selectProductThree', (call) => {
    const types = ordersOf(call)
      .flatMap(({ id }) => call.collection('orderProducts').where({ orderId: id }))
      .map(({ productTypeId, productType }) => ({ id: productTypeId, value: productType }))
    return ok(differing(types, ({ id }) => id))
  }),
  route<Confirmation>('post', 'sorvane/hairpiece/sendBegin', (call) => confirm(call, 'send'), productMovers),
  route<Confirmation>('post', 'sorvane/hairpiece/sendEnd', (call) => confirm(call, 'rework'), productMovers),
  route('post', 'sorvane/Report', earlyPickupPage, productMovers),
]
