import { roundKeyOf } from '@/common/rounds'
import { runAction, useAnswer } from '@/core/blocks'
import { callApi, post, erpApi } from '@/core/request'
import { stages } from '../stages'
import { sparingNewer } from './newerStaff'
import type { ArrangedStaff, RecordedRound, StageResult } from './stageRecord'

const stage = stages.takePhotos

const saveShooting = (row: RecordedRound, result: StageResult) =>
  callApi(
    erpApi,
    post('/imgServer/updateOrderArrange', { ...roundKeyOf(row), status: String(stage.photoStage), ...result }),
  )

/** Records how a shooting went where no photos are imported, and saves it; true when that was done. */
export function useShootingRecord() {
  const open = useAnswer(() => import('./RecordDialog.vue'))
  return async (row: RecordedRound) => {
    async function save(result: StageResult, arranged: ArrangedStaff) {
      const typed = { media: 'photos', stage: stage.key, row, result, arranged } as const
      const spared = await sparingNewer(typed, { tells: true })
      return runAction({ send: () => saveShooting(row, spared.result), okText: '保存成功' })
    }
    return (await open({ stage, row, save })) !== undefined
  }
}
