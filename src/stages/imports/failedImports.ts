/*
 * An import that this window failed to send stays written down until it is taken up again: staff are told at every start
 * until they have read it, and find their record as they typed it.
 */
import type { ImportStage } from '@/common/imports/imports'
import { notify } from '@/core/feedback'
import { signedInUser } from '@/core/session'
import { stages } from '../stages'
import type { ImportedRow } from './importBatch'
import type { Failed, Step } from './ownSteps'
import { unfinishedImports, type Unfinished } from './unfinished'
import { processNameOf } from './uploadRow'

export type FailedImport = Unfinished<Failed>

const notices = new Map<number, () => void>()

export function tellFailure(batch: FailedImport) {
  const { id, row, header, count, stage, state } = batch
  if (notices.has(id)) return
  const store = unfinishedImports<Step>(header)
  async function noteRead() {
    const now = (await store.find(id))?.state
    if (now?.step === 'failed') await store.setState(id, { ...now, isRead: true })
  }
  const close = notify(
    `${row.customerName} 的导入没有完成`,
    `${processNameOf(batch)} ${row.arrangeNum}，共${count}个文件。${state.problem}。${stages[stage].name}记录尚未保存，请重新导入。`,
    {
      onClose: () =>
        void noteRead()
          .catch(console.error)
          .finally(() => notices.delete(id)),
    },
  )
  notices.set(id, close)
}

/** Of the signed-in user, oldest first. */
export async function failedImportsOf(stage: ImportStage, { arrangeNum }: ImportedRow) {
  const all = await unfinishedImports<Step>(signedInUser()).all()
  return all.filter(
    (batch): batch is FailedImport =>
      batch.way !== 'window' &&
      batch.state.step === 'failed' &&
      batch.stage === stage &&
      batch.row.arrangeNum === arrangeNum,
  )
}

/** The user has seen them, and has imported or recorded anew. */
export async function forgetFailed(batches: FailedImport[]) {
  for (const batch of batches) {
    await unfinishedImports(batch.header).remove(batch).catch(console.error)
    notices.get(batch.id)?.()
  }
}
