import { promiseTimeout } from '@vueuse/core'
import { openImportWindow } from '@/common/imports/imports'
import { desktopHost } from '@/core/host'
import type { ImportBatch } from '../batch/importBatch'
import { unfinishedImports } from '../batch/unfinishedImports'
import { describe, type ChosenFile } from '../choice/fileRules'
import { putHandOver, queueOf, removeHandOver } from './windowKeys'

/** When the window is opened anew, and when the list gives up. */
const handOverPatience = { ring: 3000, answer: 10_000 }

const describeAll = (files: ChosenFile[]) =>
  Promise.all(files.map(async (chosen) => describe(chosen, await desktopHost()!.pathOf(chosen.file), Date.now())))

/** Gives a batch to the import window, one at a time. True only when that has written it down. */
export async function handOver(batch: ImportBatch, files: ChosenFile[]): Promise<boolean> {
  const described = await describeAll(files)
  let stopListening!: () => void
  const answer = new Promise<true>((answered) => {
    stopListening = queueOf(batch.stage, batch.header).onChange((queue = []) => {
      if (queue.some(({ uploadRecordId }) => uploadRecordId === batch.id)) answered(true)
    })
  })
  // a window that starts looks for what waits for it
  const ringing = setTimeout(() => void openImportWindow().catch(console.error), handOverPatience.ring)
  try {
    putHandOver(batch, described)
    if (await Promise.race([answer, promiseTimeout(handOverPatience.answer)])) return true
  } finally {
    clearTimeout(ringing)
    stopListening()
    removeHandOver(batch.stage)
  }
  // it may have died between writing and answering: then its next start sends the batch
  return (await unfinishedImports(batch.header).find(batch.id)) !== undefined
}
