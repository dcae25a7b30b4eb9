import { ref, watch } from 'vue'
import { useImageServer } from '@/common/image-server'
import { signedInUser } from '@/common/session'
import { fetchFile, usePagedList, usePolling } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { desktopHost } from '@/core/host'
import { addressOf, shownName } from './archiveFiles'
import { isPacking, loadTasks, type ExportTask, type TaskQuery } from './downloads.api'
import { useDownloads } from './useDownloads'

export const scopes = [
  { value: 'own', label: '我的导出' },
  { value: 'all', label: '全部导出' },
] as const
export type Scope = (typeof scopes)[number]['value']

/** The store's exported archives, and the ways to get them: by the desktop client's queue, or by the browser. */
export function useArchives(isEmbedded: boolean) {
  const { clerkId, imgServer } = signedInUser()
  const host = desktopHost()
  const onSettingsSaved = (): unknown => list.reload()
  const downloads = host && imgServer ? useDownloads(host, { isEmbedded, onSettingsSaved }) : undefined

  const list = usePagedList({
    load: async (query) => loadTasks({ ...query, deviceId: await downloads?.deviceId }),
    defaults: (): TaskQuery => ({ type: '', status: '', clerkId, queryText: '', clerkIds: '', date1: '', date2: '' }),
    keptOnReset: ['type', 'status', 'clerkId'],
  })
  watch(
    () => list.rows,
    (tasks) => downloads?.follow(tasks),
  )
  const refresh = () => !list.loading && list.refresh()
  usePolling(refresh, 10_000, () => !list.failed && list.rows.some(isPacking))

  const scope = ref<Scope>('own')
  function showScope() {
    list.query.clerkId = scope.value === 'own' ? clerkId : ''
    return list.changePage(1)
  }

  const imageServer = useImageServer()
  /** An ordinary browser isn't allowed to read the image server's answer. */
  const mayStart = async () => isEmbedded || !host || imageServer.answers()

  async function start(task: ExportTask) {
    if (await mayStart()) await (downloads ? downloads.start(task) : handToBrowser(task))
  }

  const ticked = ref<ExportTask[]>([])
  async function startTicked() {
    const tasks = ticked.value.flatMap(({ id }) => list.rows.find((row) => row.id === id) ?? [])
    if (!tasks.length) return void toast.warning('先选择下载文件')
    if (!(await mayStart())) return
    if (downloads) await downloads.startAll(tasks)
    else tasks.forEach(handToBrowser)
  }

  function reload() {
    downloads?.forgetFailures()
    return list.reload()
  }

  return { list, downloads, scope, showScope, ticked, start, startTicked, reload, refresh }
}

function handToBrowser(task: ExportTask) {
  const address = addressOf(task)
  const problem = `${shownName(task)}.zip的文件链接异常`
  if (address) fetchFile(address, problem)
  else toast.error(problem)
}

export const copyLink = (task: ExportTask) =>
  navigator.clipboard.writeText(addressOf(task) ?? task.downloadUrl).then(
    () => toast.info('已复制下载链接，请前往浏览器打开链接后下载'),
    () => toast.error('复制失败，请重试'),
  )
