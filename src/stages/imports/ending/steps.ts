/*
 * What follows the transfer of an import that this window sends itself. Each step is written down before the next is
 * taken and can be taken again, so the next start goes on where a dead one stopped.
 */
import { promiseTimeout } from '@vueuse/core'
import { loadStagePhotos, pictureOf } from '@/common/photos'
import { roundKeyOf } from '@/common/rounds'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import type { CallResult } from '@/core/request'
import { sparingNewer } from '../../stage-record/newerStaff'
import { isImportLogged, logImport } from '../../stageLog'
import { stages } from '../../stages'
import {
  afterArrival,
  loadCounts,
  patiently,
  registerAddresses,
  reportFailed,
  saveResult,
  type ImportBatch,
  type ImportCounts,
} from '../batch/importBatch'
import { refusedFiles, takeUpWhenArrived } from './failedImports'

export interface Failed {
  step: 'failed'
  /** In words for the user. */
  problem: string
  /** What a later import of its round must bring to make up for it. */
  takenUpBy: 'allFiles' | 'anyFile' | 'anyImport'
  /** Where it is known which of its files are missing: their places. All of these are to come, and no others. */
  lacks?: string[]
  /** The order service knows that the import is over. */
  isReported: boolean
  /** So many files were refused by the server, which keeps the reasons. */
  refused?: number
  /** Staff have closed the notice. */
  isRead?: boolean
}

export type Step =
  | { step: 'sending'; hasArchive: boolean }
  /** The server has taken the form, and counts its files. */
  | { step: 'sent'; hasArchive: boolean }
  /** The files lie in cloud storage, and their round doesn't know yet. */
  | { step: 'uploaded'; addresses: string[]; paths?: string[]; lacks?: string[] }
  | { step: 'proven'; arrived: number; missing: number; lacks?: string[] }
  | { step: 'recorded'; arrived: number; failure?: Failed }
  | Failed
  | { step: 'done' }

export const failed = (
  problem: string,
  takenUpBy: Failed['takenUpBy'] = 'allFiles',
  lacks?: Failed['lacks'],
): Failed => ({ step: 'failed', problem, takenUpBy, lacks, isReported: false })
export const isOver = (state: Step) => state.step === 'done' || (state.step === 'failed' && state.isReported)
export const cancelled = failed('导入已取消，文件没有传完', 'anyImport')
const brokenOff = '导入中断，文件没有传完'

interface Surroundings {
  /** The step may have been taken already, without its answer arriving. */
  isRepeated: boolean
  /** So many photos the round lists, and since when: the service may still be filing cloud addresses without an answer. */
  listed?: { count: number; at: number }
  /** The page that sent it is gone. */
  isLeft: boolean
  /** Told which share of the files the server has counted. */
  onCounted: (share: number) => void
  signal: AbortSignal
}

export const pollEvery = ({ stage }: ImportBatch) => (stage === stages.exquisiteRepair.key ? 1000 : 500)

/**
 * For how long the count may stand still: where the server has taken the form, where nobody knows whether it has, and where
 * nobody sends it any more.
 */
export const patience = { sent: 600_000, sending: 20_000, left: 3000 }

export function shareOf({ count }: ImportBatch, { finishNum, imgNum }: ImportCounts, hasArchive: boolean) {
  return Math.min(1, (finishNum ?? 0) / ((hasArchive && imgNum) || count))
}

const isUnanswered = (result: CallResult<unknown>) => !result.ok && result.why !== 'refused'

async function awaitProof(
  batch: ImportBatch,
  { step, hasArchive }: Extract<Step, { step: 'sending' | 'sent' }>,
  { isLeft, onCounted, signal }: Surroundings,
): Promise<Step | undefined> {
  const longest = patience[isLeft && step === 'sending' ? 'left' : step]
  let last = { share: -1, at: 0 }
  while (!signal.aborted) {
    const counts = await loadCounts(batch.id, signal)
    if (isUnanswered(counts)) return undefined
    if (!counts.ok) return failed(counts.msg)
    const share = shareOf(batch, counts.data, hasArchive)
    onCounted(share)
    const missing = counts.data.errorNum ?? 0
    if (share === 1) return { step: 'proven', arrived: counts.data.finishNum! - missing, missing }
    if (share > last.share) last = { share, at: Date.now() }
    else if (Date.now() - last.at > longest) return failed(step === 'sent' ? '服务器没有完成文件校验' : brokenOff)
    await promiseTimeout(pollEvery(batch))
  }
  return undefined
}

function decoded(address: string) {
  try {
    return decodeURIComponent(address)
  } catch {
    return address // it has a % of its own
  }
}

async function register(
  batch: ImportBatch,
  { addresses, paths, lacks }: Extract<Step, { step: 'uploaded' }>,
  around: Surroundings,
): Promise<Step | undefined> {
  const known = new Set<string>()
  if (around.isRepeated) {
    const query = { ...roundKeyOf(batch.row), status: stages[batch.stage].photoStage }
    const listed = await loadStagePhotos(query, patiently)
    if (isUnanswered(listed)) return undefined
    // the service tells addresses encoded, and signed
    for (const photo of listed.ok ? listed.data.pictures : [])
      known.add(decoded(pictureOf(photo, 'full').split('?')[0]!))
    if (known.size !== around.listed?.count) around.listed = { count: known.size, at: Date.now() }
  }
  const isOpen = (_: string, place: number) => !known.has(decoded(addresses[place]!))
  const open = addresses.filter(isOpen)
  if (open.length) {
    if (around.listed && Date.now() - around.listed.at < patience.sending) return undefined
    around.listed = undefined
    const registered = await registerAddresses(batch, open, paths?.filter(isOpen))
    if (isUnanswered(registered)) return undefined
    if (!registered.ok) return failed(registered.msg)
  }
  return { step: 'proven', arrived: addresses.length, missing: batch.count - addresses.length, lacks }
}

/** The result of the stage went ahead of the files. If it didn't get through, it follows them now. */
async function record(
  batch: ImportBatch,
  { arrived, missing, lacks }: Extract<Step, { step: 'proven' }>,
): Promise<Step | undefined> {
  let failure: Failed | undefined
  if (missing) {
    const which = lacks ?? (await refusedFiles(batch, missing))
    failure = failed(`${missing}个文件导入失败，其余${arrived}个已导入`, 'anyFile', which)
    // what never reached cloud storage, no server has counted
    if (batch.way === 'direct') failure = { ...failure, isReported: true, refused: missing }
  } else await takeUpWhenArrived(batch).catch(console.error)
  if (!batch.isRecorded) {
    const saved = await saveResult(await sparingNewer(batch), patiently)
    if (isUnanswered(saved)) return undefined
    if (!saved.ok)
      failure ??= { ...failed(`文件已全部导入，但记录保存失败：${saved.msg}`, 'anyImport'), isReported: true }
  }
  if (arrived) await afterArrival(batch)
  return { step: 'recorded', arrived, failure }
}

async function log({ row, stage, kind, record, startedAt }: ImportBatch, arrived: number, isRepeated: boolean) {
  const entry = [stages[stage].photoStage, arrived, kind] as const
  if (isRepeated) {
    const found = await isImportLogged(row, record.uploadTime || formatDate(startedAt, momentPattern), entry)
    if (isUnanswered(found)) return false
    if (found.ok && found.data) return true
  }
  return !isUnanswered(await logImport(row, entry, { quiet: true }))
}

/** Takes one step. Undefined when no server answered: it is to be taken again later. */
export async function takeStep(batch: ImportBatch, state: Step, around: Surroundings): Promise<Step | undefined> {
  switch (state.step) {
    case 'sending':
    case 'sent':
      return batch.way === 'cloud' ? failed(brokenOff) : awaitProof(batch, state, around)
    case 'uploaded':
      return register(batch, state, around)
    case 'proven':
      return record(batch, state)
    case 'recorded':
      if (state.arrived && !(await log(batch, state.arrived, around.isRepeated))) return undefined
      return state.failure ?? { step: 'done' }
    case 'failed':
      return isUnanswered(await reportFailed(batch)) ? undefined : { ...state, isReported: true }
    case 'done':
      return state
  }
}
