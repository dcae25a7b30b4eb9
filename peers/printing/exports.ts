import type { ExportColumn, ExportJob } from '../../src/printing/list-export/listExport.api'
import { orderPages } from '../common/callers'
import { keepSheet } from '../common/sheets'
import type { Document } from '../kernel/documents'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { minutesAgo, momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { photoOrderKind, servicesByOrder, servicesByProduct, type ExportKind } from './exportKinds'

interface ExportRecord extends Document {
  clerkId: number
  name: string
  createTime: string
  /** Until then it is being built; in milliseconds. */
  readyAt: number
  /** Empty where the building failed. */
  filePath: string
}

declare module '../kernel/records' {
  interface RecordKinds {
    exportJobs: ExportRecord
  }
}

const buildingTime = (rows: number) => 500 + 4 * rows

async function start(call: Call, { name, rows }: ExportKind) {
  const columns = call.body.columns as ExportColumn[] | undefined
  if (!columns?.length) return refuse('请选择导出字段')
  const lines = rows(call)
  if (!lines.length) return refuse('没有可导出的数据')

  call.collection('exportJobs').insert({
    clerkId: call.clerk.id,
    name,
    createTime: momentText(),
    readyAt: Date.now() + buildingTime(lines.length),
    filePath: await keepSheet(call, name, columns, lines),
  })
  return ok()
}

function progressOf({ readyAt, filePath }: ExportRecord) {
  if (readyAt > Date.now()) return { status: 0 }
  return filePath ? { status: 1, filePath } : { status: 2 }
}

function jobsOf({ collection, clerk }: Call): ExportJob[] {
  return collection('exportJobs')
    .where({ clerkId: clerk.id })
    .toSorted((one, other) => other.id - one.id)
    .map((job) => ({
      id: job.id,
      operationType: job.name,
      clerkName: clerk.name,
      createTime: job.createTime,
      ...progressOf(job),
    }))
}

export const exportEndpoints = [
  route('post', 'excel/export/photoOrder', orderPages, (call) => start(call, photoOrderKind(call.body))),
  route('post', 'excel/export/serviceOrderByOrder', orderPages, (call) => start(call, servicesByOrder)),
  route('post', 'excel/export/serviceOrderByProduct', orderPages, (call) => start(call, servicesByProduct)),
  route('post', 'excel/export/list', orderPages, (call) => ok(pageOf(jobsOf(call), call.body))),
]

/** The first staff member of the first store has one whose file is no longer kept, and one that failed. */
export function seedExports({ collection }: Studio) {
  const job = { clerkId: collection('clerks').where({ storeId: 1 })[0]!.id, name: '拍摄订单', readyAt: 0 }
  const daysAgo = (days: number) => minutesAgo(days * 24 * 60)
  collection('exportJobs').insert({ ...job, createTime: daysAgo(100), filePath: '/uploadFile/stored/expired' })
  collection('exportJobs').insert({ ...job, createTime: daysAgo(6), filePath: '' })
}
