import { runAction, useAnswer } from '@/core/blocks'
import { planImport, saveResult, type ImportedRow } from '../imports/batch/importBatch'
import { stages } from '../stages'
import { sparingNewer } from './newerStaff'
import type { ArrangedStaff, RecordedRound, StageResult } from './stageRecord'

const stage = stages.takePhotos

/** Records how a shooting went where no photos are imported, and saves it; true when that was done. */
export function useShootingRecord() {
  const open = useAnswer(() => import('./RecordDialog.vue'))
  return async (row: RecordedRound & ImportedRow) => {
    async function save(result: StageResult, arranged: ArrangedStaff) {
      const plan = planImport(stage.key, 'direct', row, { media: 'photos', result, arranged })
      const spared = await sparingNewer(plan, { tells: true })
      return runAction({ send: () => saveResult(spared), okText: '保存成功' })
    }
    return (await open({ stage, row, save })) !== undefined
  }
}
