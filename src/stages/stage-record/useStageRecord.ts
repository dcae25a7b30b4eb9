import { useAnswer } from '@/core/blocks'
import type { ImportingStage } from '../stages'
import type { RecordedRound, StageRecord } from './stageRecord'

/**
 * Asks how a stage went, and saves nothing. The photos and the MV have a record each; `earlier` ones are shown again.
 *
 *     const askForRecord = useStageRecord(stages.design)
 *     const records = await askForRecord(row)
 */
export function useStageRecord(stage: ImportingStage) {
  const open = useAnswer(() => import('./RecordDialog.vue'))
  return (row: RecordedRound, earlier?: StageRecord[]) => open({ stage, row, earlier })
}
