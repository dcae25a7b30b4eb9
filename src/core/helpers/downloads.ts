import type { RunningDownload } from '../host'

export interface DownloadTask {
  /** Present while files are on their way. */
  transfer?: RunningDownload
}

/** Every download started in this window, finished ones too. */
export const downContainer: DownloadTask[] = []

export function stopDownloads() {
  for (const task of downContainer) {
    task.transfer?.cancel()
    task.transfer = undefined
  }
}
