import { storeApi } from '@/common/apis'
import type { BestCase } from '@/common/cases'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

/** Of a new case, id and numbers are still empty. */
export type CaseForm = Omit<BestCase, 'id' | 'updateTime' | 'caseCategory' | 'browserNum' | 'shareNum' | 'enrollNum'> &
  Record<'id' | 'caseCategory' | 'browserNum' | 'shareNum' | 'enrollNum', number | ''>

export interface WallQuery {
  caseType: number | ''
  caseCategory: number | ''
  labelId: number | ''
  sortType: number | ''
  sort: '1' | '0' | ''
}
export interface EditorQuery {
  storeName: string
  labelId: number | ''
  caseCategory: string
  caseType: string
  isShow: string
}

const path = '/sorvane/bestCase/'
const call = <T = unknown>(action: string, body: object, options?: { okText: string }) =>
  storeApi.post<T>(path + action, body, options)

export const loadWall = async (query: WallQuery) =>
  mapData(await call<Page<BestCase> | null>('getListB', query), (page) => page?.content ?? [])
export const loadCases = (query: EditorQuery & PageRequest) =>
  storeApi.post<Page<BestCase>>(`${path}getListA`, query, { fields: { isShow: 'number' } })
export const saveCase = (form: CaseForm) => call(form.id === '' ? 'addCase' : 'updateBestCase', form)
export const showCase = (id: number, isShow: number) => call('updateShow', { id, isShow }, { okText: '修改成功' })
export const deleteCase = (id: number) => call('deleteBestCase', { id })
