import { productNumberOf } from '../../catalogue/records'
import { followProducts } from '../../common/delivery/progress'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { findRound } from '../../common/orders/findOrders'
import {
  blankOrderProduct,
  keyOf,
  type OrderProduct,
  type Round,
  type RoundKey,
  liveRoundsOf,
} from '../../common/orders/records'
import { ofRound } from '../../stages/stageRecord'
import { emptyProduct } from '../copies'
import { maySelect } from '../picks'
import { path } from './path'
import { own } from '../../common/organisation/access'

const lineGone = refuse('该产品不存在或已删除')
const idsOf = (sent: unknown) => (Array.isArray(sent) ? sent.map(Number) : [])

function emptyProducts(studio: Studio, round: RoundKey, detailIds: number[]) {
  for (const detailId of detailIds) emptyProduct(studio, round, detailId)
}

/** Their photos are free again. */
export function dropProducts(studio: Studio, round: RoundKey, detailIds: number[]) {
  emptyProducts(studio, round, detailIds)
  studio.collection('orderProducts').remove(...detailIds)
  followProducts(studio, round)
}

/** Only the round's own products can go or be replaced, and none that a factory is making. */
export function whyUnchangeable({ collection }: Studio, round: RoundKey, detailIds: number[]) {
  if (detailIds.some((id) => id < 0)) return refuse('入底、入册不能删除或更换')
  const lines = collection('orderProducts')
    .where(keyOf(round))
    .filter(({ id }) => detailIds.includes(id))
  if (lines.length < new Set(detailIds).size) return lineGone
  const made = lines.find((line) => line.sendedTime || line.backTime || line.postTime || line.takedTime)
  return made && refuse(`产品「${made.productName}」已经制作，不能删除或更换`)
}

/** Name and price are the catalogue's, whatever was sent. */
function lineOf(call: Call, productId: unknown) {
  const product = own(call, 'products', productId)
  if (product?.status !== 0) return undefined
  const { productName, pNumber, productTypeId, remark } = product
  return {
    ...{ productName, pNumber, productTypeId, remark },
    productId: productNumberOf(product.id),
    productPrice: Number(product.productPrice) || 0,
    productType: call.collection('dictEntries').find(productTypeId)?.value ?? '',
  }
}
const offShelf = refuse('该产品不存在或已下架')

function addProducts(round: Readonly<Round>, call: Call) {
  const sent = (call.body.products ?? []) as { productId?: unknown }[]
  if (!sent.length) return refuse('没有选中的产品')
  const lines = sent.flatMap(({ productId }) => lineOf(call, productId) ?? [])
  if (lines.length < sent.length) return offShelf
  for (const line of lines)
    call.collection('orderProducts').insert({ ...blankOrderProduct, ...keyOf(round), ...line, source: '加挑' })
  followProducts(call, round)
  return ok(null, '添加成功')
}

/** One piece is upgraded. It keeps its photos, and the name of what the package had. */
function upgrade(call: Call) {
  const { body, collection } = call
  const lines = collection('orderProducts')
  const round = findRound(call, { orderId: body.order_id, growNum: body.growNum })
  const refusal = round ? whyUnchangeable(call, round, [Number(body.delDetailId)]) : lineGone
  if (refusal) return refusal
  const { id, ...old } = lines.find(body.delDetailId)!
  const line = lineOf(call, body.productId)
  if (!line) return offShelf
  if (old.productNum > 1) lines.insert({ ...old, productNum: old.productNum - 1 })
  const beforeProductName = old.beforeProductName || old.productName
  lines.patch(id, { ...line, productNum: 1, source: '升级', beforeProductName, factoryId: '' })
  return ok(null, '升级成功')
}

function removeProducts(round: Readonly<Round>, call: Call) {
  const detailIds = idsOf(call.body.delDetailIds)
  const refusal = whyUnchangeable(call, round, detailIds)
  if (refusal) return refusal
  dropProducts(call, round, detailIds)
  return ok(null, '删除成功')
}

function pickAgain(round: Readonly<Round>, call: Call) {
  emptyProducts(call, round, idsOf(call.body.detailIds))
  return ok(null, '已清空，请重新选片')
}

/** The request names no order: it is that of its products. */
function moveToNextRound(call: Call) {
  const lines = call.collection('orderProducts')
  const detailIds = idsOf(call.body.detailIds)
  const round = findRound(call, { orderId: lines.find(detailIds[0])?.orderId, growNum: call.body.growNum })
  if (!round) return lineGone
  const refusal = whyUnchangeable(call, round, detailIds)
  if (refusal) return refusal
  const next = liveRoundsOf(call, round.orderId).find(({ growNum }) => growNum > round.growNum)
  if (!next) return refuse('该订单没有下一次拍摄')
  emptyProducts(call, round, detailIds)
  for (const id of detailIds) lines.patch(id, { growNum: next.growNum })
  for (const changed of [round, next]) followProducts(call, changed)
  return ok(null, '转移成功')
}

const notes = ['pNumber', 'remark'] satisfies (keyof OrderProduct)[]

function saveNote(call: Call) {
  const line = call.collection('orderProducts').find(call.body.detailId)
  const field = notes.find((name) => name === call.body.field)
  if (!line || !field || !findRound(call, line)) return lineGone
  call.collection('orderProducts').patch(line.id, { [field]: String(call.body.text ?? '') })
  return ok(null, '保存成功')
}

export const productEndpoints = [
  route('post', `${path}/addPickProducts`, maySelect, ofRound(addProducts)),
  route('post', `${path}/upgradeProduct`, maySelect, upgrade),
  route('post', `${path}/delAddPickProducts`, maySelect, ofRound(removeProducts)),
  route('post', `${path}/reSelect`, maySelect, ofRound(pickAgain)),
  route('post', `${path}/switchNext`, maySelect, moveToNextRound),
  route('post', `${path}/updateProductNote`, maySelect, saveNote),
]
