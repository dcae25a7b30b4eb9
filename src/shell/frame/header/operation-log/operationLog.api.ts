import type { Page } from '@/core/blocks'
import { callApi, post, erpApi } from '@/core/request'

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
  callApi<Page<OperationEntry>>(erpApi, post('/sorvane/operLog/getOperLogList', query))

export interface OperationModule {
  id: number
  moduleName: string
  children?: OperationModule[]
}
export const loadModules = () => callApi<OperationModule[]>(erpApi, post('/sorvane/operLog/getOperModules'))

export interface OperationAction {
  id: number
  actionName: string
}
export const loadActions = (id: number) =>
  callApi<OperationAction[]>(erpApi, post('/sorvane/operLog/getOperActions', { id }))
