import { contentPlatform } from '@/common/apis'
import { codeTable } from '@/core/blocks'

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

export const loadAppVersions = () =>
  contentPlatform.get<AppVersion[]>(`${path}/list`, undefined, { fields: { status: 'text', type: 'text' } })
export const loadAppVersion = (id: number) =>
  contentPlatform.get<AppVersion>(`${path}/info/${id}`, undefined, {
    fields: { status: 'text', type: 'text' },
  })
export const saveAppVersion = (form: AppVersionForm) => contentPlatform.post(`${path}/save`, form)
export const deleteAppVersion = (id: number) => contentPlatform.get(`${path}/delete/${id}`)
