import { codeTable } from '@/core/blocks'
import { callApi, get, post, contentPlatform } from '@/core/request'

export const devices = codeTable([
  { code: '2', text: 'IOS' },
  { code: '1', text: '安卓' },
])
export const versionStates = codeTable([{ code: '0', text: '已发布', color: 'success' }])

export interface AppVersionForm {
  /** Spelt as the service does. */
  versionNmber: string
  type: string
  /** Of the package. */
  url: string
  content: string
}

export interface AppVersion extends AppVersionForm {
  id: number
  status?: string
  createTime?: string
}

const path = 'studio/version'

export const loadAppVersions = () => callApi<AppVersion[]>(contentPlatform, get(`${path}/list`))
export const loadAppVersion = (id: number) =>
  callApi<AppVersion>(contentPlatform, get(`${path}/info/${id}`), { asTexts: ['type'] })
export const saveAppVersion = (form: AppVersionForm) => callApi(contentPlatform, post(`${path}/save`, form))
export const deleteAppVersion = (id: number) => callApi(contentPlatform, get(`${path}/delete/${id}`))
