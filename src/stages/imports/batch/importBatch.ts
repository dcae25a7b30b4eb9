import type { ImportStage } from '@/common/imports/imports'
import { clerkNames, roundKeyOf } from '@/common/rounds'
import { callApi, mapData, post, erpApi } from '@/core/request'
import { signedInUser } from '@/core/session'
import { localText } from '@/core/storage'
import { syncToStore } from '../../cloud/sync'
import { plainImport, type ImportKind } from '../../importKinds'
import type { ArrangedStaff, FilmResult, StageResult } from '../../stage-record/stageRecord'
import { importEntry } from '../../stageLog'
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
] as const

/** What an import keeps of its row. */
export type ImportedRow = Pick<StageRow, (typeof rowFields)[number]>

/** What staff typed before the import. */
export type Recorded = { arranged?: ArrangedStaff } & (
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
export type ImportBatch = ImportPlan & { id: number; record: UploadRecord; count: number; startedAt: number }

function headerOf(stage: ImportStage, row: ImportedRow, kind: ImportKind) {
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
    importActiveName: kind,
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
  return { ...recorded, stage, way, kind, row: kept, header: headerOf(stage, row, kind) }
}

export const withKind = (plan: ImportPlan, kind: ImportKind): ImportPlan => ({
  ...plan,
  kind,
  header: { ...plan.header, importActiveName: kind },
})

/** Whoever retouches is named beside their list, too: the main one by id, all by name. */
const namedRetouchers = (result: StageResult) =>
  Object.fromEntries(
    (['beginner', 'refiner', 'designer'] as const).flatMap((work) => {
      const clerks = result[`${work}Clerks`]
      return [
        [`${work}Id`, clerks?.[0]?.clerkId],
        [work, clerks && clerkNames(clerks)],
      ]
    }),
  )

/** The result of the stage, as `updateOrderArrange` and the import window's sync take it. */
export const updateOf = (plan: ImportPlan) =>
  plan.media === 'videos'
    ? plan.result
    : { ...plan.header, ...plan.result, ...namedRetouchers(plan.result), type: plan.kind }

export const saveResult = (plan: ImportPlan, options?: { quiet?: boolean; okText?: string }) =>
  callApi(erpApi, post('/imgServer/updateOrderArrange', updateOf(plan)), options)

/** What the operation log is told, where it travels with another request. */
export const logFieldsOf = ({ stage, kind }: ImportPlan, count: number) =>
  importEntry(stages[stage].photoStage, count, kind)

/** Saves the upload record of so many files. Says nothing to the user. */
export async function registerBatch(plan: ImportPlan, count: number) {
  const body = { ...plan.header, imgNum: count, ...(plan.way === 'window' && { orderNum: plan.row.orderNum }) }
  const save = (timeout?: number) =>
    callApi<UploadRecord>(erpApi, { ...post('/sorvane/erpOrder/saveUploadRecord', body), timeout }, { quiet: true })
  let saved = await save()
  // If only the answer was lost, it comes now. Else the record would wait in the queue for files that never come.
  if (!saved.ok && saved.why === 'failed') saved = await save(10_000)
  return mapData(saved, (record): ImportBatch => ({ ...plan, id: record.id, record, count, startedAt: Date.now() }))
}

/** What the server has counted of an import. Failures are among `finishNum`; `imgNum` counts what archives hold. */
export interface ImportCounts {
  imgNum: number
  finishNum: number | null
  errorNum: number | null
  importStatus?: number
}

export const loadCounts = (id: number, signal?: AbortSignal) =>
  callApi<ImportCounts>(erpApi, { ...post('/sorvane/erpOrder/getImportProcess', { id }), signal }, { quiet: true })

/** Files the photos that went to cloud storage under their round. */
export function registerAddresses({ header, media, result }: ImportBatch, OssUrl: string[]) {
  const { growNum, orderNum: orderNo, orderId, status, customerId, customerName, storeId, clerkName, clerkId } = header
  const { guidanceId, dresserId, photographerStatus } = media === 'photos' ? result : ({} as StageResult)
  const round = { growNum, orderNo, orderId, status, customerId, customerName }
  const body = { ...round, storeId, clerkName, clerkId, OssUrl, photographerStatus, guidanceId, dresserId }
  return callApi(erpApi, post('/sorvane/picture/saveOrderImg', body), { quiet: true })
}

const failedState = 4

/** Takes an import that has broken off out of the store's running ones. */
export const reportFailed = ({ id, header: { storeId } }: ImportBatch) =>
  callApi(erpApi, post('/sorvane/erpOrder/updateUploadRecordStatus', { id, storeId, importStatus: failedState }), {
    quiet: true,
  })

/** Ends the addresses of the design's photos, so that replaced ones are fetched again. */
export const designStamp = localText('desClearcahceTime')

/** What follows once the photos have arrived, by whichever way. */
export async function afterArrival(plan: ImportPlan) {
  if (plan.stage === stages.design.key) designStamp.set(String(Date.now()))
  if (plan.media === 'photos' && plan.result.synchroni && plan.header.imgServer)
    await syncToStore(roundKeyOf(plan.row), stages[plan.stage].photoStage, plan.result.synchroni)
}
