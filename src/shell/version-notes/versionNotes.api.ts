import { callApi, requestStoreApi } from '@/core/request'
import { withAnyCode } from '../home/home.api'

export { getVersionById, type Version, type VersionDetail } from '../home/home.api'

export interface VersionQuery {
  versionTitle?: string
}

export const getVersionList = (data: VersionQuery) =>
  withAnyCode(callApi(requestStoreApi, { url: 'sorvane/setting/version/list', method: 'post', data }, { quiet: true }))
