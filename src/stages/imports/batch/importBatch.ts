import { erpApi } from '@/common/apis'
import type { ImportStage } from '@/common/imports/imports'
import { roundKeyOf } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { omit } from '@/core/helpers/omit'
import { mapData, type CallResult } from '@/core/request'
import { localText } from '@/core/storage'
import { syncToStore } from '../../cloud/sync'
import { plainImport, type ImportKind } from '../../importKinds'
import type { ArrangedStaff, FilmResult, StageResult } from '../../stage-record/stageRecord'
import { stages, type StageRow } from '../../stages'
import type { ImportWay } from '../choice/fileRules'

const rowFields = [
  'orderId',
  'growNum',
  'allGrowNum',
  'arrangeNum',
  'orderNum',
  'customerId',
  'customerName',
  'customerMobile',
  'motherMobile',
  'photographerStatus',
  'beginnerStatus',
  'refinerStatus',
  'designerStatus',
  'beginner',
  'beginnerId',
  'refiner',
  'refinerId',
  'designer',
  'designerId',
] as const

/** What an import keeps of its row. */
export type ImportedRow = Pick<StageRow, (typeof rowFields)[number]>

/** What staff typed before the import. */
export type Recorded = { arranged: ArrangedStaff } & (
  | { media: 'photos'; result: StageResult }
  | { media: 'videos'; result: FilmResult }
)

/** Whose files go where. All of it is plain data, so it can be stored. */
export type ImportPlan = Recorded & {
  stage: ImportStage
  way: ImportWay
  kind: ImportKind
  row: ImportedRow
  header: ReturnType<typeof headerOf>
}

/** An upload record, as the order service returned it. */
export interface UploadRecord {
  id: number
  /** By the servers' clock. */
  uploadTime?: string
}

/** An import that the order service knows. `id` is that of its upload record. */
export type ImportBatch = ImportPlan & {
  id: number
  record: UploadRecord
  count: number
  startedAt: number
  /** The stage's result is saved. One that a dead page has left doesn't know, and saves it again. */
  isRecorded?: boolean
}

function headerOf(stage: ImportStage, row: ImportedRow) {
  const { imgServer, storeId, clerkId, clerkName } = signedInUser()
  return {
    growNum: row.growNum,
    imgServer,
    orderNum: row.arrangeNum,
    mobile: row.motherMobile,
    orderId: row.orderId,
    customerId: row.customerId,
    customerName: row.customerName,
    storeId,
    clerkId,
    clerkName,
    status: String(stages[stage].photoStage),
  }
}

export function planImport(
  stage: ImportStage,
  way: ImportWay,
  row: ImportedRow,
  { media, result, arranged }: Recorded,
  kind: ImportKind = plainImport,
): ImportPlan {
  const kept = Object.fromEntries(rowFields.map((field) => [field, row[field]])) as ImportedRow
  // what comes from a form holds reactive lists, which no database takes
  const recorded = JSON.parse(JSON.stringify({ media, result, arranged })) as Recorded
  return { ...recorded, stage, way, kind, row: kept, header: headerOf(stage, row) }
}

export const withKind = (plan: ImportPlan, kind: ImportKind): ImportPlan => ({ ...plan, kind })

const retouchers = { retouching: 'beginner', exquisiteRepair: 'refiner', design: 'designer' } as const

/** The result of the stage, as `updateOrderArrange` and the import window's sync take it. */
export function updateOf(plan: ImportPlan) {
  const { stage, row, header, kind } = plan
  if (plan.media === 'videos') return plan.result
  // the store that the shots are copied to is the page's own affair
  if (stage === 'takePhotos') return { ...header, ...omit(plan.result, 'synchroni'), type: kind }
  const work = retouchers[stage]
  // who stood for the work before goes along with the new list
  const before = row[`${work}Id`] && { [`${work}Id`]: row[`${work}Id`], [work]: row[work] }
  return { ...header, ...plan.result, ...before, ...(stage === 'retouching' && { type: kind }) }
}

export const saveResult = (plan: ImportPlan, options?: { quiet?: boolean; okText?: string }) =>
  erpApi.post('/imgServer/updateOrderArrange', updateOf(plan), options)

/** Only these two stages tell the image server the kind of an import by this name. */
export const kindFields = ({ stage, kind }: ImportPlan) =>
  stage === 'takePhotos' || stage === 'retouching' ? { importActiveName: kind } : {}

/** What the upload record is made of: each way and stage has its own fields, and names the order by either of its numbers. */
function recordFieldsOf(plan: ImportPlan) {
  const { stage, way, media, header, row } = plan
  if (way === 'window') return { ...omit(header, 'mobile'), orderNum: row.orderNum, importActiveName: plainImport }
  if (way === 'cloud') return { ...header, ...(media === 'photos' && plan.result) }
  const byOrder = stage === 'takePhotos' ? media === 'videos' : stage === 'retouching' && media === 'photos'
  return { ...header, ...kindFields(plan), ...(byOrder && { orderNum: row.orderNum }) }
}

/** Saves the upload record of so many files, once. Says nothing to the user. */
export async function registerBatch(plan: ImportPlan, count: number) {
  const body = { ...recordFieldsOf(plan), imgNum: count }
  const saved = await erpApi.post<UploadRecord>('/sorvane/erpOrder/saveUploadRecord', body, { quiet: true })
  return mapData(saved, (record): ImportBatch => ({ ...plan, id: record.id, record, count, startedAt: Date.now() }))
}

/** An import to cloud storage that the order service doesn't list: it refused the record, not the photos. */
export const unlistedBatch = (plan: ImportPlan, count: number): ImportBatch => {
  const startedAt = Date.now()
  return { ...plan, id: -startedAt, record: { id: -startedAt }, count, startedAt }
}

/** What the server has counted of an import. Failures are among `finishNum`; `imgNum` counts what archives hold. */
export interface ImportCounts {
  imgNum: number
  finishNum: number | null
  errorNum: number | null
  importStatus?: number
}

const nothingCounted: ImportCounts = { imgNum: 0, finishNum: null, errorNum: null }
export async function loadCounts(id: number, signal?: AbortSignal) {
  const path = '/sorvane/erpOrder/getImportProcess'
  const result = await erpApi.post<ImportCounts | null>(path, { id }, { signal, quiet: true })
  return mapData(result, (counts) => counts ?? nothingCounted)
}

/** The service may take minutes over thousands of files, and nobody may be there to end a wait. */
export const patiently = { quiet: true, timeout: 300_000 }

/** Files the photos that went to cloud storage under their round; `paths` says where each was chosen. */
export function registerAddresses({ header, media, result }: ImportBatch, OssUrl: string[], paths?: string[]) {
  const { growNum, orderNum: orderNo, orderId, status, customerId, customerName, storeId, clerkName, clerkId } = header
  const { guidanceId, dresserId, photographerStatus } = media === 'photos' ? result : ({} as StageResult)
  const round = { growNum, orderNo, orderId, status, customerId, customerName }
  const body = { ...round, storeId, clerkName, clerkId, OssUrl, photographerStatus, guidanceId, dresserId, paths }
  return erpApi.post('/sorvane/picture/saveOrderImg', body, patiently)
}

const failedState = 4

/** Takes an import that has broken off out of the store's running ones. */
export async function reportFailed({ id, header: { storeId } }: ImportBatch): Promise<CallResult<unknown>> {
  if (id < 0) return { ok: true, data: undefined, msg: '' }
  const body = { id, storeId, importStatus: failedState }
  return erpApi.post('/sorvane/erpOrder/updateUploadRecordStatus', body, { quiet: true })
}

/** Ends the addresses of the design's photos, so that replaced ones are fetched again. */
export const designStamp = localText('desClearcahceTime')

/** What follows once the photos have arrived, by whichever way. */
export async function afterArrival(plan: ImportPlan) {
  if (plan.stage === stages.design.key) designStamp.set(String(Date.now()))
  if (plan.media === 'photos' && plan.result.synchroni && plan.header.imgServer)
    await syncToStore(roundKeyOf(plan.row), stages[plan.stage].photoStage, plan.result.synchroni)
}
