import type { Page } from '@/core/blocks'
import { callApi, post, storeApi } from '@/core/request'
import type { Version } from '../home/home.api'

export { loadVersion, type Version, type VersionDetail } from '../home/home.api'

export interface VersionQuery {
  versionTitle?: string
}

export const loadVersions = (data: VersionQuery) =>
  callApi<Page<Version> | null>(storeApi, post('sorvane/setting/version/list', data), {
    quiet: true,
    anyCode: true,
  })
