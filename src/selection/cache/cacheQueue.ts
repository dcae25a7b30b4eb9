import { reactive } from 'vue'
import { loadStagePhotos } from '@/common/photos'
import { knownSettings, readSettings } from '@/common/stores/storeSettings'
import { toast } from '@/core/feedback'
import { inTurn } from '@/core/helpers/turns'
import type { DesktopHost } from '@/core/host'
import { untilNextUser, watchUser } from '@/core/nextUser'
import type { StageRow } from '@/stages'
import { sourceOf } from '../start/useStartSelection'
import { foldersOf } from './cachedPhotos'
import { cachePhotos, noProgress, type CacheProgress } from './cachePhotos'
import { cacheFolderOrWarning, isCacheOn } from './cacheSettings'

export interface CacheJob extends CacheProgress {
  arrangeNum: string
  customerName: string
  /** "failed": nobody told which photos the round has, or the disk is gone. */
  state: 'waiting' | 'running' | 'done' | 'failed'
}

/** What this window has cached or is about to, by arrangement number. It goes on when the list is closed. */
export const cacheJobs = untilNextUser(reactive(new Map<string, CacheJob>()))
export const isOpenJob = (job?: CacheJob) => job?.state === 'waiting' || job?.state === 'running'

const oneByOne = inTurn()

/** Takes the photos of the source: listing the selection's would settle the source before anybody is asked. */
async function cacheRound(host: DesktopHost, folder: string, row: StageRow, job: CacheJob) {
  const { orderId, growNum, arrangeNum } = row
  job.state = 'running'
  const status = sourceOf(row) ?? readSettings(knownSettings()).selectImgStatus
  const listed = await loadStagePhotos({ orderId, growNum, status })
  if (listed.ok) {
    const photos = [...listed.data.pictures, ...listed.data.videos]
    const note = (progress: CacheProgress) => Object.assign(job, progress)
    note(await cachePhotos(host, foldersOf(host, folder, arrangeNum), photos, note))
  }
  job.state = listed.ok ? 'done' : 'failed'
}

function tellOutcome(jobs: CacheJob[]) {
  const failed = jobs.reduce((sum, job) => sum + job.failed, 0)
  const lacking = jobs.filter(({ state }) => state === 'failed').length
  const diskError = jobs.find((job) => job.diskError)?.diskError
  const faults = [lacking && `${lacking}个订单未能缓存`, failed && `${failed}个文件缓存失败`].filter(Boolean)
  if (diskError) toast.error(diskError)
  else if (faults.length) toast.warning(`缓存结束，${faults.join('，')}`)
  else toast.success('缓存完成')
}

/** 缓存: copies the photos of these rounds to this computer, one round after another. */
export async function cacheRounds(host: DesktopHost, rows: readonly StageRow[]) {
  if (!rows.length) return void toast.warning('请选择缓存订单')
  if (!(await isCacheOn())) return void toast.warning('选片缓存已关闭')
  const folder = await cacheFolderOrWarning(host)
  if (!folder) return

  toast.info('正在缓存请稍等,可点击缓存设置查看')
  const added = rows.filter(({ arrangeNum }) => !isOpenJob(cacheJobs.get(arrangeNum)))
  if (!added.length) return
  for (const { arrangeNum, customerName } of added) {
    cacheJobs.set(arrangeNum, { ...noProgress(), arrangeNum, customerName, state: 'waiting' })
  }
  const hasLeft = watchUser()
  const jobs = added.map(async (row) => {
    const job = cacheJobs.get(row.arrangeNum)!
    await oneByOne(async () => hasLeft() || cacheRound(host, folder, row, job)).catch((error: unknown) => {
      console.error(error)
      job.state = 'failed'
    })
    return job
  })
  void Promise.all(jobs).then((ended) => hasLeft() || tellOutcome(ended))
}
