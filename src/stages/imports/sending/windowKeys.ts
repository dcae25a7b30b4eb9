/* What the stage lists and the import window tell each other through the local store. */
import { handedFiles, userKeyOf, type ImportFile, type ImportOwner, type ImportStage } from '@/common/imports/imports'
import { localValue } from '@/core/storage'
import type { ImportKind } from '../../importKinds'
import {
  planImport,
  updateOf,
  type ImportBatch,
  type ImportedRow,
  type Recorded,
  type UploadRecord,
} from '../batch/importBatch'
import { stageWords } from '../batch/unfinishedImports'

export const entryStates = { done: 0, failed: 1, waiting: 2, importing: 3 } as const
export const fileTypes = { photos: 1, videos: 2 } as const

/** A batch in the import window's queue. */
export interface QueueEntry
  extends
    ImportOwner,
    Pick<ImportedRow, 'customerName' | 'customerMobile' | 'orderId' | 'orderNum' | 'growNum' | 'allGrowNum'> {
  id: string
  timestamp: string
  uploadRecordId: number
  process: ImportStage
  processName: string
  fileType: number
  /** One of `entryStates`. */
  status: number
  complete: boolean
  realNumber: number
  uploadSuccessNum: number
  percent: number
  errorMsg: string
  /** What the server made of the files, once it has had them all. */
  successNumber?: number
  failNumber?: number
}

/** A copy of the window's queue for a stage. It may lag after a death: the databases are the truth. */
export const queueOf = (stage: ImportStage, owner: ImportOwner) =>
  localValue<QueueEntry[]>(`fileArr-${stageWords[stage]}${userKeyOf(owner)}`)

function keysOf(stage: ImportStage) {
  const word = stageWords[stage]
  return {
    update: localValue<Recorded['result'] & Pick<Recorded, 'arranged'> & { recordId: number }>(
      `${word}UpdateOrderInfo`,
    ),
    row: localValue<ImportedRow & { importActiveName: ImportKind }>(`${word}SelectRowData`),
    header: localValue<ImportBatch['header']>(`${word}ImportData`),
    fileType: localValue<number>('fileType'),
    record: localValue<UploadRecord>('uploadRecord'),
    files: handedFiles[stage],
  }
}

/** The files come last: their key rings in the import window. */
export function putHandOver(batch: ImportBatch, files: ImportFile[]) {
  const keys = keysOf(batch.stage)
  keys.files.remove()
  keys.update.set({ ...batch.result, ...updateOf(batch), arranged: batch.arranged, recordId: batch.id })
  keys.row.set({ ...batch.row, importActiveName: batch.kind })
  keys.header.set(batch.header)
  keys.fileType.set(fileTypes[batch.media])
  keys.record.set(batch.record)
  keys.files.set(files)
}

export function removeHandOver(stage: ImportStage) {
  const { files, ...rest } = keysOf(stage)
  for (const key of [files, ...Object.values(rest)]) key.remove()
}

/** What a stage's list is handing over, if all of it is there and belongs together. */
export function findHandOver(stage: ImportStage, owner: ImportOwner) {
  const keys = keysOf(stage)
  const files = keys.files.get()
  const record = keys.record.get()
  const update = keys.update.get()
  const row = keys.row.get()
  const header = keys.header.get()
  if (!files?.length || !record?.id || update?.recordId !== record.id || !row || !header) return undefined
  if (userKeyOf(header) !== userKeyOf(owner)) return undefined

  const { recordId: id, arranged, ...result } = update
  const recorded = {
    media: keys.fileType.get() === fileTypes.videos ? 'videos' : 'photos',
    result,
    arranged,
  } as Recorded
  const plan = planImport(stage, 'window', row, recorded, row.importActiveName)
  const batch: ImportBatch = { ...plan, id, record, count: files.length, startedAt: Date.now() }
  return { batch, files }
}
