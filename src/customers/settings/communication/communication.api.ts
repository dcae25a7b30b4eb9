import { crmApi } from '@/common/apis'
import { codeTable } from '@/core/blocks'

export const communicationKinds = [
  { value: 1, tab: '电话沟通', label: '手机' },
  { value: 2, tab: '微信沟通', label: '微信' },
]

export const stateSources = codeTable({
  service: { code: 0, text: '系统默认添加' },
  store: { code: 1, text: '自定义添加' },
})

export interface StateForm {
  id: number | ''
  communicateName: string
  backgroundColor: string
  communicateType: number | ''
  status: number
}

export interface StateRow extends StateForm {
  sourceType: number
}

export const loadStates = (query: { communicateType: number }) =>
  crmApi.post<StateRow[]>('/communicateStatus/list', query, { fields: { sourceType: 'number' } })
export const saveState = (
  { id, communicateName, backgroundColor, communicateType, status }: StateForm,
  okText?: string,
) =>
  crmApi.post('/communicateStatus/save', { id, communicateName, backgroundColor, communicateType, status }, { okText })
export const deleteState = ({ id }: StateRow) => crmApi.get(`/communicateStatus/delete/${id}`)
