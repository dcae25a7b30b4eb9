import { storeApi } from '@/common/apis'
import type { Page } from '@/core/blocks'

export interface Version {
  id: number
  versionNum: string
  versionTitle: string
  createTime: string
}

/** Without a message: the page says itself what is missing. */
const anyCode = { quiet: true, anyCode: true }

export interface VersionQuery {
  versionTitle?: string
}

export const loadVersions = (data: VersionQuery) =>
  storeApi.post<Page<Version> | null>('sorvane/setting/version/list', data, anyCode)

export interface VersionDetail {
  versionTitle: string
  versionDescribe: string
  videoList?: { url: string; name: string; duration: number }[] | null
}
export const loadVersion = (id: string) =>
  storeApi.post<VersionDetail | null>('/sorvane/setting/getVersionById', { id }, anyCode)
