import { flowStatus, saleKinds } from '../../facts/money'
import { selectionStaff, paymentsPage } from '../common/callers'
import { productIdBehind } from '../common/catalogue/productNumbers'
import { unchargedProducts } from '../common/delivery/orderProducts'
import { findOrder, findRound, orderGone } from '../common/orders/findOrders'
import { keyOf, staffOf, type RoundKey } from '../common/orders/records'
import { itemBalances } from '../common/payments/balances'
import { ownKindType, type AddOnSale, type Flow } from '../common/payments/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { isAmong } from '../kernel/lists'
import { amountOf } from '../kernel/money'
import { bookCollection, changeFlow, timeOf, type SentCollection } from './bookCollection'
import { paymentRights } from './menu'

const { secondSale, shootingService } = saleKinds
/** By `secondSaleTypeId`: what every store sells. */
const usualTypes: Record<number, string | undefined> = { [secondSale]: '选片二销', [shootingService]: '拍摄服务' }
/** The ids of a store's own types lie above those. */
const firstOwnTypeId = 101

const saleTypesOf = ({ collection, store }: Call<unknown>) => [
  ...Object.entries(usualTypes).map(([id, secondSaleType]) => ({ id: Number(id), secondSaleType: secondSaleType! })),
  ...collection('saleTypes').where({ storeId: store.id }),
]

const saleGone = refuse('该加挑记录不存在或已删除')

function findSale(call: Call<unknown>, id: unknown) {
  const sale = call.collection('addOnSales').find(id)
  return sale && findRound(call, sale) ? sale : undefined
}

/** One of the store's own kinds, or else the sale's. What is paid for, and so how it counts, stays the same. */
function kindOf({ body, collection, store }: Call<SentCollection>, sale: AddOnSale, edited?: Readonly<Flow>) {
  const own = collection('dictEntries').find(body.collectionTypeId)
  if (own?.dictType === ownKindType && own.storeId === store.id)
    return { collectionTypeId: own.id, collectionType: own.value }
  // it may have been deleted since
  if (edited && edited.collectionTypeId === Number(body.collectionTypeId))
    return { collectionTypeId: edited.collectionTypeId, collectionType: edited.collectionType }
  return { collectionTypeId: sale.collectedTypeId, collectionType: usualTypes[sale.collectedTypeId] }
}

function pay(call: Call<SentCollection>, edited?: Readonly<Flow>) {
  const { body } = call
  const sale = findSale(call, (edited ?? body).tradeId)
  if (sale?.orderId !== Number((edited ?? body).orderId)) return saleGone
  const { id: tradeId, orderId, growNum } = sale
  return bookCollection(call, {
    flow: {
      orderId,
      growNum,
      tradeId,
      customerId: findOrder(call, orderId)!.customerId,
      status: flowStatus.late,
      ...kindOf(call, sale, edited),
    },
    owed: itemBalances(call, orderId, growNum, 'late').get(tradeId)!.arrears,
    // here it is the place from 0
    shares: body.achievements?.map((share) => ({ ...share, isMaster: Number(share.isMaster) === 0 ? 1 : 0 })),
    edited,
  })
}

interface SentSale {
  orderId?: unknown
  growNum?: unknown
  /** The products of the order that it asks for. */
  detailIds?: number[]
  secondSaleTypeId?: unknown
  productId?: unknown
  receivables?: unknown
  addProduct?: string
  scenicId?: unknown
  payeeClerks?: { clerkId?: unknown }[]
  createTime?: string
}

/** A sale without them asks for the order's own piece of its product, if that isn't paid yet. */
function productsSold(call: Call<SentSale>, key: RoundKey, productId?: number) {
  const { detailIds } = call.body
  const open = unchargedProducts(call, keyOf(key))
  const asSold = ({ detailId, price }: (typeof open)[number]) => ({ detailId, price })
  if (detailIds) return open.filter(({ detailId }) => isAmong(detailIds, detailId)).map(asSold)
  const own = productId && open.find((one) => productIdBehind(one.productId) === productId)
  return own ? [asSold(own)] : []
}

function addSale(call: Call<SentSale>) {
  const { body, collection } = call
  const round = findRound(call, body)
  if (!round) return orderGone
  const type = saleTypesOf(call).find(({ id }) => id === Number(body.secondSaleTypeId ?? secondSale))
  if (!type) return refuse('请选择二销类别')
  const receivables = amountOf(body.receivables)
  if (receivables === undefined) return refuse('请输入有效的产品金额')
  const payeeClerks = staffOf(call, body.payeeClerks)
  if (!payeeClerks.length) return refuse('请选择销售人员')
  const createTime = timeOf(body.createTime)
  if (!createTime) return refuse('销售时间不正确')

  const product = collection('products').find(body.productId)
  const spot = collection('arrangements')
    .where(keyOf(round))
    .find(({ id }) => id === Number(body.scenicId))
  const { id } = collection('addOnSales').insert({
    ...keyOf(round),
    collectedTypeId: type.id === shootingService ? shootingService : secondSale,
    secondSaleTypeId: type.id,
    secondSaleType: type.secondSaleType,
    productId: product?.id ?? '',
    productName: product?.productName ?? '',
    productPrice: Number(product?.productPrice ?? 0),
    addProduct: body.addProduct ?? '',
    products: productsSold(call, round, product?.id),
    receivables,
    scenicId: spot?.id ?? '',
    scenicName: spot?.scenicName ?? '',
    payeeClerks,
    createTime,
  })
  return ok(id, '添加成功')
}

function deleteSale(call: Call) {
  const sale = findSale(call, call.body.id)
  if (!sale) return saleGone
  if (itemBalances(call, sale.orderId, sale.growNum, 'late').get(sale.id)!.received) {
    return refuse('该加挑记录已有收款，请先删除收款记录或退款')
  }
  call.collection('addOnSales').remove(sale.id)
  return ok(null, '删除成功')
}

function addSaleType(call: Call<{ secondSaleType?: string }>) {
  const secondSaleType = call.body.secondSaleType?.trim()
  if (!secondSaleType) return refuse('名称不能为空')
  if (saleTypesOf(call).some((type) => type.secondSaleType === secondSaleType))
    return refuse(`“${secondSaleType}”已存在`)
  const types = call.collection('saleTypes')
  types.insert({ id: firstOwnTypeId + types.all().length, storeId: call.store.id, secondSaleType })
  return ok(null, '添加成功')
}

const path = 'sorvane/guest/payment'

export const latePaymentEndpoints = [
  route<SentCollection>('post', `${path}/afterPayment`, paymentRights.late, (call) => pay(call)),
  route<SentCollection>('post', `${path}/afterPaymentEdit`, paymentRights.correction, (call) =>
    changeFlow(call, '修改', [flowStatus.late], (flow) => pay(call, flow)),
  ),
  route('post', 'sorvane/selectedFilm/addPickOrderTrade', [paymentRights.late, selectionStaff], addSale),
  route('post', `${path}/delAddPick`, paymentRights.late, deleteSale),
  route('get', `${path}/getSecondSaleTypes`, paymentsPage, (call) => ok(saleTypesOf(call))),
  route('post', `${path}/addSecondSaleType`, paymentRights.late, addSaleType),
]
