import type { DesktopHost } from '@/core/host'
import type { ExportTask } from './downloads.api'

// Names, addresses and recorded paths come from the server: none of them may lead out of the download folder.

const withoutZip = (name: string | null) => (name ?? '').replace(/\.zip$/i, '')

export const shownName = ({ zipName }: ExportTask) => withoutZip(zipName)

/** Where a zip is unpacked. */
export const folderOf = withoutZip

/** A name that is one step on every system, and no device of Windows. */
const cleaned = (name: string) =>
  name
    .replaceAll(/[\\/<>:"|?*\p{Cc}]/gu, '_')
    .replaceAll(/^[. ]+|[. ]+$/g, '')
    .replace(/^(con|prn|aux|nul|com\d|lpt\d)(?=\.|$)/i, '_$1') || '导出文件'

/** Undefined unless it is one of the web. Some servers encode their addresses, others don't. */
export function addressOf({ downloadUrl }: ExportTask) {
  const address = downloadUrl?.replaceAll(/%(?![\da-f]{2})/gi, '%25')
  if (!address || !URL.canParse(address, location.href)) return undefined
  const { protocol, href } = new URL(address, location.href)
  return /^https?:$/.test(protocol) ? href : undefined
}

export function sizeText(bytes: number | null) {
  if (!bytes) return ''
  return bytes < 1024 ** 3 ? `${(bytes / 1024 ** 2).toFixed(2)}MB` : `${(bytes / 1024 ** 3).toFixed(2)}GB`
}

/** The archives in the download folder, which may change. */
export function archiveFiles(host: DesktopHost, folder: () => string) {
  const pathFor = (name: string) => host.joinPath(folder(), `${name}.zip`)

  async function remove(path: string) {
    const { isFile, isLink } = await host.stat(path)
    if (isFile || isLink) return host.removeFile(path)
    for (const name of await host.list(path)) await remove(host.joinPath(path, name))
    await host.removeFolder(path)
  }

  /** The zip, else the folder that was made of it, else nothing. */
  async function copyOf(path: string) {
    if (await host.exists(path)) return path
    return (await host.exists(folderOf(path))) ? folderOf(path) : undefined
  }

  return {
    remove,
    copyOf,
    /** Whether a recorded path is one that could have been chosen here. */
    holds: (path: string) => folder() !== '' && path === pathFor(cleaned(withoutZip(path.split(/[\\/]/).at(-1)!))),
    sizeOf: (path: string) =>
      host.stat(path).then(
        ({ size }) => size,
        () => 0,
      ),
    /** Offers "name.zip", "name(1).zip" and so on, those of which nothing is on the disk, until one is taken. */
    async offerPaths(task: ExportTask, take: (path: string) => boolean) {
      for (let number = 0; ; number++) {
        const path = pathFor(cleaned(shownName(task)) + (number ? `(${number})` : ''))
        if (!(await copyOf(path)) && take(path)) return
      }
    },
  }
}
