import type { ExportColumn, ExportJob } from '../../src/printing/list-export/listExport.api'
import type { Document } from '../kernel/documents'
import { ok, refuse, route, type Call, type Fields } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { minutesAgo, momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { spreadsheet } from '../kernel/spreadsheet'
import { photoOrderKind, servicesByOrder, servicesByProduct, type ExportKind } from './exportKinds'
import { onOrderPages } from '../orders/menu'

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

const worded =
  (field: string, ...texts: string[]) =>
  (row: Fields) =>
    texts[Number(row[field] ?? 0)] ?? row[field]
const stage = (field: string, work: string) => worded(field, `未${work}`, `已${work}`, `${work}中`)
const look = (field: string) => worded(field, '未看版', '看版完成', '待员工补修', '待顾客看版')

/** Columns that say more than their field holds. */
const cells: Partial<Record<string, (row: Fields) => unknown>> = {
  photographerStatus: stage('photographerStatus', '拍摄'),
  beginnerStatus: stage('beginnerStatus', '初修'),
  selectStatus: stage('selectStatus', '选片'),
  refinerStatus: stage('refinerStatus', '精修'),
  designerStatus: stage('designerStatus', '设计'),
  lookRefinerStatus: look('lookRefinerStatus'),
  lookDesignerStatus: look('lookDesignerStatus'),
  mvStatus: worded('mvStatus', '未拍摄', '已OK', '制作中'),
  isUrgent: worded('isUrgent', '否', '是'),
  isUseSchedule: worded('isUseSchedule', '否', '是'),
  growNum: ({ growNum, allGrowNum }) => (allGrowNum ? `${growNum}/${allGrowNum}` : growNum),
  photographerStartDate: (row) => row.photographerTime ?? row.photographerStartDate,
  marryDate: ({ birthday, expectedDay, marryDate }) => [birthday, expectedDay, marryDate].filter(Boolean).join('/'),
}

const buildingTime = (rows: number) => 500 + 4 * rows

type SheetColumn = Pick<ExportColumn, 'field' | 'label'>

export async function sheetOf(name: string, columns: readonly SheetColumn[], rows: readonly object[]) {
  const lines = (rows as Fields[]).map((row) => columns.map(({ field }) => cells[field]?.(row) ?? row[field]))
  const file = await spreadsheet([columns.map(({ label }) => label), ...lines]).arrayBuffer()
  return new File([file], `${name}.xlsx`)
}

/** Writes rows into a spreadsheet and gives the address at which a browser saves it under its name. */
export async function keepSheet({ services }: Call<unknown>, ...sheet: Parameters<typeof sheetOf>) {
  const file = await sheetOf(...sheet)
  return `${await services.files.keep(file)}/${encodeURIComponent(file.name)}`
}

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

function jobsOf({ collection, clerk }: Call): ExportJob[] {
  return collection('exportJobs')
    .where({ clerkId: clerk.id })
    .toSorted((one, other) => other.id - one.id)
    .map(({ id, name, createTime, readyAt, filePath }) => ({
      id,
      operationType: name,
      clerkName: clerk.name,
      createTime,
      ...(readyAt > Date.now() ? { status: 0 } : filePath ? { status: 1, filePath } : { status: 2 }),
    }))
}

export const exportEndpoints = [
  route('post', 'excel/export/photoOrder', onOrderPages, (call) => start(call, photoOrderKind(call.body))),
  route('post', 'excel/export/serviceOrderByOrder', onOrderPages, (call) => start(call, servicesByOrder)),
  route('post', 'excel/export/serviceOrderByProduct', onOrderPages, (call) => start(call, servicesByProduct)),
  route('post', 'excel/export/list', onOrderPages, (call) => ok(pageOf(jobsOf(call), call.body))),
]

/** The first staff member of the first store has one whose file is no longer kept, and one that failed. */
export function seedExports({ collection }: Studio) {
  const job = { clerkId: collection('clerks').where({ storeId: 1 })[0]!.id, name: '拍摄订单', readyAt: 0 }
  const daysAgo = (days: number) => minutesAgo(days * 24 * 60)
  collection('exportJobs').insert({ ...job, createTime: daysAgo(100), filePath: '/uploadFile/stored/expired' })
  collection('exportJobs').insert({ ...job, createTime: daysAgo(6), filePath: '' })
}
