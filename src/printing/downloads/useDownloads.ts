import { useAnswer } from '@/core/blocks'
import { ask, askWhether, toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { sendToEmbedder, type DesktopHost } from '@/core/host'
import { downloadStates, type ExportTask } from './downloads.api'
import { isUnderWay, type Download } from './knownDownloads'
import { useDownloadQueue } from './useDownloadQueue'
import { useDownloadSettings } from './useDownloadSettings'

interface DownloadsOptions {
  /**
   * The page lies in the main frame, which chooses folders for it. Only this one has a limit and archives of exactly the
   * size that is told, and only this one puts a new copy in the place of an unpacked one.
   */
  isEmbedded: boolean
  onSettingsSaved: () => unknown
}

export type Downloads = ReturnType<typeof useDownloads>

/** What staff do with archives in the desktop client: choose where they go, fetch them, find them. */
export function useDownloads(host: DesktopHost, { isEmbedded, onSettingsSaved }: DownloadsOptions) {
  const settings = useDownloadSettings(host)
  const settingsRead = settings.read()
  const deviceId = host.hardwareAddress().catch(() => '')
  const limit = () => (isEmbedded ? settings.limit : Infinity)
  const onFolderGone = once()(async () => {
    if (await ask('下载地址已经被删除,是否选择另外的下载位置')) await editSettings(true)
  })
  const queue = useDownloadQueue(host, { settings, limit, deviceId, isExact: isEmbedded, onFolderGone })
  const { files } = queue

  const askSettings = useAnswer(() => import('./DownloadSettingsDialog.vue'))
  async function editSettings(choosesAtOnce = false) {
    if (await askSettings({ host, settings, isEmbedded, choosesAtOnce })) await onSettingsSaved()
  }

  async function hasFolder() {
    await settings.read()
    if (settings.folder && (await host.exists(settings.folder).catch(() => false))) return true
    void (settings.folder ? onFolderGone() : editSettings())
    return false
  }

  /** What a new download of a finished or damaged archive would replace. */
  async function earlierCopy({ state, path }: Download) {
    if (downloadStates.is(state, 'notYet') || !files.holds(path)) return undefined
    const copy = await files.copyOf(path)
    return isEmbedded || copy === path ? copy : undefined
  }

  async function fetchAnew(download: Download, copy?: string) {
    if (isUnderWay(download)) return
    // one that can't be deleted, being open somewhere, stays, and the new one gets another name
    if (copy) await files.remove(copy).catch(() => (download.path = ''))
    await queue.add(download)
  }

  return {
    deviceId,
    of: queue.of,
    forgetFailures: queue.forgetFailures,
    follow: (tasks: ExportTask[]) => settingsRead.then(() => queue.follow(tasks)),
    editSettings: () => editSettings(),

    async start(task: ExportTask) {
      const download = queue.of(task)
      if (!(await hasFolder()) || isUnderWay(download)) return
      const copy = await earlierCopy(download)
      // staff retouch in the folder itself
      const loss = copy && copy !== download.path ? '原文件夹会被删除，在其中修改过的照片也会丢失。' : ''
      if (!copy || (await ask(`导出文件已存在  ${download.path}，是否再次下载？${loss}`)))
        await fetchAnew(download, copy)
    },

    /** Ticks stay after a start, so that finished archives are easily among them: their copies go only when the user says so. */
    async startAll(tasks: ExportTask[]) {
      if (!(await hasFolder())) return
      const wanted = await Promise.all(
        tasks
          .map(queue.of)
          .filter((download) => !isUnderWay(download))
          .map(async (download) => {
            const isDamaged = downloadStates.is(download.state, 'damaged')
            const copy = isEmbedded || isDamaged ? await earlierCopy(download) : undefined
            const isWorthless = isDamaged && copy === download.path
            return { download, copy, isKept: copy !== undefined && !isWorthless }
          }),
      )
      const kept = wanted.filter(({ isKept }) => isKept).length
      const replaces =
        kept > 0 &&
        (await askWhether(`其中${kept}个已经下载。重新下载会删除原来的文件，在其中修改过的照片也会丢失。`, {
          yes: '重新下载',
          no: '跳过',
        }))
      if (replaces === undefined) return
      for (const { download, copy, isKept } of wanted) if (replaces || !isKept) await fetchAnew(download, copy)
    },

    /** The archive may lie in an earlier download folder. */
    async showInFolder(task: ExportTask) {
      if (isEmbedded) sendToEmbedder('隐藏')
      const copy = await files.copyOf(queue.of(task).path).catch(() => undefined)
      if (!copy) return void toast.info('当前下载文件已被删除，请重新下载')
      await host.showInFolder(copy).catch((error: Error) => toast.error(error.message))
    },
  }
}
