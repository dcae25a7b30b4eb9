import type { DesktopHost, FileStat } from '@/core/host'

const day = 86_400_000
/** The longest wait that a timer takes; a longer one would fire at once. */
const longestWait = 2 ** 31 - 1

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
      const settingsFile = host.joinPath(host.homeFolder, 'cache-log.js')
      if (!(await host.exists(settingsFile))) return
      const saved = JSON.parse(await host.readText(settingsFile)) as {
        address: string
        cacheClearTime: number | string
      }
      folder = host.joinPath(saved.address, 'kestrow')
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
        if (stat && now - stat.mtimeMs >= daysKept * day) await remove(entry, stat)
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
