import { computed, ref, shallowRef } from 'vue'
import type { Photo } from '@/common/photos'
import { toast } from '@/core/feedback'
import { desktopHost } from '@/core/host'
import { cachedPhotos, foldersOf, type Folders } from './cachedPhotos'
import { cachePhotos, noProgress } from './cachePhotos'
import { findCacheFolder, isCacheOn } from './cacheSettings'

/**
 * Shows a selection window's photos from this computer's disk where they lie there. With `cachesFirst` the window
 * fetches them all before it shows any.
 */
export function useWindowCache(arrangeNum: string, cachesFirst: boolean) {
  const host = desktopHost()
  const progress = shallowRef(noProgress())
  const isWaiting = ref(false)

  async function findFolders() {
    if (!host) return undefined
    const [isOn, { folder, obstacle = '' }] = await Promise.all([isCacheOn(), findCacheFolder(host)])
    if (isOn && cachesFirst) progress.value = { ...noProgress(), diskError: obstacle }
    return isOn && folder ? foldersOf(host, folder, arrangeNum) : undefined
  }
  const finding = findFolders()
  let pointing: ReturnType<typeof cachedPhotos> | undefined
  // the folders are read while the first list is on its way
  void finding.then((folders) => {
    if (folders && !cachesFirst) pointing = cachedPhotos(host!, folders)
  })

  /** Each photo is tried once: one that the server lacks mustn't hold up every reload. */
  const tried = new Set<string>()
  async function fetchNew(folders: Folders, photos: Photo[]) {
    const isFirst = !tried.size
    const untried = photos.filter(({ key }) => !tried.has(key))
    if (!untried.length) return
    for (const { key } of untried) tried.add(key)
    // what is imported while the customer selects doesn't stop them
    if (!isFirst) return void cachePhotos(host!, folders, untried, () => {}).then(() => (pointing = undefined))

    progress.value = await cachePhotos(host!, folders, untried, (now) => {
      progress.value = now
      isWaiting.value = true
    })
    pointing = undefined
    isWaiting.value = false
    const { failed, diskError } = progress.value
    if (failed && !diskError) toast.warning(`${failed}个文件缓存失败，将从图片服务器读取`)
  }

  async function prepare(photos: Photo[], { kind }: { kind: string }) {
    const folders = await finding
    if (!folders) return photos
    if (cachesFirst && kind === 'all') await fetchNew(folders, photos)
    return photos.map(await (pointing ??= cachedPhotos(host!, folders)))
  }

  return { prepare, progress, isBlocking: computed(() => isWaiting.value || progress.value.diskError !== '') }
}
