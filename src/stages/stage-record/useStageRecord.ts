import { useAnswer } from '@/core/blocks'
import type { ImportingStage } from '../stages'
import type { RecordedRound, StageRecord } from './stageRecord'

/**
 * Asks how a stage went, and saves nothing. With an `earlier` record the dialog shows that again.
 *
 *     const askForRecord = useStageRecord(stages.design)
 *     const record = await askForRecord(row)
 */
export function useStageRecord(stage: ImportingStage) {
  const open = useAnswer(() => import('./RecordDialog.vue'))
  return (row: RecordedRound, earlier?: StageRecord) => open({ stage, row, earlier })
}
