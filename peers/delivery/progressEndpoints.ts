import { orderEditors, productMovers } from '../common/callers'
import { moveProducts, progressOf, type Move, type Step } from '../common/delivery/progress'
import { blankRework, pickupWays } from '../common/delivery/records'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf } from '../common/orders/records'
import { inGroup, isLeader, notAllowed, own } from '../common/organisation/access'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { saveForm } from '../kernel/lists'
import { momentText } from '../kernel/moments'

export const productGone = refuse('产品不存在或已删除，请刷新后重试')
const factoryGone = refuse('该厂家不存在或已删除')

/** The products with these ids; undefined unless all belong to living rounds that the user finds. */
export function findProducts(call: Call<unknown>, ids: unknown) {
  const products = [...new Set([ids ?? []].flat())].map((id) => call.collection('orderProducts').find(id))
  return products.every((product) => product && findRound(call, product)) ? products.map((one) => one!) : undefined
}

/** The products that a request names, which must be of the order that it names. */
function productsOfOrder(call: Call, ids: unknown) {
  const products = findProducts(call, ids)
  return products?.every(({ orderId }) => orderId === Number(call.body.orderId)) ? products : undefined
}

function findFactory(call: Call, id: unknown) {
  const factory = call.collection('factories').find(id)
  return factory && inGroup(call, factory.storeId) ? factory : undefined
}

function move(call: Call, ids: unknown, wish: Move) {
  const products = productsOfOrder(call, ids)
  if (!products) return productGone
  const factory = findFactory(call, call.body.factoryId)
  if (call.body.factoryId && !factory) return factoryGone
  const objection = moveProducts(call, products, { ...wish, factoryId: factory?.id })
  return objection ? refuse(objection) : ok(null, '操作成功')
}

/** In the order of their `type`. "isReturnd" is how the service spells it. */
const flaggedSteps: [flag: string, step: Step][] = [
  ['isSend', 'send'],
  ['isReturnd', 'rework'],
  ['isBack', 'arrive'],
  ['isTaked', 'take'],
]
const isSet = (flag: unknown) => Number(flag) === 1
export const unknownStep = refuse('请选择要修改的状态')

function saveRework(call: Call) {
  const form = saveForm(call.body, blankRework)
  const products = productsOfOrder(call, form.orderDetailIdList)
  if (!products) return productGone
  if (!products[0]) return refuse('请勾选相应产品')
  if (form.categoryId && !own(call, 'reworkCategories', form.categoryId)) return refuse('该返工类别不存在')
  if (form.imgUrlList.length > 9) return refuse('最多上传9张图片')
  const { storeId } = call.collection('orders').find(products[0].orderId)!
  call.collection('reworks').insert({ ...form, ...keyOf(products[0]), storeId, createTime: momentText() })
  return ok(null, '保存成功')
}

function addCategory({ collection, store, body }: Call) {
  const category = { storeId: store.id, categoryName: String(body.categoryName ?? '').trim() }
  if (!category.categoryName) return refuse('请填写类别')
  if (collection('reworkCategories').where(category)[0]) return refuse('该类别已存在')
  collection('reworkCategories').insert(category)
  return ok(null, '添加成功')
}

export const progressEndpoints = [
  route('post', 'sorvane/erpOrder/product', [...productMovers, ...orderEditors], (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const products = call.collection('orderProducts').where(keyOf(round))
    return ok(products.map((product) => progressOf(call, product)))
  }),
  route('post', 'sorvane/hairpiece/updateProductStatus', productMovers, (call) => {
    const [, step] = flaggedSteps.find(([flag]) => isSet(call.body[flag])) ?? []
    return step ? move(call, call.body.detailIds, { step, done: true }) : unknownStep
  }),
  route('post', 'sorvane/hairpiece/updateProductStatus2', productMovers, (call) => {
    const [flag, step] = flaggedSteps[Number(call.body.type) - 1] ?? []
    return flag && step ? move(call, call.body.detailIds, { step, done: isSet(call.body[flag]) }) : unknownStep
  }),
  route('post', 'sorvane/hairpiece/postProduct', productMovers, (call) => {
    const { orderDetailIdList, isPost, postNumber } = call.body
    return move(call, orderDetailIdList, { step: 'mail', done: isSet(isPost), postNumber: String(postNumber || '') })
  }),
  route('post', 'sorvane/hairpiece/receiveProduct', productMovers, (call) =>
    move(call, call.body.orderDetailIdList, { step: 'receive', done: isSet(call.body.isReceive) }),
  ),
  route('post', 'sorvane/hairpiece/updateProductFactory', 'pickUp_updateProductFactory', (call) => {
    if (!isLeader(call, call.clerk)) return notAllowed()
    const [product] = findProducts(call, call.body.id) ?? []
    const factory = findFactory(call, call.body.factoryId)
    if (!product || !factory) return product ? factoryGone : productGone
    call.collection('orderProducts').patch(product.id, { factoryId: factory.id })
    return ok(null, '修改成功')
  }),
  route('get', 'sorvane/erpOrder/selectTakedMothed', 'everybody', () => ok(pickupWays)),
  route('post', 'rework/record/save', productMovers, saveRework),
  route('get', 'rework/category/list', 'everybody', ({ collection, store }) =>
    ok(collection('reworkCategories').where({ storeId: store.id })),
  ),
  route('post', 'rework/category/save', productMovers, addCategory),
]
