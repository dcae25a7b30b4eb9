import type { Unfinished } from '../imports/batch/unfinishedImports'
import type { Failed } from '../imports/ending/steps'
import { stageNames } from '../imports/sending/uploadRow'
import { entryStates, fileTypes, type QueueEntry } from '../imports/sending/windowKeys'
import type { Verdict } from './importWindow.api'

/** What is written down of a batch's way through the queue. One that was being sent is waiting after a death. */
export interface QueueState {
  step: 'waiting' | 'failed' | 'done'
  /** Its place in the queue: when it was handed over, or tried again. */
  since: number
  /** All its files were sent once. */
  wasSent?: boolean
  problem?: string
  takenUpBy?: Failed['takenUpBy']
  lacks?: Failed['lacks']
  /** The order service knows of its failure. */
  isReported?: boolean
  verdict?: Verdict
}

export type QueuedBatch = Unfinished<QueueState> & { isRunning?: boolean; sent?: number }

/** What the server has refused, it would refuse again. */
export const canRetry = ({ state }: QueuedBatch) => state.step === 'failed' && !state.verdict

export function entryOf(batch: QueuedBatch): QueueEntry {
  const { header, row, state, count, sent = 0 } = batch
  const { customerName, customerMobile, orderId, orderNum, growNum, allGrowNum } = row
  return {
    storeId: header.storeId,
    clerkId: header.clerkId,
    complete: state.step !== 'waiting',
    realNumber: count,
    customerName,
    orderId,
    orderNum,
    growNum,
    allGrowNum,
    customerMobile,
    fileType: fileTypes[batch.media],
    process: batch.stage,
    processName: stageNames[batch.stage],
    timestamp: String(batch.startedAt),
    id: String(batch.startedAt),
    uploadSuccessNum: sent,
    percent: Math.floor((100 * sent) / count),
    status: batch.isRunning ? entryStates.importing : entryStates[state.step],
    uploadRecordId: batch.id,
    ...state.verdict,
    errorMsg: state.problem ?? '',
  }
}
