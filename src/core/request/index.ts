export { callApi, mapData, notSent, type CallResult } from './callApi'
export { get, post } from './calls'
export { closeCheckMask, openCheckMask } from './checkMask'
export { whenOutdated } from './outdated'
export { savePageSize, loadPageSize, screenAddress } from './pageSize'
export { openInPlace } from './replies'
export {
  crmApi,
  erpApi,
  groupOrderSystem,
  marketingExports,
  openPlatform,
  reviewPlatform,
  contentPlatform,
  storeApi,
} from './services'
export type { ApiReply, RequestDescriptor, Service } from './types'
export { withLists } from './withLists'
export { readableAddress } from './send'
