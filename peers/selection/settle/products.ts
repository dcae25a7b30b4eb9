import { productSources } from '../../../facts/orders'
import { selectionStaff } from '../../common/callers'
import { productNumberOf } from '../../common/catalogue/productNumbers'
import { addProducts, moveToRound, removeProducts, whyMade, whyNotRemovable } from '../../common/delivery/orderProducts'
import { findRound } from '../../common/orders/findOrders'
import { keyOf, type OrderProduct, type Round, type RoundKey, liveRoundsOf } from '../../common/orders/records'
import { own } from '../../common/organisation/access'
import { emptyProduct, sharePicks } from '../../common/selection/copies'
import { whyClosed } from '../../common/selection/reopening'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { cents, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { ofRound } from '../../stages/stageRecord'
import { path } from '../path'

/** For what changes the selection. */
const ofOpenRound = (change: (round: Readonly<Round>, call: Call) => Answer) =>
  ofRound((round, call) => whyClosed(call, round) ?? change(round, call))

const lineGone = refuse('该产品不存在或已删除')
const idsOf = (sent: unknown) => (Array.isArray(sent) ? [...new Set(sent.map(Number))] : [])

/** A round's products, or the refusal: only its own can go or be replaced, and 入底 and 入册 stay. */
export function findOwn({ collection }: Studio, round: RoundKey, detailIds: number[]) {
  if (detailIds.some((id) => id < 0)) return refuse('入底、入册不能删除或更换')
  const lines = collection('orderProducts')
    .where(keyOf(round))
    .filter(({ id }) => detailIds.includes(id))
  return lines.length < detailIds.length ? lineGone : lines
}

/** Name and price are the catalogue's, whatever was sent. */
function lineOf(call: Call, productId: unknown) {
  const product = own(call, 'products', productId)
  if (product?.status !== 0) return undefined
  const { productName, pNumber, productTypeId, remark } = product
  return {
    productName,
    pNumber,
    productTypeId,
    remark,
    productId: productNumberOf(product.id),
    productPrice: Number(product.productPrice) || 0,
    productType: call.collection('dictEntries').find(productTypeId)?.value ?? '',
  }
}
const offShelf = refuse('该产品不存在或已下架')

function addToPick(round: Readonly<Round>, call: Call) {
  const sent = (call.body.products ?? []) as { productId?: unknown }[]
  if (!sent.length) return refuse('没有选中的产品')
  const lines = sent.flatMap(({ productId }) => lineOf(call, productId) ?? [])
  if (lines.length < sent.length) return offShelf
  addProducts(
    call,
    round,
    lines.map((line) => ({ ...line, addOnPrice: line.productPrice, source: productSources.boughtOnTop })),
  )
  return ok(null, '添加成功')
}

/** One piece is upgraded, for what it costs more. It has the photos of all, and the name of what the package had. */
function upgrade(call: Call) {
  const { body, collection } = call
  const round = findRound(call, { orderId: body.order_id, growNum: body.growNum })
  const found = round ? (whyClosed(call, round) ?? findOwn(call, round, [Number(body.delDetailId)])) : lineGone
  if (!Array.isArray(found)) return found
  const made = whyMade(found)
  if (made) return refuse(made)
  const { id, ...old } = found[0]!
  const line = lineOf(call, body.productId)
  if (!line) return offShelf
  const lines = collection('orderProducts')
  if (old.productNum > 1) {
    const others = lines.insert({ ...old, productNum: old.productNum - 1, addOnPrice: 0 })
    sharePicks(call, round!, id, others.id)
  }
  const more = Math.max(0, cents(line.productPrice) - cents(old.productPrice))
  lines.patch(id, {
    ...line,
    productNum: 1,
    addOnPrice: yuan(cents(old.addOnPrice) + more),
    source: productSources.upgraded,
    beforeProductName: old.beforeProductName || old.productName,
    factoryId: '',
  })
  return ok(null, '升级成功')
}

function remove(round: Readonly<Round>, call: Call) {
  const found = findOwn(call, round, idsOf(call.body.delDetailIds))
  if (!Array.isArray(found)) return found
  const refusal = whyNotRemovable(call, found)
  return refusal ? refuse(refusal) : ok(null, ['删除成功', ...removeProducts(call, found)].join('，'))
}

function pickAgain(round: Readonly<Round>, call: Call) {
  for (const detailId of idsOf(call.body.detailIds)) emptyProduct(call, round, detailId)
  return ok(null, '已清空，请重新选片')
}

/** The request names no order: it is that of its products. */
function moveToNextRound(call: Call) {
  const detailIds = idsOf(call.body.detailIds)
  const { orderId } = call.collection('orderProducts').find(detailIds[0]) ?? {}
  const round = findRound(call, { orderId, growNum: call.body.growNum })
  const found = round ? (whyClosed(call, round) ?? findOwn(call, round, detailIds)) : lineGone
  if (!Array.isArray(found)) return found
  const made = whyMade(found)
  if (made) return refuse(made)
  const next = liveRoundsOf(call, round!.orderId).find(({ growNum }) => growNum > round!.growNum)
  if (!next) return refuse('该订单没有下一次拍摄')
  moveToRound(call, found, next.growNum)
  return ok(null, '转移成功')
}

const notes = ['pNumber', 'remark'] satisfies (keyof OrderProduct)[]

function saveNote(call: Call) {
  const line = call.collection('orderProducts').find(call.body.detailId)
  const field = notes.find((name) => name === call.body.field)
  const round = line && findRound(call, line)
  if (!round || !field) return lineGone
  const refusal = whyClosed(call, round)
  if (refusal) return refusal
  call.collection('orderProducts').patch(line.id, { [field]: String(call.body.text ?? '') })
  return ok(null, '保存成功')
}

export const productEndpoints = [
  route('post', path('addPickProducts'), selectionStaff, ofOpenRound(addToPick)),
  route('post', path('upgradeProduct'), selectionStaff, upgrade),
  route('post', path('delAddPickProducts'), selectionStaff, ofOpenRound(remove)),
  route('post', path('reSelect'), selectionStaff, ofOpenRound(pickAgain)),
  route('post', path('switchNext'), selectionStaff, moveToNextRound),
  route('post', path('updateProductNote'), selectionStaff, saveNote),
]
