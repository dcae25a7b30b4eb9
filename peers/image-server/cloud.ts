import { createHash, randomUUID } from 'node:crypto'
import { cloudStates, taskStates, taskTypes } from '../../facts/photos'
import { stageListPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf, type RoundKey } from '../common/orders/records'
import { allowed, notAllowed } from '../common/organisation/access'
import { liesIn, mediaOf, photoFigures } from '../common/stages/photoFigures'
import { cleared } from '../common/stages/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { storeZip } from '../printing/archives/addArchive'
import { refusalOfDeletion } from '../stages/deletionLimits'
import { cloudPushers, photoRemovers, stageRight } from '../stages/menu'
import { refusalOfPush } from './monitor'
import { contentOf } from './packing'
import { addUploadRecord, foundAfter, workFrom } from './tasks'

/** What customers download of a stage's pushed photos. */
interface CloudArchive extends RoundKey {
  id: number
  status: number
  /** Changes with the photos in it. */
  content: string
  /** Empty while it is being packed. */
  downloadUrl: string
  /** When that began, in milliseconds. */
  packedAt: number
}

declare module '../kernel/records' {
  interface RecordKinds {
    // kept demo studios know them by this name
    cloudPackages: CloudArchive
  }
}

/** Packing that isn't done after this time has ended with the server that did it. */
const longestPacking = 600_000

export const everythingOf = (studio: Studio, round: RoundKey, stage: unknown) => {
  const { photos, videos } = mediaOf(studio, round, stage)
  return [...photos, ...videos]
}

/** The rounds that a batch names; undefined if one of them isn't there. */
export function roundsOf(call: Call<{ orders?: Partial<RoundKey>[] }>) {
  const rounds = (call.body.orders ?? []).map((key) => findRound(call, key))
  return rounds.length && rounds.every((round) => round !== undefined) ? rounds : undefined
}

function cloudArchiveOf(call: Call, round: RoundKey, stage: unknown) {
  const place = { ...keyOf(round), status: Number(stage) }
  const pushed = everythingOf(call, round, stage).filter(({ inCloud }) => inCloud)
  const content = createHash('sha256')
    .update(pushed.map(({ id, file, cloudUrl }) => `${id}${file}${cloudUrl}`).join())
    .digest('hex')
  const [found] = call.collection('cloudPackages').where({ ...place, content })
  const isUsable = found && (found.downloadUrl || found.packedAt + longestPacking > Date.now())
  return { place, pushed, content, found: isUsable ? found : undefined }
}

async function packForCustomer(call: Call) {
  const asked = { ...call.body, ...Object.fromEntries(call.form) }
  const round = findRound(call, asked)
  if (!round) return orderGone
  const { place, pushed, content, found } = cloudArchiveOf(call, round, asked.status)
  if (!pushed.length) return refuse('云端还没有照片')
  if (found) return ok()
  const archives = call.collection('cloudPackages')
  archives.removeWhere(place)
  const { id } = archives.insert({ ...place, content, downloadUrl: '', packedAt: Date.now() })
  try {
    const { address } = await storeZip(call.services.files, randomUUID(), '照片.zip', await contentOf(call, pushed))
    archives.patch(id, { downloadUrl: address })
    return ok()
  } catch (error) {
    archives.remove(id)
    throw error
  }
}

/** Starts the push that is named, and lines up behind it those that were recorded with it. */
function startPush({ collection, query }: Call) {
  const tasks = collection('uploadRecords')
  const first = tasks.find(query.recordId)
  if (first?.type !== taskTypes.push || first.orderId !== Number(query.orderId)) return refuse('没有找到上传记录')
  if (first.importStatus !== taskStates.waitingForCloud) return ok()
  const others = tasks
    .where({ type: first.type, importStatus: first.importStatus, storeId: first.storeId, clerkId: first.clerkId })
    .filter(({ id, startsAt }) => id > first.id && startsAt <= Date.now() + foundAfter)
  let turn = Date.now()
  for (const { id, imgNum } of [first, ...others]) turn = tasks.patch(id, workFrom(turn, imgNum))!.endsAt
  return ok()
}

function clearDisk(call: Call<{ orders?: RoundKey[]; status?: number }>) {
  const { body, store, collection } = call
  if (!allowed(call, stageRight(body.status, 'delete'))) return notAllowed()
  const rounds = roundsOf(call)
  if (!rounds) return orderGone
  const unsafe = rounds.find((round) => photoFigures(call, round, body.status).unFinishCount)
  if (unsafe) return refuse(`${unsafe.arrangeNum} 还有照片未上传云端，不能清理`)
  const refusal = refusalOfDeletion(call, rounds)
  if (refusal) return refusal
  for (const round of rounds) {
    const media = mediaOf(call, round, body.status)
    for (const kind of ['photos', 'videos'] as const) {
      for (const { id, storeId, syncStoreIds } of media[kind].filter((item) => liesIn(item, store.id))) {
        const others = syncStoreIds.filter((other) => other !== store.id)
        collection(kind).patch(id, { syncStoreIds: others, ...(storeId === store.id && { isDel: cleared }) })
      }
    }
  }
  return ok(null, '清理完成')
}

export const pushEndpoints = [
  // it comes without a session: all that it can do is to hurry a push that somebody has recorded
  route('get', 'img/pushYun', 'open', startPush),
  route('post', 'img/pushYunZip', stageListPages, packForCustomer),
  route('post', 'img/clearDiskImg', photoRemovers, clearDisk),
]

/** What the order service knows of cloud storage. */
export const cloudStateEndpoints = [
  route('post', 'sorvane/picture/showPushYunStatus', stageListPages, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const { count, unFinishCount, pushingCount } = photoFigures(call, round, call.body.status)
    return ok({ count, unFinishCount, pushingCount })
  }),
  route('post', 'sorvane/photograph/checkDownloadZip', stageListPages, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const { found } = cloudArchiveOf(call, round, call.body.status)
    return ok({ result: Number(found !== undefined), downloadUrl: found?.downloadUrl ?? '' })
  }),
  route<{ orders?: RoundKey[]; status?: number }>('post', 'imgServer/savePushYunRecords', cloudPushers, (call) => {
    const { status } = call.body
    const refusal = refusalOfPush(call, status)
    if (refusal) return refusal
    const rounds = roundsOf(call)
    if (!rounds) return orderGone
    const [first] = rounds.flatMap((round) => {
      const { pushYunStatus, unFinishCount: imgNum } = photoFigures(call, round, status)
      if (pushYunStatus !== cloudStates.notPushed) return []
      return addUploadRecord(call, { ...keyOf(round), status, type: taskTypes.push, imgNum })
    })
    return first ? ok({ id: first.id, ...keyOf(first) }) : refuse('所选订单没有需要上传的照片')
  }),
]
