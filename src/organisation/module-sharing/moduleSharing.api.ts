import { storeApi } from '@/common/apis'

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

export const loadModules = () => storeApi.get<SharedModule[]>('sorvane/moduleShare/list')
export const saveShareLines = (id: number, lines: ShareLine[]) =>
  storeApi.post('sorvane/moduleShare/save', { id, lines })
