import { randomUUID } from 'node:crypto'
import { taskTypes } from '../../facts/photos'
import { selectionStaff, stageListPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf, type RoundKey } from '../common/orders/records'
import { isLeader, storesOf } from '../common/organisation/access'
import { whoSignsInWith } from '../common/organisation/accounts'
import { hashPassword } from '../common/organisation/records'
import { settingsOf } from '../common/organisation/storeSettings'
import { pick, selectionOf } from '../common/selection/copies'
import { letReopen, whyClosed } from '../common/selection/reopening'
import { openTasksOf } from '../common/stages/photoFigures'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { ofRound } from '../stages/stageRecord'
import { selectionPage } from './menu'
import { path } from './path'
import { productsWithPicks } from './picks'

function checkManager(call: Call) {
  const { account, password } = call.body
  const manager = whoSignsInWith(call, String(account))
  if (manager?.passwordHash !== hashPassword(String(password))) return refuse('账号或密码错误')
  const headsStore = isLeader(call, manager) && storesOf(call, manager).some(({ id }) => id === call.store.id)
  if (!headsStore) return refuse('该账号不是本店店长，无法授权')
  letReopen(call)
  return ok({ random: randomUUID() }, '授权成功')
}

const photosPerMinute = 120

/** Success means that there is something to wait for: previews are made while an import runs. */
function compressionOf(round: RoundKey, call: Call) {
  const imports = openTasksOf(call, round, call.body.status, taskTypes.import)
  const left = imports.reduce((sum, { imgNum, finishNum }) => sum + imgNum - finishNum, 0)
  return left > 0
    ? ok(`还有${left}张照片正在压缩，预计需要${Math.ceil(left / photosPerMinute)}分钟`)
    : refuse('没有正在压缩的照片')
}

type ProductPhotos = RoundKey & { productId: number; imgIds?: number[] }

/** Adds photos to products, for all entries or for none. */
function addProductPhotos(call: Call<ProductPhotos[]>) {
  const picks = []
  for (const entry of [call.body].flat()) {
    const round = findRound(call, entry)
    if (!round) return orderGone
    const refusal = whyClosed(call, round)
    if (refusal) return refusal
    const product = productsWithPicks(call, keyOf(round)).find(({ productId }) => productId === Number(entry.productId))
    if (!product) return refuse('该产品已不在订单中，请刷新后重试')
    const wanted = new Set(entry.imgIds?.map(Number))
    const photos = selectionOf(call, round).photos.filter(({ id }) => wanted.has(id))
    if (photos.length < wanted.size) return refuse('所选文件不属于本次选片，请刷新后重试')
    picks.push({ detailId: product.detailId, photos })
  }
  for (const { detailId, photos } of picks) pick(call, detailId, photos)
  return ok(null, '保存成功')
}

function saveCacheSwitch(call: Call) {
  const { id } = settingsOf(call, call.store.id)
  call.collection('storeSettings').patch(id, { cacheStatus: Number(Number(call.body.cacheStatus) !== 0) })
  return ok()
}

export const listEndpoints = [
  route('post', path('checkStoreManager'), stageListPages, checkManager),
  route('post', 'sorvane/picture/showCompressTime', selectionPage, ofRound(compressionOf)),
  route('post', path('insertProductImg'), selectionStaff, addProductPhotos),
  route('get', path('getSelectCacheSetting'), 'everybody', (call) =>
    ok({ cacheStatus: settingsOf(call, call.store.id).cacheStatus ?? 1 }),
  ),
  route('post', path('saveSelectCacheSetting'), 'administratorlist_customSetting', saveCacheSwitch),
]
