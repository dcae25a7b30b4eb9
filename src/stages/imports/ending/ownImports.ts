/*
 * The imports that this window sends itself, directly or to cloud storage: written down, queued by stage, sent, and then
 * brought to their end step by step. A page works on an import only while it holds its lock.
 */
import { createEventHook, promiseTimeout } from '@vueuse/core'
import { refusedUploads, userKeyOf, type ImportStage } from '@/common/imports/imports'
import { signedInUser } from '@/common/session'
import { sparingNewer } from '../../stage-record/newerStaff'
import { saveResult, type ImportBatch } from '../batch/importBatch'
import { unfinishedImports, type Unfinished } from '../batch/unfinishedImports'
import { describe, isArchive, type ChosenFile } from '../choice/fileRules'
import { uploadRowOf } from '../sending/uploadRow'
import { isOwnerHere, isSettled, onOwnerGone, tellFailure } from './failedImports'
import { cancelled, failed, isOver, takeStep, type Step } from './steps'

/** Sends the files of a batch, and says at which step that leaves it. */
export type Transfer = (
  batch: ImportBatch,
  files: ChosenFile[],
  watching: { signal: AbortSignal; onSent: (share: number) => void; onCounted: (share: number) => void },
) => Promise<Step>

/** `unknown`: no server answers for now; the import is followed until one does. */
export type Outcome = 'done' | 'failed' | 'unknown'

/** An import has changed what the list of its stage shows. */
export const importEnded = createEventHook<ImportBatch>()
/** So has the result of the stage, which goes ahead of the files. */
export const resultSaved = createEventHook<ImportBatch>()

const askAgainAfter = 2000
/** The stage's result goes ahead of the files, but a server that doesn't answer holds them up no longer. */
const longestSave = 10_000
const keptFor = 30 * 86_400_000

const storeOf = ({ header }: ImportBatch) => unfinishedImports<Step>(header)

/** Gives the way to let go of it; nothing when it is held already. A page that dies lets go at once. */
const takeLock = ({ header, id }: ImportBatch) =>
  new Promise<(() => void) | undefined>((taken, refused) => {
    navigator.locks
      .request(`import${userKeyOf(header)}-${id}`, { ifAvailable: true }, (lock) =>
        lock ? new Promise<void>((letGo) => taken(letGo)) : taken(undefined),
      )
      .catch(refused)
  })

/** A step that can't be written down is taken again after a death, which does no harm. */
const note = (batch: ImportBatch, state: Step) =>
  (state.step === 'done' ? storeOf(batch).remove(batch) : storeOf(batch).setState(batch.id, state)).catch(console.error)

/** Goes from a step to the end. Answers as soon as there is something to say, and holds the lock for as long as it works. */
function conclude(
  batch: ImportBatch,
  first: Step,
  letGo: () => void,
  { signal, isRepeated }: { signal: AbortSignal; isRepeated: boolean },
) {
  const row = uploadRowOf(batch)
  const around = { signal, isRepeated, isLeft: isRepeated, onCounted: row.showCounted }

  async function work(answer: (outcome: Outcome) => void) {
    let state = first
    let isTold = false
    while (isOwnerHere(batch)) {
      if (state.step === 'failed' && !isTold) {
        isTold = true
        row.show({ state: 'failed', problem: state.problem, refusedIn: state.refused ? batch.id : undefined })
        if (!state.isRead) await tellFailure({ ...batch, state })
        if (state.refused && first.step !== 'failed') void refusedUploads.trigger(batch.id)
      }
      if (isOver(state)) break
      const next = await takeStep(batch, state, around)
      around.isRepeated = !next
      if (next) {
        state = next
        await note(batch, state)
        continue
      }
      if (!isTold) row.show({ state: 'unknown' })
      answer(isTold ? 'failed' : 'unknown')
      await promiseTimeout(askAgainAfter)
      around.signal = new AbortController().signal // whoever stopped the waiting has had their answer
    }
    if (state.step === 'done')
      row.show({ state: 'done', percent: 100, validPercent: 100, uploadSuccessNum: batch.count })
    void importEnded.trigger(batch)
    answer(state.step === 'done' || state.step === 'failed' ? state.step : 'unknown')
  }
  return new Promise<Outcome>((answer, fail) => void work(answer).catch(fail).finally(letGo))
}

function crashed(error: unknown) {
  console.error(error)
  return failed('导入意外中断')
}

/** The last batch of each stage: they go one after the other. */
const queues = new Map<ImportStage, Promise<unknown>>()

/** Writes a batch down and queues it. Rejects when it can't be written down; nothing is sent then. */
export async function beginOwnImport(
  batch: ImportBatch,
  files: ChosenFile[],
  send: Transfer,
  onWritten: () => Promise<void>,
) {
  const letGo = (await takeLock(batch)) ?? (() => {})
  const written = files.map((chosen) => describe(chosen, '', batch.startedAt))
  await storeOf(batch)
    .add(batch, written, { step: 'sending', hasArchive: files.some(isArchive) })
    .catch((error: unknown) => {
      letGo()
      throw error
    })
  await onWritten()

  const row = uploadRowOf(batch)
  const stopping = new AbortController()
  const { signal } = stopping
  const ahead = queues.get(batch.stage)

  async function saveRecord() {
    batch.isRecorded = (await saveResult(await sparingNewer(batch, { tells: true }))).ok
    void resultSaved.trigger(batch)
  }
  async function run() {
    await Promise.race([saveRecord().catch(console.error), promiseTimeout(longestSave)])
    await Promise.race([ahead, new Promise((stopped) => signal.addEventListener('abort', stopped))])
    row.show({ state: 'running' })
    const watching = { signal, onSent: row.showSent, onCounted: row.showCounted }
    const state = signal.aborted ? cancelled : await send(batch, files, watching).catch(crashed)
    await note(batch, state)
    return conclude(batch, state, letGo, { signal, isRepeated: false })
  }
  row.show({ state: 'waiting' })
  // nothing is sent in another's name
  const stopWatching = onOwnerGone(batch, () => stopping.abort())
  const ended = run().finally(stopWatching).finally(row.release)
  async function stop() {
    stopping.abort()
    await ended
  }
  row.hold(stop)
  queues.set(batch.stage, Promise.allSettled([ahead, ended]))
  return { ended, stop }
}

const recoveries = new Set<Promise<unknown>>()

async function recover(found: Unfinished<Step>) {
  const letGo = await takeLock(found)
  if (!letGo) return
  // whoever had the lock may have gone on since it was read
  const batch = await storeOf(found).find(found.id).catch(console.error)
  if (batch && isOver(batch.state) && Date.now() - batch.startedAt > keptFor) await note(batch, { step: 'done' })
  else if (batch && !isSettled(batch)) {
    uploadRowOf(batch).show({ state: 'running' })
    return void (await conclude(batch, batch.state, letGo, { signal: new AbortController().signal, isRepeated: true }))
  }
  letGo()
}

/** Takes up the user's imports that a dead page has left. Ends when it is known of each how it stands, as far as that can be. */
export async function recoverImports() {
  const left = await unfinishedImports<Step>(signedInUser()).all()
  // oldest first: what became of a batch bears on the next
  const recovery = (async () => {
    for (const batch of left) if (batch.way !== 'window') await recover(batch)
  })()
  recoveries.add(recovery)
  await Promise.all(recoveries).finally(() => recoveries.delete(recovery))
}
