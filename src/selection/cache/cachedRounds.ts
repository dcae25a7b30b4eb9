import dayjs from 'dayjs'
import { cacheRoot } from '@/common/photos/photoCache'
import type { DesktopHost } from '@/core/host'
import { filesIn } from './cachedPhotos'

export interface CachedRound {
  day: string
  arrangeNum: string
  changed: string
}

/** What lies in the cache, the newest first. What can't be read is left out. */
export async function cachedRounds(host: DesktopHost, cacheFolder: string) {
  if (!cacheFolder) return []
  const root = cacheRoot(host, cacheFolder)
  const found: CachedRound[] = []
  for (const day of await filesIn(host, root)) {
    for (const arrangeNum of await filesIn(host, host.joinPath(root, day))) {
      const entry = await host.stat(host.joinPath(root, day, arrangeNum)).catch(() => undefined)
      if (entry && !entry.isFile)
        found.push({ day, arrangeNum, changed: dayjs(entry.mtimeMs).format('YYYY-MM-DD HH:mm:ss') })
    }
  }
  return found.toSorted((one, other) => other.changed.localeCompare(one.changed))
}
