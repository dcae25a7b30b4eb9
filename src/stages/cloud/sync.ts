import type { RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { RowAction } from '../row-actions/rowAction'
import type { StageScreen } from '../stage-list/useStageList'
import type { ImportingStage, PhotoStage } from '../stages'
import { copyToStore, fetchFromStores } from './cloud.api'

/** Fetches what other stores have of a round's stage; true when a task was started. */
export async function syncToOwnStore(round: RoundKey, stage: PhotoStage) {
  const result = await fetchFromStores(round, stage)
  if (!result.ok) return false
  const isStarted = Boolean(result.data.recordId)
  if (isStarted) toast.success('正在同步，您可以在导入队列查看')
  else toast.warning(result.data.msg)
  return isStarted
}

/** Copies a round's stage to another store; true when the image server has said what it makes of that. */
export async function syncToStore(round: RoundKey, stage: PhotoStage, storeId: number) {
  const result = await copyToStore(round, stage, storeId)
  if (result.ok) toast[result.data.recordId ? 'success' : 'warning'](result.data.msg)
  return result.ok
}

export function useSync({ stage }: StageScreen<ImportingStage>): RowAction {
  const askForStore = useAnswer(() => import('./SyncDialog.vue'))
  return {
    text: '同步照片/视频',
    isSeldom: true,
    shown: () => signedInUser().imgServer && signedInUser().isSyncImg === 1 && 'isSynced' in stage,
    run: (row) => askForStore({ row, stage }),
  }
}
