import { callApi, requestStoreApi } from '@/core/request'

interface OwnFunction {
  id: number
  /** Tells the entries of this list apart. */
  idc: string
  value: string
}

interface AnyFunction {
  id: number
  idq: string
  name: string
}

interface FunctionLists {
  functionListdata: AnyFunction[] | null
  myFunction: OwnFunction[] | null
  /** Everybody has these. */
  defaultFunction: OwnFunction[] | null
}

const get = (action: string, getData: Record<string, string | number>) => ({
  url: `sorvane/oftenFunction/${action}`,
  method: 'get' as const,
  getData,
})

export const getList = () => callApi<FunctionLists>(requestStoreApi, get('getList', { searchType: '1' }))
export const closeFunction = (id: number) => callApi(requestStoreApi, get('close', { id }))
export const addFunction = (id: number) => callApi(requestStoreApi, get('addFunction', { id }))
