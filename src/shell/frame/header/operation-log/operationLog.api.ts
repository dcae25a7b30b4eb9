import { callApi, requestErpApi } from '@/core/request'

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

const post = (url: string, data?: unknown) => ({ url: `/sorvane/operLog/${url}`, method: 'post' as const, data })

export const getOperLogList = (query: LogQuery) => callApi(requestErpApi, post('getOperLogList', query))

export interface OperationModule {
  id: number
  moduleName: string
  children?: OperationModule[]
}
export const loadModules = () => callApi<OperationModule[]>(requestErpApi, post('getOperModules'))

export interface OperationAction {
  id: number
  actionName: string
}
export const loadActions = (id: number) => callApi<OperationAction[]>(requestErpApi, post('getOperActions', { id }))
