import { erpApi } from '@/common/apis'

/** A file that the image server refused. */
export interface FailureRecord {
  filePath: string
  errorReason: string
  offlineImg: string | null
  offlineThumbnail2: string | null
}

export const loadFailures = (id: number | string, options?: { quiet: boolean }) =>
  erpApi.post<FailureRecord[]>('/imgServerMonitor/getErrorRecords', { id }, options)
