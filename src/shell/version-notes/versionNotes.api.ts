import { storeApi } from '@/common/apis'
import type { Page } from '@/core/blocks'

export interface Version {
  id: number
  versionNum: string
  versionTitle: string
  createTime: string
}

/** Without a message: the page says itself what is missing. */
const quiet = { quiet: true }

export interface VersionQuery {
  versionTitle?: string
}

export const loadVersions = (data: VersionQuery) =>
  storeApi.anyCode.post<Page<Version> | null>('sorvane/setting/version/list', data, quiet)

export interface VersionDetail {
  versionTitle: string
  versionDescribe: string
  videoList?: { url: string; name: string; duration: number }[] | null
}
export const loadVersion = (id: string) =>
  storeApi.anyCode.post<VersionDetail | null>('/sorvane/setting/getVersionById', { id }, quiet)
