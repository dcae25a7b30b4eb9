import type { Page } from '@/core/blocks'
import { callApi, post, storeApi } from '@/core/request'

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
  callApi<Page<Version> | null>(storeApi, post('sorvane/setting/version/list', data), anyCode)

export interface VersionDetail {
  versionTitle: string
  versionDescribe: string
  videoList?: { url: string; name: string; duration: number }[] | null
}
export const loadVersion = (id: string) =>
  callApi<VersionDetail | null>(storeApi, post('/sorvane/setting/getVersionById', { id }), anyCode)
