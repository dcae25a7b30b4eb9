import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { CallResult } from '@/core/request'

/** `operationType` of a request. Lists that aren't named here send none. */
export const exportKinds = {
  shootingOrders: 1,
  pickupProducts: 7,
  pickupOrders: 8,
  servicesByOrder: 10,
  servicesByProduct: 11,
} as const
export type ExportKind = keyof typeof exportKinds

export interface ExportColumn {
  label: string
  field: string
}

export interface ExportJob {
  /** Here the kind is a text for people. */
  operationType: string
  clerkName: string
  createTime: string
  /** 0 being built, 1 finished, anything else failed. */
  status: number
  filePath?: string
}
export const isRunning = ({ status }: ExportJob) => String(status) === '0'
export const isFinished = ({ status }: ExportJob) => String(status) === '1'

const paths: Partial<Record<ExportKind, string>> = {
  servicesByOrder: 'serviceOrderByOrder',
  servicesByProduct: 'serviceOrderByProduct',
}

export function startExport(kind: ExportKind | undefined, query: object, columns: ExportColumn[]) {
  const body = { ...query, operationType: kind && exportKinds[kind], columns, export: 0 }
  return erpApi.post(`/excel/export/${(kind && paths[kind]) ?? 'photoOrder'}`, body)
}

export const loadExportJobs = (page: PageRequest) =>
  erpApi.post<Page<ExportJob>>('/excel/export/list', { clerkId: signedInUser().clerkId, ...page })

/** The file lies in storage, which knows nothing of sessions and envelopes. */
export async function fetchExport({ filePath }: ExportJob): Promise<CallResult<Blob>> {
  let msg = '文件下载失败，请检查网络后重试'
  try {
    const reply = filePath ? await fetch(filePath) : undefined
    if (reply?.status === 200) return { ok: true, data: await reply.blob(), msg: '' }
    if (!reply || reply.status === 404) msg = '文件不存在或已过期，请重新导出'
  } catch (error) {
    console.warn(error)
  }
  toast.error(msg)
  return { ok: false, why: 'failed', msg }
}
