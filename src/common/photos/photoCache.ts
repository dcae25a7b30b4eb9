import type { DesktopHost, FileStat } from '@/core/host'

const day = 86_400_000
/** The longest wait that a timer takes; a longer one would fire at once. */
const longestWait = 2 ** 31 - 1

/** Where this computer caches the photos of selections, and for how many days. */
export interface CacheSettings {
  address: string
  cacheClearTime: number | string
}

export const cacheSettingsFile = (host: DesktopHost) => host.joinPath(host.homeFolder, 'cache-log.js')

/** The part of the chosen folder that is the cache's own. */
export const cacheRoot = (host: DesktopHost, address: string) => host.joinPath(address, 'kestrow')

export async function readCacheSettings(host: DesktopHost) {
  const file = cacheSettingsFile(host)
  return (await host.exists(file)) ? (JSON.parse((await host.readText(file)).trim()) as CacheSettings) : undefined
}

/** Deletes what has outlived its days in the local cache of selection photos. */
export function createPhotoCacheSweeper(host: DesktopHost) {
  let folder = ''
  let daysKept = 3
  let timer: ReturnType<typeof setTimeout> | undefined

  function stop() {
    clearTimeout(timer)
    timer = undefined
  }

  /** Reads where the cache is and starts sweeping; without settings or folder the sweeper stays idle. */
  async function restart() {
    stop()
    try {
      const saved = await readCacheSettings(host)
      if (!saved) return
      folder = cacheRoot(host, saved.address)
      daysKept = Number(saved.cacheClearTime)
      if (daysKept > 0 && (await host.exists(folder))) sweepFromNowOn()
    } catch (error) {
      console.error('选片缓存清理未启动', error)
    }
  }

  function sweepFromNowOn() {
    void sweep()
    const midnight = new Date().setHours(0, 0, 0) + day
    wait(midnight, sweepLater)
  }

  function sweepLater() {
    wait(Date.now() + daysKept * day, () => {
      void sweep()
      sweepLater()
    })
  }

  function wait(until: number, then: () => void) {
    const left = until - Date.now()
    stop() // settings saved twice at once start twice
    timer = setTimeout(() => (left > longestWait ? wait(until, then) : then()), Math.min(left, longestWait))
  }

  async function sweep() {
    const now = Date.now()
    try {
      if ((await host.stat(folder)).isLink) return
      for (const name of await host.list(folder)) {
        const entry = host.joinPath(folder, name)
        const stat = await host.stat(entry).catch(() => undefined) // another window may have swept it
        if (stat && now - stat.mtimeMs >= daysKept * day) await remove(entry, stat).catch(console.error)
      }
    } catch (error) {
      console.error('选片缓存清理中断，下次继续', error)
    }
  }

  /** What lies behind a link isn't the cache's: it may be the originals. */
  async function remove(path: string, { isFile, isLink }: FileStat) {
    if (isFile || isLink) return host.removeFile(path)
    await emptyFolder(path)
    await host.removeFolder(path)
  }

  async function emptyFolder(path: string) {
    for (const name of await host.list(path)) {
      const entry = host.joinPath(path, name)
      await remove(entry, await host.stat(entry))
    }
  }

  return { restart, stop }
}
