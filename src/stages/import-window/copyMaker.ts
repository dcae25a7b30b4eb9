import { localValue } from '@/core/storage'
import type { Copies } from './copies.worker'

/** So many photos are worked at at once: the other processors are left to whoever sits at the computer. */
export const copyWorkers = Math.min(4, Math.max(1, Math.floor(navigator.hardwareConcurrency / 2) || 1))

const patience = 120_000
const restAfter = 5000

/** The paths of the photos in work. One that is still there at a start may be what the page died of. */
const inWork = localValue<string[]>('importCopiesInWork')

function copyIn(worker: Worker, photo: File) {
  return new Promise<Copies | undefined>((done) => {
    const listening = new AbortController()
    const timer = setTimeout(end, patience)
    function end(copies?: Copies) {
      clearTimeout(timer)
      listening.abort()
      done(copies)
    }
    worker.addEventListener('message', ({ data }: MessageEvent<Copies>) => end(data), listening)
    worker.addEventListener('error', () => end(), listening)
    worker.postMessage(photo)
  })
}

/** Makes copies in the order in which they are asked for. A photo whose copies fail is sent without. */
export function createCopyMaker() {
  const suspects = new Set(inWork.get())
  const working: string[] = []
  const idle: Worker[] = []
  const waiting: (() => void)[] = []
  let free = copyWorkers
  let resting: ReturnType<typeof setTimeout> | undefined
  const noteWork = () => inWork.set([...suspects, ...working])

  async function make(photo: File, path: string) {
    clearTimeout(resting)
    const worker = idle.pop() ?? new Worker(new URL('./copies.worker.ts', import.meta.url), { type: 'module' })
    working.push(path)
    noteWork()
    const copies = await copyIn(worker, photo)
    working.splice(working.indexOf(path), 1)
    noteWork()
    if (copies) idle.push(worker)
    else worker.terminate()
    if (!working.length) resting = setTimeout(() => idle.splice(0).forEach((one) => one.terminate()), restAfter)
    if (!copies?.sample) console.warn('压缩失败!', photo.name)
    return copies ?? {}
  }

  async function copiesOf(photo: File, path: string, signal: AbortSignal): Promise<Copies> {
    if (suspects.has(path)) return {}
    if (free) free--
    else await new Promise<void>((turn) => waiting.push(turn))
    try {
      return signal.aborted ? {} : await make(photo, path)
    } finally {
      const next = waiting.shift()
      if (next) next()
      else free++
    }
  }

  return {
    copiesOf,
    /** Not before all of a batch is sent: it begins anew after each death, and two such photos would take turns for ever. */
    forget(paths: string[]) {
      for (const path of paths) suspects.delete(path)
      noteWork()
    },
  }
}

export type CopyMaker = ReturnType<typeof createCopyMaker>
