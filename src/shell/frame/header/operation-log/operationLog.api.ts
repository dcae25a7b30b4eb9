import { erpApi } from '@/common/apis'
import type { Page } from '@/core/blocks'

export interface OperationEntry {
  id: number
  createTime: string
  clerkName: string
  moduleName: string
  actionName: string
  orderNum: string
  customerName: string
  content: string
}

export interface LogQuery {
  storeId: number
  content: string
  moduleId: number | ''
  actionId: number | ''
  startTime: string
  endTime: string
  /** Staff ids joined by commas. */
  clerkId: string
}

export const loadOperations = (query: LogQuery) =>
  erpApi.post<Page<OperationEntry>>('/sorvane/operLog/getOperLogList', query)

export interface OperationModule {
  id: number
  moduleName: string
  children?: OperationModule[]
}
export const loadModules = () => erpApi.post<OperationModule[]>('/sorvane/operLog/getOperModules')

export interface OperationAction {
  id: number
  actionName: string
}
export const loadActions = (id: number) => erpApi.post<OperationAction[]>('/sorvane/operLog/getOperActions', { id })
