import { isWithin } from '../kernel/days'
import { ok, route, type Call } from '../kernel/endpoint'
import { filterRows, pageOf } from '../kernel/lists'
import { cents, sumOf, yuan } from '../kernel/money'
import { sortRows, type SortOrder } from '../kernel/sorting'
import { productIdBehind } from '../catalogue/records'
import { allowed } from '../organisation/access'
import { findOrders } from '../orders/findOrders'
import { findShootings, listed, pickupRank, type OrderListQuery } from '../orders/lists'
import { crewOf, type OrderRow } from '../orders/orderRow'
import { keyOf } from '../orders/records'
import type { CrewPost } from '../schedule/records'
import { productMovers } from './pickupMenu'
import { productStates, progressOf } from './progress'
import { sendOutRows } from './sendOutRows'

type Id = number | string

/** The conditions on the product; all others are those of the lists of orders. */
export interface ProductQuery extends OrderListQuery {
  productId?: Id
  productStatus?: Id
  timeType5?: Id
  isUrgent?: Id
  clerkIds?: Id[]
  sort?: SortOrder[]
}

/** The products of a round, each with its order's row. Times and staff of the steps are the product's own. */
export function productsOf(call: Call<unknown>, order: OrderRow) {
  const { collection } = call
  const nameOf = (id: unknown) => collection('clerks').find(id)?.name ?? ''
  const reworks = collection('reworks').where(keyOf(order))
  return collection('orderProducts')
    .where(keyOf(order))
    .map((product) => ({
      ...order,
      ...progressOf(call, product),
      pNumber: order.pNumber,
      isUrgent: product.isUrgent || order.isUrgent,
      urgentDate: product.urgentDate || order.urgentDate,
      purchasePrice: Number(collection('products').find(productIdBehind(product.productId))?.purchasePrice ?? 0),
      sendedTime2: product.sendedTime,
      takedTime2: product.takedTime,
      sendedName: nameOf(product.sendedId),
      sendedName2: nameOf(product.sendedId),
      takedName: nameOf(product.takedId),
      takedName2: nameOf(product.takedId),
      reworkImgUrl: reworks
        .filter(({ orderDetailIdList }) => orderDetailIdList.includes(product.id))
        .flatMap(({ imgUrlList }) => imgUrlList)
        .join(','),
    }))
}
export type ProductRow = ReturnType<typeof productsOf>[number]

/** By `timeType5`. */
const times: Record<Id, keyof ProductRow> = {
  1: 'predictSendedTime',
  2: 'sendedTime',
  3: 'predictPostTime',
  4: 'postTime',
  5: 'predictBackTime',
  6: 'bookingPickUp',
  7: 'takedTime',
  8: 'backTime',
}
/** By `clerkType`. */
const handlers: Partial<Record<Id, keyof ProductRow>> = { 11: 'takedId', 17: 'sendedId' }

/** The products that the user's store has sold or hands over, as far as the query asks for them. */
export function productRows(call: Call<unknown>, query: ProductQuery): ProductRow[] {
  const { sort } = query
  const ofOrders = { ...query, productId: '', isUrgent: '', clerkIds: [], sort: [] }
  const rounds = ['1', '9'].flatMap((storeTypeId) => {
    const own = { ...ofOrders, storeTypeId, storeIds: [call.store.id] }
    return findOrders(call, own, { kind: 'shooting' })
  })
  const rows = [...new Map(rounds.map((row) => [row.arrangeId, row])).values()].flatMap((row) => productsOf(call, row))
  const timeOf = (row: ProductRow) => String(row[times[query.timeType5 ?? 1] ?? 'predictSendedTime'])
  const isAmong = (value: unknown, ids: Id[]) => ids.map(String).includes(String(value))
  const inCrewAs = (post: CrewPost) => (row: ProductRow, id: Id) =>
    crewOf(call.collection('arrangements').where(keyOf(row)), post).some(({ clerkId }) => clerkId === Number(id))
  const found = filterRows(rows, query, {
    productId: (row, id: Id) => productIdBehind(row.productId) === productIdBehind(Number(id)),
    productName: true,
    productStatus: true,
    factoryId: true,
    isUrgent: true,
    dresserId: inCrewAs('dresser'),
    guidanceId: inCrewAs('guidance'),
    productTypeIds: (row, ids: Id[]) => isAmong(row.productTypeId, ids),
    orderStatus: (row, ids: Id[]) => isAmong(row.status, ids),
    clerkIds: (row, ids: Id[]) => isAmong(row[handlers[query.clerkType ?? ''] ?? 'sendedId'], ids),
    startTime5: (row, start: string) => isWithin(timeOf(row), start, ''),
    endTime5: (row, end: string) => isWithin(timeOf(row), '', end),
  })
  return sortRows(
    found.toSorted((one, other) => pickupRank(one) - pickupRank(other)),
    sort,
  )
}

const seesCosts = (call: Call<unknown>) => allowed(call, 'pickUp_purchasePrice')

/** As the user may see them. */
export function listedProducts(call: Call<unknown>, rows: readonly ProductRow[]) {
  const shown = listed(call, rows)
  return seesCosts(call) ? shown : shown.map((row) => ({ ...row, purchasePrice: null }))
}

const countNames = {
  [productStates.waiting]: 'unSendCount',
  [productStates.sent]: 'sendCount',
  [productStates.back]: 'backCount',
  [productStates.mailed]: 'postCount',
  [productStates.taken]: 'takedCount',
  [productStates.reworked]: 'returnCount',
}

/** The sums are those of the rows found; the counts are those of all states, whichever is chosen. */
function count(call: Call<ProductQuery & { projecttype?: Id }>) {
  const { body } = call
  const isByOrder = Number(body.projecttype) === 1
  const anyState = { ...body, productStatus: '', sendProductStatus: '', hasProducts: '', needDeal: '' }
  const groupsOf = (query: ProductQuery) =>
    isByOrder
      ? findShootings(call, query).map((order) => productsOf(call, order))
      : productRows(call, query).map((row) => [row])
  const [groups, found] = [groupsOf(anyState), groupsOf(body).flat()]
  const total = (price: 'purchasePrice' | 'productPrice') =>
    yuan(sumOf(found, (row) => cents(row[price]) * row.productNum))
  const counts = Object.entries(countNames).map(([state, name]) => [
    name,
    groups.filter((group) => group.some(({ productStatus }) => productStatus === Number(state))).length,
  ])
  return ok({
    ...Object.fromEntries(counts),
    allCount: groups.length,
    noProductCount: groups.filter((group) => !group.length).length,
    totalProductPrice: total('productPrice'),
    totalPurchasePrice: seesCosts(call) ? total('purchasePrice') : null,
  })
}

export const productListEndpoints = [
  route<ProductQuery>(
    'post',
    'sorvane/hairpiece/list',
    (call) => {
      const rows =
        'columnType' in call.body ? productRows(call, call.body) : sendOutRows(productRows(call, {}), call.body)
      const page = pageOf(rows, call.body)
      return ok({ ...page, content: listedProducts(call, page.content) })
    },
    productMovers,
  ),
  route('post', 'sorvane/hairpiece/productCount', count, productMovers),
  route<ProductQuery>(
    'post',
    'sorvane/hairpiece/newExportList',
    (call) => ok(listedProducts(call, productRows(call, call.body))),
    productMovers,
  ),
]
