import { callApi, requestStoreApi, type CallResult } from '@/core/request'

export interface NewestRelease {
  version: string
  /** 1: nobody may stay with an older one. */
  isCoerce?: number | boolean
}

export const getNewElectronVersion = (): Promise<CallResult<NewestRelease | null>> =>
  callApi(requestStoreApi, { url: '/user/getNewElectronVersion', method: 'post', data: { type: 1 } }, { quiet: true })
