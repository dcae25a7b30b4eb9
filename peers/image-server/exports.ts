import { photoStages } from '../../facts/photos'
import { stageListPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import type { Round, RoundKey } from '../common/orders/records'
import { settingsOf } from '../common/organisation/storeSettings'
import { isKeptIn, mediaOf } from '../common/stages/photoFigures'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { addArchive } from '../printing/archives/addArchive'
import { everythingOf, roundsOf } from './cloud'
import { contentOf, fileNameOf } from './packing'
import { nameOf, type Item } from './whatItIs'

const stageWords = ['原片', '初修片', '选片', '精修片', '设计片']
const kindFolders = ['', '溶图', '对比图', '排版图']

const isWithinReach = ({ store }: Call<unknown>, item: Item) => item.inCloud || isKeptIn(item, store.id)

/** What a store puts behind the names of selected photos. */
const suffixes = { none: 1, products: 2, place: 3 }

/** For which products a photo was picked. */
const productsOf = ({ collection }: Studio, { detailIds }: Item) =>
  detailIds.flatMap((id) => collection('orderProducts').find(id)?.productName ?? []).join('、')

/** Lists an archive of a round's files for the download manager; the packing goes on after the reply. */
async function exportMedia(
  call: Call<unknown>,
  round: Readonly<Round>,
  stage: unknown,
  items: Item[],
  exportFolder: number,
) {
  const { collection, store, clerk } = call
  const order = collection('orders').find(round.orderId)!
  const { name, mobile } = collection('customers').find(order.customerId)!
  const type = stageWords[Number(stage)]!
  const { exportNameRemark, selectExportSuffix } = settingsOf(call, store.id)
  const suffix = Number(stage) === photoStages.select ? selectExportSuffix : suffixes.none
  function pathOf(item: Item) {
    const parts = [
      suffix === suffixes.products && productsOf(call, item).slice(0, 60),
      suffix === suffixes.place && String(items.indexOf(item) + 1),
      exportNameRemark && item.remark.slice(0, 40),
    ]
    const ending = parts.map((part) => (part ? `-${part}` : '')).join('')
    const file = nameOf(item).replace(/(\.\w+)?$/, (extension) => ending + extension)
    const folders = exportFolder ? [kindFolders[item.type] ?? '', ...item.folder.split('/')] : []
    return [...folders.filter(Boolean), file].map(fileNameOf).join('/')
  }
  const fields = {
    storeId: store.id,
    clerkId: clerk.id,
    zipName: fileNameOf(`${round.arrangeNum}-${name}-${type}.zip`),
    type,
    exportFolder,
    keywords: [order.orderNum, round.arrangeNum, name, mobile],
  }
  addArchive(call, call.services.files, fields, await contentOf(call, items, pathOf)).catch(console.error)
}

interface Chosen extends RoundKey {
  status: number
  imgIds?: number[]
  videoIds?: number[]
  exportFolder?: number
}

async function exportChosen(call: Call<Chosen>) {
  const { status, imgIds = [], videoIds = [], exportFolder } = call.body
  const round = findRound(call, call.body)
  if (!round) return orderGone
  const { photos, videos } = mediaOf(call, round, status)
  const among = (items: Item[], ids: unknown[], chosen = new Set(ids.map(Number))) =>
    items.filter(({ id }) => chosen.has(id))
  const items = [...among(photos, imgIds), ...among(videos, videoIds)]
  if (!items.length) return refuse('所选照片不存在或已删除')
  if (!items.every((item) => isWithinReach(call, item))) return refuse('部分照片在其他门店，请先同步到本店')
  await exportMedia(call, round, status, items, Number(exportFolder) || 0)
  return ok(null, '正在导出')
}

async function exportRounds(call: Call<{ orders?: (RoundKey & { status: number })[] }>) {
  const rounds = roundsOf(call)
  if (!rounds) return orderGone
  const batch = rounds
    .map((round, place) => ({ round, stage: call.body.orders![place]!.status }))
    .map((entry) => ({ ...entry, items: everythingOf(call, entry.round, entry.stage) }))
    .filter(({ items }) => items.length)
  if (!batch.length) return refuse('所选订单还没有导入照片')
  const elsewhere = batch.find(({ items }) => !items.every((item) => isWithinReach(call, item)))
  if (elsewhere) return refuse(`${elsewhere.round.arrangeNum} 的照片在其他门店，请先同步到本店`)
  const { exportFolder } = settingsOf(call, call.store.id)
  for (const { round, stage, items } of batch) await exportMedia(call, round, stage, items, exportFolder)
  return ok(null, '正在导出')
}

export const exportEndpoints = [
  route('post', 'img/export', stageListPages, exportChosen),
  route('post', 'img/batchExport', stageListPages, exportRounds),
]

/** For stores without an image server. */
export const cloudExportEndpoints = [route('post', 'sorvane/picture/export', stageListPages, exportChosen)]
