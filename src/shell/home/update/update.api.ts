import { storeApi } from '@/common/apis'
import type { CallResult } from '@/core/request'

export interface NewestRelease {
  version: string
  /** 1: nobody may stay with an older one. */
  isCoerce?: number | boolean
}

export const loadNewestRelease = (): Promise<CallResult<NewestRelease | null>> =>
  storeApi.post('/user/getNewElectronVersion', { type: 1 }, { quiet: true })
