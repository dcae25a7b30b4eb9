import { erpApi, storeApi } from '@/common/apis'
import { codeTable, optionSource, type Page, type PageRequest } from '@/core/blocks'

export const exportStates = codeTable({
  packing: { code: 0, text: '导出中', color: 'warning' },
  ready: { code: 1, text: '导出成功', color: 'success' },
  expired: { code: 2, text: '已过期', color: 'info' },
})

export const downloadStates = codeTable({
  notYet: { code: 0, text: '未下载', color: 'info' },
  running: { code: 1, text: '下载中', color: 'primary' },
  done: { code: 2, text: '已下载', color: 'success' },
  waiting: { code: 3, text: '等待下载', color: 'warning' },
  damaged: { code: 4, text: '文件损坏', color: 'danger' },
})

export const exportForms = codeTable([
  { code: 0, text: '照片' },
  { code: 1, text: '文件夹' },
])

export const photoKinds = ['原片', '初修片', '选片', '精修片', '设计片']

/** What one computer has done about an archive; the server keeps it. */
export interface DownloadRecord {
  id?: number
  downloadId: number
  /** The zip's full path on that computer. */
  fileName: string
  status: number
  deviceId: string
  createTime?: string
  updateTime?: string
}

export interface ExportTask {
  id: number
  /** With or without ".zip". */
  zipName: string
  fileSize: number | null
  downloadUrl: string
  status: number
  type: string
  /** Of photos. */
  exportFolder?: number
  clerkName: string
  createTime: string
  downloadRecord: DownloadRecord | null
}

export interface TaskQuery {
  type: string
  status: string
  clerkId: number | ''
  queryText: string
  clerkIds: number[] | ''
  date1: string
  date2: string
}

export const isPacking = ({ status }: ExportTask) => exportStates.is(status, 'packing')
export const isReady = ({ status }: ExportTask) => exportStates.is(status, 'ready')

export const loadTasks = (query: TaskQuery & PageRequest & { deviceId?: string }) =>
  erpApi.post<Page<ExportTask>>('download/list', query, { fields: { type: 'text' } })

export const saveRecord = (record: DownloadRecord, options: { quiet: boolean }) =>
  erpApi.post('download/saveDownloadRecord', record, options)

export const exporters = optionSource(() =>
  storeApi.post<{ id: number; name: string }[]>('sorvane/StoreClerk/getAllUser'),
)
