import { callApi, post, requestStoreApi } from '@/core/request'

export { loadVersion, type Version, type VersionDetail } from '../home/home.api'

export interface VersionQuery {
  versionTitle?: string
}

export const loadVersions = (data: VersionQuery) =>
  callApi(requestStoreApi, post('sorvane/setting/version/list', data), { quiet: true, anyCode: true })
