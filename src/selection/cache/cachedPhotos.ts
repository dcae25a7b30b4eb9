import dayjs from 'dayjs'
import type { Photo } from '@/common/photos'
import { cacheRoot } from '@/common/photos/photoCache'
import type { DesktopHost } from '@/core/host'

export const sizes = ['large', 'small'] as const
export type Size = (typeof sizes)[number]
export type Folders = Record<Size, string>

/** Names come from outside, and must not lead out of their folder. */
const plainName = (name: string) => name.replace(/[\\/:*?"<>|\p{Cc}]/gu, '_').replace(/^\.+|[. ]+$/g, '_')

/** Where a round is cached today. Films lie among the large previews. */
export function foldersOf(host: DesktopHost, cacheFolder: string, arrangeNum: string): Folders {
  const folder = host.joinPath(cacheRoot(host, cacheFolder), dayjs().format('YYYY-M-D'), plainName(arrangeNum))
  return { large: host.joinPath(folder, 'thumUrl1'), small: host.joinPath(folder, 'thumUrl2') }
}

/**
 * Two cameras give the same names, so the id comes first. It is that of the imported photo, which is known before the
 * selection has made its copies. A photo that was replaced since has another file.
 */
export function fileNameOf(photo: Photo) {
  const id = (photo.kind === 'img' ? photo.byImgId : photo.byVideoIds) || photo.id
  return plainName([id, photo.version, photo.name.slice(-60)].filter(Boolean).join('-'))
}

export const filesIn = async (host: DesktopHost, folder: string) => new Set(await host.list(folder).catch(() => []))

/** Looks once at what is cached of a round, and gives the function that points photos at it. */
export async function cachedPhotos(host: DesktopHost, folders: Folders) {
  async function lookInto(folder: string) {
    const files = await filesIn(host, folder)
    const address = files.size ? await host.localAddress(folder).catch(() => '') : ''
    return (name: string) => (address && files.has(name) ? address + encodeURIComponent(name) : undefined)
  }
  const [largeOf, smallOf] = await Promise.all([lookInto(folders.large), lookInto(folders.small)])

  return (photo: Photo): Photo => {
    const name = fileNameOf(photo)
    const large = largeOf(name)
    const small = smallOf(name) ?? large
    return small ? { ...photo, cached: { large, small } } : photo
  }
}
