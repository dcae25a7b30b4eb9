export { alreadyDone, mapData, notOffered, notSent, type CallResult } from './callApi'
export { createService, type CallDetails, type Service } from './service'
export { get, post } from './calls'
export { closeCheckMask, openCheckMask } from './checkMask'
export { whenOutdated } from './outdated'
export { savePageSize, loadPageSize, screenAddress } from './pageSize'
export { openInPlace } from './replies'
export {
  crmApi,
  erpApi,
  groupOrderSystem,
  marketing,
  marketingExports,
  openPlatform,
  contentPlatform,
  storeApi,
} from './services'
export type { ApiReply, RequestDescriptor } from './types'
export { withLists } from './withLists'
export { readableAddress } from './send'
