import { groupOrderSystem } from '@/common/apis'
import type { Switch } from '../showcase.api'

export interface CollectClassForm {
  id: number | null
  classifyName: string
  /** 1 in use. */
  status: Switch
}
export interface CollectClass extends CollectClassForm {
  id: number
}

export interface CollectClassQuery {
  classifyName: string
  status: Switch | ''
}

const send = <T = unknown>(path: string, body: object, { quiet }: { quiet?: boolean } = {}) =>
  groupOrderSystem.post<T>(`orderCollect/${path}`, body, { quiet })
const formOf = ({ id, classifyName, status }: CollectClassForm) => ({ id, classifyName, status })

export const loadCollectClasses = (storeId: number, query: CollectClassQuery, manner?: { quiet?: boolean }) =>
  send<CollectClass[]>('classifyList', { storeId, ...query }, manner)
export const saveCollectClass = (form: CollectClassForm) =>
  form.id === null ? send('addClassify', formOf(form)) : send('updClassify', [formOf(form)])
export const sortCollectClasses = (ids: number[]) =>
  send('sortClassify', { sortList: ids.map((id, place) => ({ id, sort: place + 1 })) })
export const deleteCollectClass = (id: number) => send('delClassify', { id })
