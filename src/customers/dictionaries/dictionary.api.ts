import { crmApi } from '@/common/apis'
import { reloadOptions, type Page, type PageRequest } from '@/core/blocks'
import { allShotTypes, dictEntries, type DictEntry } from '../choices'

export interface EntryQuery {
  dictName: string
  status?: '1' | '0' | ''
}

/** A dictionary: of the user's store unless it names another. */
export interface Dictionary {
  type: number
  storeId?: number
}

export interface EntryForm {
  id?: number
  dictName: string
  sort: number | ''
  status: number
}

export const loadEntries = (query: Dictionary & Partial<EntryQuery> & PageRequest) =>
  crmApi.post<Page<DictEntry>>('/dict/page/list', query)
export const saveEntry = (entry: Dictionary & EntryForm) => crmApi.post('/dict/save', entry)
export const saveEntryStatus = (id: number, status: number) =>
  crmApi.post('/dict/save', { id, status }, { okText: '修改成功' })
export const deleteEntry = (id: number) => crmApi.get(`/dict/delete/${id}`)

/** Lets the forms offer what has just been changed. */
export const renewEntryChoices = () => reloadOptions(dictEntries, allShotTypes)
