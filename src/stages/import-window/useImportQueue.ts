import { computed, onScopeDispose, watch } from 'vue'
import {
  failedCount,
  failedImport,
  handedFiles,
  importStages,
  runningCount,
  stopAnswer,
  stopRequest,
  userKeyOf,
  type ImportStage,
} from '@/common/imports/imports'
import { signedInUser } from '@/common/session'
import type { Stored } from '@/core/storage'
import { failuresForgotten } from '../imports/ending/failedImports'
import { findHandOver, queueOf } from '../imports/sending/windowKeys'
import { createImportQueue } from './importQueue'
import { canRetry, entryOf, type QueuedBatch } from './queuedBatch'

const setCount = (key: Stored<number>, count: number) => (count ? key.set(count) : key.remove())

/** The queue of whoever is signed in, joined to the main window by the local store. */
export function useImportQueue() {
  const user = signedInUser()
  const closing = new AbortController()
  const closed = closing.signal
  const queue = createImportQueue(user, closed)
  const { batches } = queue
  onScopeDispose(() => closing.abort())

  const entries = computed(() =>
    importStages.flatMap((stage) =>
      batches
        .filter((batch) => batch.stage === stage)
        .sort((one, other) => one.state.since - other.state.since)
        .map((batch) => ({ batch, entry: entryOf(batch) })),
    ),
  )

  function publish() {
    for (const stage of importStages) {
      const own = entries.value.map(({ entry }) => entry).filter(({ process }) => process === stage)
      if (own.length) queueOf(stage, user).set(own)
      else queueOf(stage, user).remove()
    }
    setCount(runningCount(user), batches.filter(({ isRunning }) => isRunning).length)
    setCount(failedCount(user), batches.filter(({ state }) => state.step === 'failed').length)
  }

  async function takeOver(stage: ImportStage) {
    const handed = findHandOver(stage, user)
    // without an answer the list says that nothing was imported
    if (handed) await queue.add(handed.batch, handed.files).catch(console.error)
  }

  async function stop() {
    await queue.stop()
    publish()
    stopRequest.remove()
    stopAnswer.set(1)
  }

  async function serve() {
    stopRequest.remove()
    runningCount(user).remove()
    await queue.restore()
    if (closed.aborted) return
    const endings = [
      watch(entries, publish, { immediate: true }),
      stopRequest.onChange((isAsked) => isAsked && void stop()),
      failuresForgotten.onChange(() => void queue.dropForgotten().catch(console.error)),
      ...importStages.map((stage) => handedFiles[stage].onChange(() => void takeOver(stage))),
    ]
    for (const stage of importStages) void takeOver(stage)
    await new Promise((ended) => closed.addEventListener('abort', ended))
    for (const end of endings) end()
    runningCount(user).remove()
  }
  // one page works a queue; one that dies lets go at once
  navigator.locks
    .request(`import-window${userKeyOf(user)}`, { signal: closed }, serve)
    .catch((error: unknown) => closed.aborted || console.error(error))

  return {
    /** What runs comes first, what is done last. */
    rows: computed(() => entries.value.toSorted((one, other) => other.entry.status - one.entry.status)),
    hasRetries: computed(() => batches.some(canRetry)),
    retry: queue.retry,
    retryAll: () => Promise.all(entries.value.map(({ batch }) => queue.retry(batch))),
    /** In the main window. */
    showFailures: ({ id }: QueuedBatch) => failedImport.set(String(id)),
  }
}
