import { erpApi } from '@/common/apis'
import { readCacheSettings, cacheSettingsFile, type CacheSettings } from '@/common/photos/photoCache'
import { bus } from '@/core/bus'
import { toast } from '@/core/feedback'
import type { DesktopHost } from '@/core/host'

/** The store's switch. It counts as on while the service doesn't say otherwise. */
export async function isCacheOn() {
  const result = await erpApi.get<{ cacheStatus?: number | null } | null>(
    '/sorvane/selectedFilm/getSelectCacheSetting',
    undefined,
    { quiet: true },
  )
  return !result.ok || result.data?.cacheStatus !== 0
}

export const switchCache = (isOn: boolean) =>
  erpApi.post('/sorvane/selectedFilm/saveSelectCacheSetting', { cacheStatus: Number(isOn) })

/** This computer's settings; a file that can't be read counts as none. */
export const knownCacheSettings = (host: DesktopHost) => readCacheSettings(host).catch(() => undefined)

export async function saveCacheSettings(host: DesktopHost, { address, cacheClearTime }: CacheSettings) {
  await host.writeText(cacheSettingsFile(host), JSON.stringify({ address, cacheClearTime }))
  bus.emit('photoCacheSaved', Number(cacheClearTime))
}

/** The cache folder, or why there is none to work with. */
export async function findCacheFolder(host: DesktopHost): Promise<{ folder?: string; obstacle?: string }> {
  const folder = (await knownCacheSettings(host))?.address
  if (!folder) return { obstacle: '请设置选片图片缓存位置' }
  if (await host.exists(folder).catch(() => false)) return { folder }
  return { obstacle: '选片图片缓存目录已被删除，请重新设置选片图片缓存位置' }
}

export async function cacheFolderOrWarning(host: DesktopHost) {
  const { folder, obstacle } = await findCacheFolder(host)
  if (obstacle) toast.warning(obstacle)
  return folder
}
