import type { ExportColumn } from '../../src/printing/list-export/listExport.api'
import type { Call, Fields } from '../kernel/endpoint'
import { spreadsheet } from '../kernel/spreadsheet'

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
