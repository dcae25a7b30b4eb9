import { onScopeDispose, watch } from 'vue'
import { toast } from '@/core/feedback'
import type { DesktopHost, HostError } from '@/core/host'
import { archiveFiles, shownName } from './archiveFiles'
import { downloadStates, saveRecord, type ExportTask } from './downloads.api'
import { Damage, explained, isLineBroken } from './failures'
import { fetchArchive } from './fetchArchive'
import { isUnderWay, knownDownloads, percentOf, recordTime, type Download } from './knownDownloads'
import { keptForms, type DownloadSettings } from './useDownloadSettings'

const { notYet, running, done, waiting, damaged } = downloadStates.codes

/** In milliseconds: so long after a broken connection the next archive tries whether it is back. */
const restAfterBreak = 5000

interface QueueOptions {
  settings: DownloadSettings
  limit: () => number
  deviceId: Promise<string>
  /** An archive has to have the very size that is told. */
  isExact: boolean
  onFolderGone: () => unknown
}

/** Fetches archives in their turn, so many at once, and keeps the server's records of them. It ends with its page. */
export function useDownloadQueue(
  host: DesktopHost,
  { settings, limit, deviceId, isExact, onFolderGone }: QueueOptions,
) {
  const files = archiveFiles(host, () => settings.folder)
  const downloads = knownDownloads(files, settings)
  let listed: ExportTask[] = []
  let turns = 0
  let isOver = false
  /** Since a connection broke and until something arrives again. */
  let isOffline = false
  let resting: ReturnType<typeof setTimeout> | undefined

  /** Holds the rows of a list against the disk, and takes up what was under way when the client ended. */
  async function follow(tasks: ExportTask[]) {
    listed = tasks
    const newestFirst = tasks.toSorted((one, other) => recordTime(other).localeCompare(recordTime(one)))
    const read = await Promise.all(newestFirst.map(downloads.readRecord))
    const unfinished = read.filter((download) => download !== undefined)
    const rank = ({ task }: Download) => `${task.downloadRecord?.status} ${recordTime(task)}`
    for (const download of unfinished.toSorted((one, other) => rank(one).localeCompare(rank(other)))) {
      if (download.turn === undefined) Object.assign(download, { state: waiting, turn: ++turns })
    }
    schedule()
  }

  async function add(download: Download) {
    if (isUnderWay(download)) return
    download.turn = ++turns
    // a folder of that name is a finished copy, which the new one must not be taken for
    await downloads.choosePath(download, (path) => host.exists(path))
    if (isUnderWay(download)) return
    Object.assign(download, { state: waiting, failure: '', percent: download.state === notYet ? download.percent : 0 })
    schedule()
    if (download.state === waiting) await save(download)
  }

  /** One after the other, so that the last state is the one that stays. */
  function save(download: Download) {
    const { task, path, state } = download
    const record = { id: task.downloadRecord?.id, downloadId: task.id, fileName: path, status: state }
    const send = async () => saveRecord({ ...record, deviceId: await deviceId }, { quiet: isOffline })
    const saving = Promise.resolve(download.saving).then(send)
    download.saving = saving
    return saving
  }

  function schedule() {
    if (isOver) return
    const place = ({ task }: Download) => listed.findIndex(({ id }) => id === task.id) + 1 || listed.length + 1
    const byPlace = downloads.inState(running).toSorted((one, other) => place(one) - place(other))
    for (const surplus of byPlace.slice(limit())) {
      surplus.stop?.abort()
      surplus.state = waiting
      void save(surplus)
    }
    if (resting !== undefined) return
    const next = downloads.inState(waiting).toSorted((one, other) => one.turn! - other.turn!)
    for (const download of next.slice(0, Math.max(0, limit() - byPlace.length))) void run(download)
  }

  async function run(download: Download) {
    const stop = new AbortController()
    Object.assign(download, { state: running, failure: '', stop })
    let hasBegun = false
    function onProgress(received: number) {
      hasBegun = true
      isOffline = false
      download.percent = percentOf(received, download.task)
    }
    const error = await bring(download, stop.signal, onProgress).catch((thrown: HostError) => thrown)
    if (stop.signal.aborted) return
    const isBroken = error && isLineBroken(error)
    if (isBroken) rest()
    if (isBroken && !hasBegun) {
      Object.assign(download, { state: waiting, failure: '网络连接中断，恢复后自动下载' })
      return
    }
    if (error) await fail(download, error)
    else Object.assign(download, { state: done, percent: 100 })
    if (download.state !== notYet) void save(download)
    schedule()
  }

  /** The others keep their turn: one after the other they would all fail for the same reason. */
  function rest() {
    isOffline = true
    clearTimeout(resting)
    resting = setTimeout(() => {
      resting = undefined
      schedule()
    }, restAfterBreak)
  }

  async function bring(download: Download, signal: AbortSignal, onProgress: (received: number) => void) {
    if (!(await host.exists(settings.folder))) {
      onFolderGone()
      throw new Error('下载地址已经被删除')
    }
    await downloads.choosePath(download, files.copyOf)
    signal.throwIfAborted()
    const saved = await save(download)
    if (!saved.ok) {
      const code = saved.why === 'failed' ? 'ENETUNREACH' : undefined
      throw Object.assign(new Error(saved.msg || '下载记录未能保存'), { code })
    }
    const { task, path } = download
    const unpacks = settings.form === keptForms.folder
    await fetchArchive(host, files, { task, path, unpacks, isExact, signal, onProgress })
  }

  async function fail(download: Download, error: HostError) {
    const reason = explained(error)
    // of an archive that is gone, the rest will never come
    if (error.status === 404 && (await host.exists(download.path)))
      await host.removeFile(download.path).catch(console.error)
    download.failure = reason.message
    if (!(reason instanceof Damage)) {
      download.state = notYet
      return
    }
    Object.assign(download, { state: damaged, percent: 0 })
    toast.error(`${shownName(download.task)}.zip的${reason.message}`)
  }

  watch(limit, schedule)
  onScopeDispose(() => {
    isOver = true
    clearTimeout(resting)
    downloads.stopAll()
  })

  return {
    files,
    of: downloads.of,
    follow,
    add,
    /** The next load takes up again what broke off. */
    forgetFailures() {
      for (const download of downloads.inState(notYet)) Object.assign(download, { failure: '', turn: undefined })
    },
  }
}
