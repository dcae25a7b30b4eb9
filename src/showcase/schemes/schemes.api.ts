import { groupOrderSystem, storeApi } from '@/common/apis'
import { codeTable, optionSource } from '@/core/blocks'

export const schemeStates = codeTable([
  { code: 1, text: '启用' },
  { code: 0, text: '未启用' },
])

/** What templates are filed under, on the second level. */
export interface SchemeSubType {
  id: number
  typeName: string
  status: number
  createName: string
  createTime: string
}

export interface SchemeType extends SchemeSubType {
  list: SchemeSubType[] | null
}

export interface SchemeTypeForm {
  id: number | ''
  typeName: string
  status: number
  list: { id: number | ''; typeName: string; status: number }[]
}

export interface TemplateFields {
  templateName: string
  /** Of the second level. */
  templateTypeId: number | ''
  /** The id of one of the store's service types. */
  serviceType: number | ''
  /** The blocks as JSON text. */
  content: string
  status: number
}

export interface SchemeTemplate extends TemplateFields {
  id: number
  templateTypeParentId: number | ''
  templateTypeName: string
  templateTypeParentName: string
  createName: string
  createTime: string
}

const call = <T = unknown>(path: string, body?: unknown, options = {}) =>
  groupOrderSystem.post<T>(`/photoScheme/${path}`, body, options)

export const loadTemplates = () => call<SchemeTemplate[]>('templateList', {})
export const addTemplate = (fields: TemplateFields) => call('addTemplate', fields)
export const editTemplate = (template: TemplateFields & { id: number }) => call('editTemplate', template)
export const switchTemplate = (id: number, status: number) => call('setTemplateStatus', { id, status })
export const deleteTemplate = (id: number) => call('delTemplate', { id })

export interface TypeQuery {
  typeName: string
  status: number | ''
}
export const loadTypes = (query: TypeQuery) => call<SchemeType[]>('templateTypeList', query)
export const saveType = (form: SchemeTypeForm) => call(form.id === '' ? 'addTemplateType' : 'updTemplateType', form)
export const switchType = ({ id, typeName }: SchemeSubType, status: number) =>
  call('updTemplateType', { id, typeName, status })
export const deleteType = (id: number) => call('delTemplateType', { id })

/** The types that templates can be filed under now. */
export const offeredTypes = optionSource(() =>
  call<SchemeType[]>('templateTypeList', { typeName: '', status: 1 }, { quiet: true }),
)

export const serviceTypes = optionSource(() =>
  storeApi.get<{ serviceId: number; serviceName: string; status: number }[]>('/serviceType/findList', undefined, {
    quiet: true,
  }),
)
