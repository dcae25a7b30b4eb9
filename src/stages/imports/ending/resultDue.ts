/* A stage isn't done while more of its photos are to come, by whichever way: the batch that arrives last finishes it. */
import { stageState } from '@/common/order-lists'
import { sparingNewer } from '../../stage-record/newerStaff'
import { stages } from '../../stages'
import type { ImportBatch, ImportPlan } from '../batch/importBatch'
import { unfinishedImports } from '../batch/unfinishedImports'
import { importsOf, isFailed, isTakenUp, spotOf } from './failedImports'
import type { Step } from './steps'

/** The record without its "done": a stage that wasn't begun is running, any other stays as it is. */
export function heldBack<Plan extends ImportPlan>(plan: Plan): Plan {
  const { status } = stages[plan.stage]
  if (plan.media !== 'photos' || plan.result[status] !== stageState.done) return plan
  const isBegun = Boolean(Number(plan.row[status]))
  return { ...plan, result: { ...plan.result, [status]: isBegun ? undefined : stageState.running } }
}

const hasArrived = (state: Step) =>
  (state.step === 'proven' && !state.missing) || (state.step === 'recorded' && !state.failure)

/** For a batch that has arrived: the others with the same result whose files are on their way, or missing. */
export async function batchesToCome(batch: ImportBatch) {
  const files = await unfinishedImports(batch.header).files(batch)
  const toCome = []
  for (const other of await importsOf(batch.header, batch.stage, batch.row)) {
    const sharesResult = other.id !== batch.id && other.media === batch.media && spotOf(other) === spotOf(batch)
    if (!sharesResult || hasArrived(other.state)) continue
    // one that waits in a queue may bring newer files under the same names
    const isBehind = isFailed(other) || (other.state.step === 'sending' && other.startedAt < batch.startedAt)
    if (!(isBehind && (await isTakenUp(other, files)))) toCome.push(other)
  }
  return toCome
}

/** The batch with the result that is to be saved now. Rejects when the databases can't be read. */
export async function withResultDue(batch: ImportBatch, toCome?: unknown[]) {
  const isLast = !(toCome ?? (await batchesToCome(batch))).length
  const now = await sparingNewer(batch)
  return isLast ? now : heldBack(now)
}
