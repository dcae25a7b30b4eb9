import type { DesktopHost } from '@/core/host'
import { addressOf, folderOf, archiveFiles } from './archiveFiles'
import type { ExportTask } from './downloads.api'
import { badLink, badSize } from './failures'

interface Wanted {
  task: ExportTask
  path: string
  unpacks: boolean
  /** The size that is told counts byte by byte. Otherwise it is near, or missing, and the archive itself is checked. */
  isExact: boolean
  signal: AbortSignal
  onProgress: (received: number) => void
}

const mebibytes = (bytes: number) => Math.round(bytes / 1024 ** 2)

/** Whether an archive of so many bytes can be the wanted one. */
function isOfSize(bytes: number, { task, isExact }: Wanted) {
  const size = Number(task.fileSize)
  return isExact ? bytes === size : !size || mebibytes(bytes) === mebibytes(size)
}

/** Brings an archive onto the disk, from wherever an earlier try got to, and checks or unpacks it. */
export async function fetchArchive(host: DesktopHost, files: ReturnType<typeof archiveFiles>, wanted: Wanted) {
  const { task, path, unpacks, isExact, signal, onProgress } = wanted
  const folder = folderOf(path)
  if ((await files.copyOf(path)) === folder) return // all was done but the record

  const size = Number(task.fileSize)
  if (isExact && !size) throw badSize()
  if (!size || (await files.sizeOf(path)) !== size) await transfer(host, wanted)
  const received = await files.sizeOf(path)
  if (!isOfSize(received, wanted)) throw badSize()
  signal.throwIfAborted()
  onProgress(received)
  await (unpacks && !(await host.exists(folder)) ? host.unpack({ path, folder }) : host.checkArchive(path))
}

async function transfer(host: DesktopHost, wanted: Wanted) {
  const { task, path, isExact, signal, onProgress } = wanted
  const address = addressOf(task)
  if (!address) throw badLink()
  signal.throwIfAborted()

  let isAnotherSize = false
  const running = host.downloadFile({ address, path, resume: true }, ({ received, total }) => {
    isAnotherSize ||= total > 0 ? !isOfSize(total, wanted) : isExact && received > Number(task.fileSize)
    if (isAnotherSize) running.cancel()
    else onProgress(received)
  })
  signal.addEventListener('abort', () => running.cancel())
  await running.finished.catch((error: unknown) => {
    throw isAnotherSize ? badSize() : error
  })
}
