import { erpApi, openPlatform, storeApi } from '@/common/apis'
import { anyReply, imageServerAddress } from '@/common/image-server'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { stages, type PhotoStage } from '../stages'

const photosOf = (round: RoundKey, status: PhotoStage) => ({ ...roundKeyOf(round), status })

function byUser() {
  const { clerkId, clerkName } = signedInUser()
  return { clerkId, clerkName }
}

/** Screens offer these calls only in a store that has an image server. */
const onServer = async (path: string) => (await imageServerAddress(path))!

export interface CloudCounts {
  count: number
  /** Not in cloud storage yet. */
  unFinishCount: number
  pushingCount: number
}

export const loadCloudCounts = (round: RoundKey, stage: PhotoStage) =>
  erpApi.post<CloudCounts>('/sorvane/picture/showPushYunStatus', photosOf(round, stage))

/** `result` is 1 once packing has begun. */
export const loadArchive = (round: RoundKey, stage: PhotoStage) =>
  erpApi.post<{ result: number; downloadUrl: string | null }>(
    '/sorvane/photograph/checkDownloadZip',
    photosOf(round, stage),
    { quiet: true },
  )

/** For shots and first retouch the image server takes a form. */
export async function startPacking(round: RoundKey, stage: PhotoStage) {
  const fields = photosOf(round, stage)
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.set(name, String(value))
  const body = stage <= stages.retouching.photoStage ? form : fields
  return openPlatform.post(await onServer('/img/pushYunZip'), body, { quiet: true })
}

/** The picture of a code that opens the order in the customers' app. */
export function loadOrderCode(round: RoundKey, stage: PhotoStage) {
  const { storeId, clerkId, loginType } = signedInUser()
  const asker = { storeId: storeId || '0', clerkId: clerkId || '0', loginType }
  const page = { ...roundKeyOf(round), paths: 'orderPages/myorderdetail', status: String(stage) }
  return erpApi.post<string | null>('/mpOrder/getQrCode', { ...asker, ...page })
}

export interface PushRecord extends RoundKey {
  id: number
}

export const recordPush = (round: RoundKey, stage: PhotoStage, imgNum: number) =>
  erpApi.post<{ id: number }>('/sorvane/erpOrder/saveUploadRecord', {
    ...photosOf(round, stage),
    imgNum,
    type: 1,
    storeId: signedInUser().storeId,
  })

/** Answers with the first of the records; the image server goes on to the others by itself. */
export const recordPushes = (rounds: RoundKey[], status: PhotoStage) =>
  erpApi.post<PushRecord>('/imgServer/savePushYunRecords', { orders: rounds.map(roundKeyOf), status })

const withoutSession = openPlatform.with({ headers: () => ({}), signInCodes: [] })

/** Any answer will do: the queue tells how the push gets on. */
export const startPush = async (record: PushRecord, stage: PhotoStage) =>
  withoutSession.get(
    await onServer('/img/pushYun'),
    { ...photosOf(record, stage), recordId: record.id },
    { refusalCodes: [], envelope: anyReply, quiet: true },
  )

/** `recordId` is empty where no task was started; `msg` then says why. */
interface SyncReply {
  recordId: number | '' | null
  msg: string
}

export const fetchFromStores = async (round: RoundKey, stage: PhotoStage) =>
  storeApi.post<SyncReply>(await onServer('/sync/imgToLocalStore'), { ...photosOf(round, stage), ...byUser() })

export const copyToStore = async (round: RoundKey, stage: PhotoStage, storeId: number) =>
  storeApi.post<SyncReply>(await onServer('/sync/imgToOtherStore'), {
    ...photosOf(round, stage),
    ...byUser(),
    storeId,
    operateStoreId: signedInUser().storeId,
  })

export const sendExport = async (chosen: object) =>
  erpApi.post((await imageServerAddress('/img/export')) ?? '/sorvane/picture/export', {
    ...chosen,
    ...byUser(),
    imgServer: signedInUser().imgServer,
  })

export const sendBatchExport = async (rounds: RoundKey[], stage: PhotoStage) =>
  erpApi.post(await onServer('/img/batchExport'), {
    ...byUser(),
    orders: rounds.map((round) => photosOf(round, stage)),
  })

/** Only code 0 says that nothing is cleared. */
export const clearDisk = async (rounds: RoundKey[], status: PhotoStage) =>
  erpApi.post(
    await onServer('/img/clearDiskImg'),
    { ...byUser(), orders: rounds.map(roundKeyOf), status },
    { refusalCodes: [0], envelope: anyReply },
  )
