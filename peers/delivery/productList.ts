import { productStates } from '../../facts/orders'
import { productIdBehind } from '../common/catalogue/productNumbers'
import { progressOf } from '../common/delivery/progress'
import { findOrders } from '../common/orders/findOrders'
import { findShootingOrders, listed, pickupRank, type OrderListQuery } from '../common/orders/lists'
import { crewOf, type OrderRow } from '../common/orders/orderRow'
import { keyOf, type OrderProduct } from '../common/orders/records'
import { allowed } from '../common/organisation/access'
import type { CrewPost } from '../common/schedule/records'
import { isWithin } from '../kernel/days'
import { ok, type Call } from '../kernel/endpoint'
import { filterRows, isAmong } from '../kernel/lists'
import { cents, sumOf, yuan } from '../kernel/money'
import { sortRows, type SortOrder } from '../kernel/sorting'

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

/** A product of a round with what is its own in the lists: times and staff of the steps, its state, its price. */
function productOf({ collection }: Call<unknown>, order: OrderRow, product: Readonly<OrderProduct>) {
  const nameOf = (id: unknown) => collection('clerks').find(id)?.name ?? ''
  return {
    order,
    ...progressOf({ collection }, product),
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
  }
}
export type FoundProduct = ReturnType<typeof productOf>

const productsOf = (call: Call<unknown>, order: OrderRow) =>
  call
    .collection('orderProducts')
    .where(keyOf(order))
    .map((product) => productOf(call, order, product))

/** A product as its list shows it, with all of its order's row. */
function rowOf({ collection }: Call<unknown>, { order, ...product }: FoundProduct) {
  const reworks = collection('reworks').where(keyOf(order))
  const reworkImgUrl = reworks
    .filter(({ orderDetailIdList }) => orderDetailIdList.includes(product.id))
    .flatMap(({ imgUrlList }) => imgUrlList)
    .join(',')
  // a field stands first, as in an order's row
  return Object.assign({ arrangeId: order.arrangeId }, order, product, { reworkImgUrl })
}

/** By `timeType5`. */
const times: Record<Id, keyof OrderRow> = {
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
const handlers: Partial<Record<Id, keyof FoundProduct>> = { 11: 'takedId', 17: 'sendedId' }

/** What a list calls by a name: the product's own, or else its order's. */
const fieldOf = (found: FoundProduct, name: string): unknown =>
  name in found ? found[name as keyof FoundProduct] : found.order[name as keyof OrderRow]

/** The products that the user's store has sold or hands over, as far as the query asks for them. */
export function soldProducts(call: Call<unknown>, query: ProductQuery): FoundProduct[] {
  const { sort } = query
  const ofOrders = { ...query, productId: '', isUrgent: '', clerkIds: [], sort: [] }
  const rounds = ['1', '9'].flatMap((storeTypeId) => {
    const own = { ...ofOrders, storeTypeId, storeIds: [call.store.id] }
    return findOrders(call, own, { kind: 'shooting' })
  })
  const products = [...new Set(rounds)].flatMap((order) => productsOf(call, order))
  const time = times[query.timeType5 ?? 1] ?? 'predictSendedTime'
  const timeOf = (product: FoundProduct) => String(fieldOf(product, time))
  const inCrewAs =
    (post: CrewPost) =>
    ({ order }: FoundProduct, id: Id) =>
      crewOf(call.collection('arrangements').where(keyOf(order)), post).some(({ clerkId }) => clerkId === Number(id))
  const found = filterRows(products, query, {
    productId: ({ productId }, id: Id) => productIdBehind(productId) === productIdBehind(Number(id)),
    productName: true,
    productStatus: true,
    factoryId: true,
    isUrgent: true,
    dresserId: inCrewAs('dresser'),
    guidanceId: inCrewAs('guidance'),
    productTypeIds: 'productTypeId',
    orderStatus: ({ order }, ids: Id[]) => isAmong(ids, order.status),
    clerkIds: (product, ids: Id[]) => isAmong(ids, product[handlers[query.clerkType ?? ''] ?? 'sendedId']),
    startTime5: (product, start: string) => isWithin(timeOf(product), start, ''),
    endTime5: (product, end: string) => isWithin(timeOf(product), '', end),
  })
  return sortRows(
    found.toSorted((one, other) => pickupRank(one.order) - pickupRank(other.order)),
    sort,
    fieldOf,
  )
}

const seesCosts = (call: Call<unknown>) => allowed(call, 'pickUp_purchasePrice')

/** As the user may see them. */
export function listedProducts(call: Call<unknown>, found: readonly FoundProduct[]) {
  const rows = listed(
    call,
    found.map((product) => rowOf(call, product)),
  )
  return seesCosts(call) ? rows : rows.map((row) => ({ ...row, purchasePrice: null }))
}

const countNames = {
  [productStates.waiting]: 'unSendCount',
  [productStates.sent]: 'sendCount',
  [productStates.inStore]: 'backCount',
  [productStates.mailed]: 'postCount',
  [productStates.taken]: 'takedCount',
  [productStates.reworked]: 'returnCount',
}

const filtersByState = ['productStatus', 'sendProductStatus', 'hasProducts', 'needDeal'] as const

/** The sums are those of the rows found; the counts are those of all states, whichever is chosen. */
export function countProducts(
  call: Call<ProductQuery & { projecttype?: Id } & Partial<Record<(typeof filtersByState)[number], Id>>>,
) {
  const { body } = call
  const isByOrder = Number(body.projecttype) === 1
  const anyState = { ...body, ...Object.fromEntries(filtersByState.map((name) => [name, ''])) }
  const groupsOf = (query: ProductQuery) =>
    isByOrder
      ? findShootingOrders(call, query).map((order) => productsOf(call, order))
      : soldProducts(call, query).map((product) => [product])
  const groups = groupsOf(anyState)
  // what is overdue is asked for as 0
  const asksForState = filtersByState.some((name) => String(body[name] ?? '') !== '')
  const found = (asksForState ? groupsOf(body) : groups).flat()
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
