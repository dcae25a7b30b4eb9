import { shallowReactive } from 'vue'
import type { archiveFiles } from './archiveFiles'
import { downloadStates, isReady, type ExportTask } from './downloads.api'
import type { DownloadSettings } from './useDownloadSettings'

const { notYet, running, done, waiting, damaged } = downloadStates.codes

/** An archive on this computer. It belongs to the task, not to a row: loads and other pages leave it alone. */
export interface Download {
  task: ExportTask
  state: number
  percent: number
  /** Why the last try failed. */
  failure: string
  /** Of the zip; empty until one is chosen. */
  path: string
  /** Its place in the queue, once this page has taken it up; from then on it knows more than the server's record. */
  turn?: number
  stop?: AbortController
  saving?: Promise<unknown>
}

export const isUnderWay = ({ state }: Download) => state === running || state === waiting

export const percentOf = (received: number, { fileSize }: ExportTask) =>
  fileSize ? Math.min(100, Math.floor((received / fileSize) * 10_000) / 100) : 0

/** When its record was changed last. */
export const recordTime = ({ downloadRecord: record, createTime }: ExportTask) =>
  String(record?.updateTime ?? record?.createTime ?? createTime ?? '')

/** The archives that the page has seen, each with what the server's record and the disk tell of it. */
export function knownDownloads(files: ReturnType<typeof archiveFiles>, settings: DownloadSettings) {
  const downloads = new Map<number, Download>()

  function of(task: ExportTask) {
    if (!downloads.has(task.id)) {
      downloads.set(task.id, shallowReactive({ task, state: notYet, percent: 0, failure: '', path: '' }))
    }
    return downloads.get(task.id)!
  }

  const othersAt = (path: string, download: Download) =>
    [...downloads.values()].filter((other) => other !== download && other.path.toLowerCase() === path.toLowerCase())

  return {
    of,
    inState: (state: number) => [...downloads.values()].filter((download) => download.state === state),

    /**
     * Holds a task's record against the disk, and gives the download back if it has to go on. Of several records that name
     * one path, the newest is right: it has to be read first.
     */
    async readRecord(task: ExportTask) {
      const download = Object.assign(of(task), { task })
      const recorded = task.downloadRecord?.fileName ?? ''
      const isNewer = (other: Download) => other.turn !== undefined || recordTime(other.task) >= recordTime(task)
      const path = othersAt(recorded, download).some(isNewer) ? '' : recorded
      if (download.turn === undefined) download.path = path
      const saved = Number(task.downloadRecord?.status ?? notYet)
      const isBegun = files.holds(path) && (await files.copyOf(path)) !== undefined
      const received = isBegun ? await files.sizeOf(path) : 0
      if (download.turn !== undefined) return undefined

      const wasUnderWay = saved === waiting || (saved === running && isBegun)
      if (wasUnderWay && isReady(task) && settings.folder !== '') {
        Object.assign(download, { state: notYet, percent: percentOf(received, task) })
        return download
      }
      const isOver = saved === done || saved === damaged
      Object.assign(download, { state: isOver ? saved : notYet, percent: saved === done ? 100 : 0 })
      return undefined
    },

    /** A path that the record of another archive names isn't free either: its owner would take the file for its own. */
    async choosePath(download: Download, isInUse: (path: string) => Promise<unknown>) {
      if (files.holds(download.path) && (await isInUse(download.path))) return
      await files.offerPaths(download.task, (path) => {
        if (othersAt(path, download).length) return false
        download.path = path
        return true
      })
    },

    stopAll() {
      for (const { stop } of downloads.values()) stop?.abort()
    },
  }
}
