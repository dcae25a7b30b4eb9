import { crmApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'

/** What the submissions of an outside form become; the codes name its fields in that service. */
export interface FormFields {
  formName: string
  shotType: number | ''
  nameCode: string
  mobileCode: string
  wechatCode: string
  status: number
}

export interface OnlineForm extends FormFields {
  formId: number
  channelId: number
  parentChannelId: number
  channelName: string
  shotTypeName: string
  /** Where the outside service posts the submissions. */
  postUrl: string
}

interface FormQuery extends PageRequest {
  keyWords: string
  channelId?: string | number
  /** 1: only the forms of 小红书. */
  statusValue?: 1
}

export interface OutsideAccount {
  name: string
  /** A secret. */
  password: string
}

const path = '/setup/goldDataForm/'

export const loadForms = (query: FormQuery) => crmApi.post<Page<OnlineForm>>(`${path}list`, query)
export const saveOnlineForm = (form: FormFields & { id: number | ''; channelId?: string | number }) =>
  crmApi.post(`${path}save`, form)
export const saveFormStatus = ({ formId: id, channelId }: OnlineForm, status: number) =>
  crmApi.post(`${path}save`, { id, channelId, status }, { okText: '修改成功' })
export const deleteForm = ({ formId }: OnlineForm) => crmApi.get(`${path}delete/${formId}`)

export const loadAccount = () => crmApi.get<OutsideAccount | null>('/setup/yunque/info', undefined, { quiet: true })
export const saveAccount = (account: OutsideAccount) => crmApi.post('/setup/yunque/save', account)
