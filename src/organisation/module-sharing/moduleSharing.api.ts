import { storeApi } from '@/common/apis'
import { mapData } from '@/core/request'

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

/** One that isn't shared may come without lines. */
type SentModule = Omit<SharedModule, 'lines'> & { lines?: ShareLine[] | null }
export const loadModules = async () =>
  mapData(await storeApi.get<SentModule[]>('sorvane/moduleShare/list'), (modules) =>
    (modules ?? []).map((module): SharedModule => ({ ...module, lines: module.lines ?? [] })),
  )
export const saveShareLines = (id: number, lines: ShareLine[]) =>
  storeApi.post('sorvane/moduleShare/save', { id, lines })
