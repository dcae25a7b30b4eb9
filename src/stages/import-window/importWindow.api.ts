import { imageServerAddress } from '@/common/image-server'
import { callApi, mapData, post, erpApi } from '@/core/request'
import { logFieldsOf, updateOf, type ImportBatch } from '../imports/batch/importBatch'

const quiet = { quiet: true }

/** How many other imports run on the store's image server, and which waiting ones staff have pinned. */
export const loadServerLoad = ({ id }: ImportBatch, signal: AbortSignal) =>
  callApi<{ count: number; topRecords: { id: number }[] | null } | null>(
    erpApi,
    { ...post('/imgServer/getStoreImportingCount', { id }), signal },
    quiet,
  )

export const reportStart = ({ id }: ImportBatch) =>
  callApi(erpApi, post('/imgServerMonitor/updateImgUploadRecord', { id }), quiet)

export async function sendForm({ media }: ImportBatch, form: FormData, signal: AbortSignal, onProgress: () => void) {
  const address = await imageServerAddress(media === 'videos' ? '/video/import' : '/img/importPhotos')
  return callApi(erpApi, { ...post(address!, form), signal, onUploadProgress: onProgress }, quiet)
}

/** What the server made of a batch's files. */
export interface Verdict {
  successNumber: number
  failNumber: number
  errorMsg: string
}

interface Errors {
  errorNum: number | null
  errorMsg?: string | null
}

const verdictOf = (successNumber: number, { errorNum, errorMsg }: Errors): Verdict => ({
  successNumber,
  failNumber: errorNum ?? 0,
  errorMsg: errorMsg ?? '',
})

export const countedVerdict = (counts: Errors & { finishNum: number | null }) =>
  verdictOf((counts.finishNum ?? 0) - (counts.errorNum ?? 0), counts)

/** Closes a batch whose files are all sent. The stage's result and the log's entry travel with it. */
export async function syncBatch(batch: ImportBatch) {
  const { id, count } = batch
  const body = { ...updateOf(batch), ...logFieldsOf(batch, count), id, recordId: id }
  if (batch.media === 'videos') {
    const request = post('sorvane/erpOrder/getImportProcess', body)
    return mapData(await callApi<Errors & { finishNum: number }>(erpApi, request, quiet), countedVerdict)
  }
  const request = post((await imageServerAddress('/img/newImportImgsSync'))!, { ...body, imgNum: count })
  const synced = await callApi<Errors & { successImgNum: number }>(erpApi, request, quiet)
  return mapData(synced, (counts) => verdictOf(counts.successImgNum, counts))
}
