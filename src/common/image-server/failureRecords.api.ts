import { callApi, post, erpApi } from '@/core/request'

/** A file that the image server refused. */
export interface FailureRecord {
  filePath: string
  errorReason: string
  offlineImg: string | null
  offlineThumbnail2: string | null
}

export const loadFailures = (id: number | string, options?: { quiet: boolean }) =>
  callApi<FailureRecord[]>(erpApi, post('/imgServerMonitor/getErrorRecords', { id }), options)
