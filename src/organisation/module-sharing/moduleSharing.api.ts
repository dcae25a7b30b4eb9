import { callApi, get, post, storeApi } from '@/core/request'

/** A line that lacks either shares nothing. */
export interface ShareLine {
  /** A business type. */
  typeId?: number
  storeId?: number
}

export interface SharedModule {
  id: number
  name: string
  /** The sharing stores as one text. */
  departmentName: string
  lines: ShareLine[]
}

export const loadModules = () => callApi<SharedModule[]>(storeApi, get('sorvane/moduleShare/list'))
export const saveShareLines = (id: number, lines: ShareLine[]) =>
  callApi(storeApi, post('sorvane/moduleShare/save', { id, lines }))
