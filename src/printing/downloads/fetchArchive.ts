import type { DesktopHost } from '@/core/host'
import { addressOf, folderOf, archiveFiles } from './archiveFiles'
import type { ExportTask } from './downloads.api'
import { badLink, badSize } from './failures'

interface Wanted {
  task: ExportTask
  path: string
  unpacks: boolean
  signal: AbortSignal
  onProgress: (received: number) => void
}

/** Brings an archive onto the disk, from wherever an earlier try got to, and checks or unpacks it. */
export async function fetchArchive(host: DesktopHost, files: ReturnType<typeof archiveFiles>, wanted: Wanted) {
  const { task, path, unpacks, signal, onProgress } = wanted
  const folder = folderOf(path)
  if ((await files.copyOf(path)) === folder) return // all was done but the record

  const size = Number(task.fileSize)
  if (!(size > 0)) throw badSize()
  if ((await files.sizeOf(path)) < size) await transfer(host, wanted, size)
  if ((await files.sizeOf(path)) !== size) throw badSize()
  signal.throwIfAborted()
  onProgress(size)
  await (unpacks && !(await host.exists(folder)) ? host.unpack({ path, folder }) : host.checkArchive(path))
}

async function transfer(host: DesktopHost, { task, path, signal, onProgress }: Wanted, size: number) {
  const address = addressOf(task)
  if (!address) throw badLink()
  signal.throwIfAborted()

  let isAnotherSize = false
  const running = host.downloadFile({ address, path, resume: true }, ({ received, total }) => {
    isAnotherSize ||= received > size || (total > 0 && total !== size)
    if (isAnotherSize) running.cancel()
    else onProgress(received)
  })
  signal.addEventListener('abort', () => running.cancel())
  await running.finished.catch((error: unknown) => {
    throw isAnotherSize ? badSize() : error
  })
}
