import { promiseTimeout } from '@vueuse/core'
import { erpApi } from '@/common/apis'
import { anyReply, imageServerAddress } from '@/common/image-server'
import { productionModule } from '@/common/operationLog'
import { mapData, post } from '@/core/request'
import { loadCounts, updateOf, type ImportBatch } from '../imports/batch/importBatch'
import { pollEvery } from '../imports/ending/steps'
import { stageNames } from '../imports/sending/uploadRow'

const quiet = { quiet: true }

/** How many other imports run on the store's image server, and which waiting ones staff have pinned. */
export const loadServerLoad = ({ id }: ImportBatch, signal: AbortSignal) =>
  erpApi.post<{ count: number; topRecords: { id: number }[] | null } | null>(
    '/imgServer/getStoreImportingCount',
    { id },
    { ...quiet, signal },
  )

export const reportStart = ({ id }: ImportBatch) =>
  erpApi.post('/imgServerMonitor/updateImgUploadRecord', { id }, quiet)

/** Only code 0 refuses a file. */
export async function sendForm({ media }: ImportBatch, form: FormData, signal: AbortSignal, onProgress: () => void) {
  const address = await imageServerAddress(media === 'videos' ? '/video/import' : '/img/importPhotos')
  const options = { refusalCodes: [0], envelope: anyReply, quiet: true }
  return erpApi.post(address!, form, { signal, onUploadProgress: onProgress, ...options })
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

/** Files that the server hasn't counted are missing, whether or not it says so. One that counts nothing has them all. */
function verdictOf(
  { count }: ImportBatch,
  counted: number | null | undefined,
  { errorNum, errorMsg }: Errors,
): Verdict {
  const successNumber = counted ?? count - (errorNum ?? 0)
  const failNumber = Math.max(errorNum ?? 0, count - successNumber)
  return { successNumber, failNumber, errorMsg: errorMsg ?? '' }
}

interface Finished extends Errors {
  finishNum?: number | null
}

export const countedVerdict = (batch: ImportBatch, counts: Finished) =>
  verdictOf(batch, counts.finishNum && counts.finishNum - (counts.errorNum ?? 0), counts)

const importAction = 15
/** The log's entry of an import that the window sends. Its action is the same for all stages. */
const logFieldsOf = ({ stage }: ImportBatch, count: number) => ({
  moduleId: productionModule,
  actionId: importAction,
  content: `导入${stage === 'takePhotos' ? '原' : stageNames[stage]}片${count}张`,
})

/** Until when films are waited for that the server is still counting. */
interface Waiting {
  signal: AbortSignal
  onProgress: () => void
}

/** Closes a batch whose files are all sent. The stage's result and the log's entry travel with it. */
export async function syncBatch(batch: ImportBatch, { signal, onProgress }: Waiting) {
  const { id, count } = batch
  const log = logFieldsOf(batch, count)
  if (batch.media === 'videos') {
    const body = { ...updateOf(batch), ...log, id, recordId: id }
    const told = await erpApi.post<Finished | null>('sorvane/erpOrder/getImportProcess', body, quiet)
    const synced = mapData(told, (counts): Finished => counts ?? { errorNum: null })
    const isCounting = ({ finishNum }: Finished) => typeof finishNum === 'number' && finishNum < count
    let counts = synced
    while (counts.ok && isCounting(counts.data)) {
      await promiseTimeout(pollEvery(batch))
      signal.throwIfAborted()
      const now = await loadCounts(id, signal)
      if (now.ok && now.data.finishNum !== counts.data.finishNum) onProgress()
      if (now.ok || now.why === 'refused') counts = now
    }
    return mapData(counts, (all) => countedVerdict(batch, all))
  }
  const header = { ...batch.header, importActiveName: batch.kind, id, recordId: id }
  const body = { ...header, ...updateOf(batch), ...log, imgNum: count }
  const request = post((await imageServerAddress('/img/newImportImgsSync'))!, body)
  const synced = await erpApi.send<(Errors & { successImgNum?: number | null }) | null>(request, quiet)
  return mapData(synced, (counts) => verdictOf(batch, counts?.successImgNum, counts ?? { errorNum: null }))
}
