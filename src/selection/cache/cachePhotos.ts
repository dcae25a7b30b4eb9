import { isCleared, pictureOf, type Photo } from '@/common/photos'
import type { DesktopHost, HostError } from '@/core/host'
import { fileNameOf, filesIn, sizes, type Folders, type Size } from './cachedPhotos'

export interface CacheProgress {
  total: number
  placed: number
  failed: number
  /** Why the disk takes nothing. */
  diskError: string
}

export const noProgress = (): CacheProgress => ({ total: 0, placed: 0, failed: 0, diskError: '' })
export const percentOf = ({ total, placed, failed }: CacheProgress) =>
  total ? Math.round(((placed + failed) * 100) / total) : 0

const atOnce = 8
/** After so many broken connections in a row the server counts as gone. */
const mostBreaks = 12

const notPermitted = '当前下载目录没有文件写入权限，请选择其他下载目录'
const diskFull = '当前磁盘空间不足,请选择其他磁盘缓存'
const diskErrors: Partial<Record<string, string>> = {
  ENOSPC: diskFull,
  EDQUOT: diskFull,
  EPERM: notPermitted,
  EACCES: notPermitted,
  EROFS: notPermitted,
}
/** The disk is broken, or was pulled out. No connection fails with these. */
const otherDiskCodes = new Set(['EIO', 'ENOENT', 'ENOTDIR', 'ENODEV'])

/** The files that a photo is cached as. One without a small preview is shown by its large one. */
function filesOf(photo: Photo) {
  const large = isCleared(photo) ? '' : pictureOf(photo, 'large')
  const small = large && pictureOf(photo, 'small')
  const addresses: Record<Size, string> = { large, small: small === large ? '' : small }
  return sizes.flatMap((size) => (addresses[size] ? { size, name: fileNameOf(photo), address: addresses[size] } : []))
}

/** Written beside its place and then moved there: half a file never counts as cached. */
async function fetchInto(host: DesktopHost, address: string, path: string) {
  const part = `${path}.${crypto.randomUUID().slice(0, 8)}.part`
  try {
    await host.downloadFile({ address: new URL(address, window.location.href).href, path: part }).finished
    await host.moveFile(part, path)
  } catch (error) {
    await host.removeFile(part).catch(() => undefined) // it may never have been made
    if (!(await host.exists(path))) throw error // else another window was quicker
  }
}

/** Fetches what isn't on the disk yet. A file that fails holds up no other. */
export async function cachePhotos(
  host: DesktopHost,
  folders: Folders,
  photos: readonly Photo[],
  report: (progress: CacheProgress) => void,
) {
  const wanted = photos.flatMap(filesOf)
  const present = { large: await filesIn(host, folders.large), small: await filesIn(host, folders.small) }
  const missing = wanted.filter(({ size, name }) => !present[size].has(name))
  const progress = { ...noProgress(), total: wanted.length, placed: wanted.length - missing.length }
  let breaks = 0

  async function work() {
    while (missing.length && !progress.diskError && breaks < mostBreaks) {
      const { size, name, address } = missing.shift()!
      try {
        await fetchInto(host, address, host.joinPath(folders[size], name))
        progress.placed++
        breaks = 0
      } catch (error) {
        console.warn(`${name} was not cached.`, error)
        const { code = '', message } = error as HostError
        progress.failed++
        progress.diskError ||= diskErrors[code] ?? (otherDiskCodes.has(code) ? message : '')
        breaks = code === 'HTTP' ? 0 : breaks + 1
      }
      report({ ...progress })
    }
  }

  if (missing.length) {
    report({ ...progress })
    await Promise.all(sizes.map((size) => host.makeFolder(folders[size]))).catch(
      ({ code = '', message }: HostError) => (progress.diskError = diskErrors[code] ?? message),
    )
    await Promise.all(Array.from({ length: atOnce }, work))
  }
  return { ...progress, failed: progress.total - progress.placed }
}
