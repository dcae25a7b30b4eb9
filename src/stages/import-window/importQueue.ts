import { promiseTimeout } from '@vueuse/core'
import { shallowReactive } from 'vue'
import type { ImportFile, ImportStage } from '@/common/imports/imports'
import { isSamePlace, userInfo, type UserInfo } from '@/common/session'
import { afterArrival, reportFailed, type ImportBatch } from '../imports/batch/importBatch'
import { unfinishedImports } from '../imports/batch/unfinishedImports'
import { refusedFiles } from '../imports/ending/failedImports'
import { sparingNewer } from '../stage-record/newerStaff'
import { loadServerLoad } from './importWindow.api'
import { canRetry, type QueuedBatch, type QueueState } from './queuedBatch'
import { sendBatch } from './sendBatch'

/** An image server takes so many imports at once, pinned ones included. */
const mostImports = 7
export const queuePatience = { admission: 3000, standstill: 1_200_000 }
const stopped = '导入已停止'

const aborted = (signal: AbortSignal) =>
  new Promise<never>((_, fail) => signal.addEventListener('abort', () => fail(signal.reason)))

/** A user's batches. The stages go side by side, the batches of each one after the other. */
export function createImportQueue(user: UserInfo, closed: AbortSignal) {
  const store = unfinishedImports<QueueState>(user)
  const batches = shallowReactive<QueuedBatch[]>([])
  const runs = new Map<ImportStage, { stopping: AbortController; ended: Promise<void> }>()

  /** Requests carry the session of whoever is signed in. */
  const mayWork = () => !closed.aborted && isSamePlace(userInfo(), user)
  const waitingOf = (stage: ImportStage) =>
    batches
      .filter((batch) => batch.stage === stage && batch.state.step === 'waiting')
      .sort((one, other) => one.state.since - other.state.since)

  /** A state that can't be written down means a repetition after a death, which does no harm. */
  function note(batch: QueuedBatch, state: QueueState) {
    batch.state = state
    return (state.step === 'done' ? store.remove(batch) : store.setState(batch.id, state)).catch(console.error)
  }

  async function report(batch: QueuedBatch) {
    const { state } = batch
    const reported = await reportFailed(batch)
    if ((reported.ok || reported.why === 'refused') && batch.state === state)
      await note(batch, { ...state, isReported: true })
  }

  async function fail(batch: QueuedBatch, problem: string) {
    batch.isRunning = false
    await note(batch, {
      ...batch.state,
      step: 'failed',
      problem,
      takenUpBy: 'allFiles',
      lacks: undefined,
      isReported: false,
    })
    void report(batch)
  }

  /** The batch that the server has room for: a pinned one, else the first. */
  async function admit(waiting: QueuedBatch[], signal: AbortSignal) {
    const load = await loadServerLoad(waiting[0]!, signal)
    if (!load.ok || !load.data) return undefined
    const pinned = load.data.topRecords ?? []
    const own = pinned.map(({ id }) => waiting.find((batch) => batch.id === id)).find(Boolean)
    return own ?? (load.data.count + pinned.length < mostImports ? waiting[0] : undefined)
  }

  async function send(batch: QueuedBatch, stopping: AbortSignal) {
    const ending = new AbortController()
    const signal = AbortSignal.any([stopping, ending.signal])
    let watchdog: ReturnType<typeof setTimeout> | undefined
    function onProgress() {
      clearTimeout(watchdog)
      if (!signal.aborted) watchdog = setTimeout(() => ending.abort('导入长时间没有进展'), queuePatience.standstill)
    }
    onProgress()
    Object.assign(batch, { isRunning: true, sent: 0 })
    const sending = sendBatch(batch, {
      signal,
      onProgress,
      onSent(count) {
        if (!signal.aborted) batch.sent = count
      },
      wasSent: batch.state.wasSent === true,
      async beforeSync() {
        signal.throwIfAborted()
        await note(batch, { ...batch.state, wasSent: true })
        return sparingNewer(batch)
      },
    })
    const outcome = await Promise.race([sending, aborted(signal)]).catch((error: unknown) => {
      if (!signal.aborted) console.error(error)
      return { problem: signal.aborted ? String(signal.reason) : '无法读取本机保存的导入记录' }
    })
    ending.abort()
    clearTimeout(watchdog)

    if ('problem' in outcome) {
      // its owner has left without stopping it: it goes on when they are back
      if (mayWork()) await fail(batch, outcome.problem)
      batch.isRunning = false
      return
    }
    if (outcome.successNumber) await afterArrival(batch)
    const problem = outcome.failNumber ? outcome.errorMsg || `${outcome.failNumber}个文件导入失败` : ''
    await note(batch, {
      ...batch.state,
      step: problem ? 'failed' : 'done',
      verdict: outcome,
      problem,
      takenUpBy: 'anyFile',
      lacks: outcome.failNumber ? await refusedFiles(batch, outcome.failNumber) : undefined,
    })
    batch.isRunning = false
  }

  async function work(stage: ImportStage, signal: AbortSignal) {
    while (!signal.aborted && mayWork() && waitingOf(stage).length) {
      const admitted = await admit(waitingOf(stage), signal)
      if (signal.aborted || !mayWork()) break
      if (admitted) await send(admitted, signal)
      else await Promise.race([promiseTimeout(queuePatience.admission), aborted(signal)]).catch(() => 'stopped')
    }
  }

  function start(stage: ImportStage) {
    if (runs.has(stage) || !mayWork() || !waitingOf(stage).length) return
    const stopping = new AbortController()
    const working = work(stage, AbortSignal.any([stopping.signal, closed])).catch(console.error)
    runs.set(stage, { stopping, ended: working.finally(() => runs.delete(stage)) })
  }

  /** Failures that staff have taken up anew in a list are no longer written down. */
  async function dropForgotten() {
    const known = new Set((await store.all()).map(({ id }) => id))
    for (const batch of batches.filter(({ id, state }) => state.step === 'failed' && !known.has(id)))
      batches.splice(batches.indexOf(batch), 1)
  }

  return {
    batches,
    dropForgotten,

    /** Takes up what an earlier page has left. */
    async restore() {
      const left = (await store.all()).filter(({ way }) => way === 'window')
      await Promise.all(left.filter(({ state }) => state.verdict).map(store.remove))
      batches.push(...left.filter(({ state }) => !state.verdict).map((batch) => shallowReactive(batch)))
      for (const batch of batches) {
        if (canRetry(batch) && !batch.state.isReported) void report(batch)
        start(batch.stage)
      }
    },

    /** The batch is in the queue only when it is written down. */
    async add(batch: ImportBatch, files: ImportFile[]) {
      const isKnown = () => batches.some(({ id }) => id === batch.id)
      if (isKnown()) return
      const state: QueueState = { step: 'waiting', since: batch.startedAt }
      await store.add(batch, files, state)
      if (!isKnown()) batches.push(shallowReactive({ ...batch, state }))
      start(batch.stage)
    },

    /** At the end of its stage's queue, from its first file. */
    async retry(batch: QueuedBatch) {
      if (!canRetry(batch)) return
      batch.sent = 0
      await note(batch, { step: 'waiting', since: Date.now(), wasSent: batch.state.wasSent })
      start(batch.stage)
    },

    /** Fails the batch that each stage is at. Those behind it wait for the next start. */
    stop: () =>
      Promise.all(
        [...runs].map(async ([stage, { stopping, ended }]) => {
          const waiting = waitingOf(stage)
          const current = waiting.find(({ isRunning }) => isRunning) ?? waiting[0]
          stopping.abort(stopped)
          await ended
          if (current?.state.step === 'waiting') await fail(current, stopped)
        }),
      ),
  }
}
