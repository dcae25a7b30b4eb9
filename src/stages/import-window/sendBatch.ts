import { loadCounts, type ImportBatch } from '../imports/batch/importBatch'
import { countedVerdict, reportStart, syncBatch, type Verdict } from './importWindow.api'
import { problemOf, sendFiles, type Sending } from './sendFiles'

interface Steps extends Sending {
  /** All files were sent before, and it isn't known what became of the sync. */
  wasSent: boolean
  /** Writes that down, and gives the batch with the result that is to be saved now. */
  beforeSync: () => Promise<ImportBatch>
}

const closedState = 3

/** From the first file to the server's verdict; or why there is none. */
export async function sendBatch(batch: ImportBatch, steps: Steps): Promise<Verdict | { problem: string }> {
  let hasArrived = false
  if (steps.wasSent) {
    const counts = await loadCounts(batch.id)
    if (!counts.ok) return { problem: problemOf(counts) }
    // a server that tells no count has taken each of them
    hasArrived = (counts.data.finishNum ?? batch.count) >= batch.count
    // only its sync closes an import of photos
    if (hasArrived && batch.media === 'photos' && counts.data.importStatus === closedState)
      return countedVerdict(batch, counts.data)
  }
  if (!hasArrived) {
    await reportStart(batch)
    const problem = await sendFiles(batch, steps)
    if (problem) return { problem }
  }
  steps.onSent(batch.count)
  const toSync = await steps.beforeSync()
  steps.signal.throwIfAborted()
  const synced = await syncBatch(toSync, steps)
  return synced.ok ? synced.data : { problem: problemOf(synced) }
}
