import type { RunningDownload } from '@/core/host'

export interface DownloadTask {
  /** Present while files are on their way. */
  transfer?: RunningDownload
}

/** Every download started in this window, finished ones too. */
export const downloadTasks: DownloadTask[] = []

export function stopDownloads() {
  for (const task of downloadTasks) {
    task.transfer?.cancel()
    task.transfer = undefined
  }
}
