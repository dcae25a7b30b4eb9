import { storeApi } from '@/common/apis'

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

export const loadFunctions = () => storeApi.get<FunctionLists>('sorvane/oftenFunction/getList', { searchType: '1' })
export const removeFunction = (id: number) => storeApi.get('sorvane/oftenFunction/close', { id })
export const addFunction = (id: number) => storeApi.get('sorvane/oftenFunction/addFunction', { id })
