import { readdirSync, readFileSync } from 'node:fs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { effectScope, nextTick, shallowRef } from 'vue'
import { asPicture, asVideo, pictureOf, type ListedPicture, type ListedVideo, type Photo } from '@/common/photos'
import { makeWay } from '@/core/nextUser'
import type { StageRow } from '@/stages'
import { toasts } from '@test/page'
import { openStudio } from '@test/screen'
import { useComputer } from '@test/selection'
import { cachedPhotos, foldersOf } from './cachedPhotos'
import { cachePhotos } from './cachePhotos'
import { cacheJobs, cacheRounds } from './cacheQueue'
import { useFetchAhead } from './useFetchAhead'
import { useWindowCache } from './useWindowCache'

const photo = (id: number, fields: Partial<ListedPicture> = {}) =>
  asPicture({
    id,
    imgName: 'DSC #1.jpg',
    offlineImg: `http://server/full/${id}`,
    offlineThumbnail: `http://server/large/${id}`,
    offlineThumbnail2: `http://server/small/${id}`,
    ...fields,
  } as ListedPicture)
const many = (count: number) => Array.from({ length: count }, (_, id) => photo(id + 1))
const film = asVideo({ id: 1, videoName: '花絮.mp4', offlineUrl: 'http://server/film' } as ListedVideo)
/** Where a photo's cached file was fetched from. */
const originOf = (shown: Photo, use: 'small' | 'large') =>
  readFileSync(decodeURIComponent(pictureOf(shown, use)), 'utf8')

function openCache(failureOf?: Parameters<typeof useComputer>[0]) {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const computer = useComputer(failureOf)
  const folders = foldersOf(computer.host, computer.home, '../A1')
  return { ...computer, folders, cache: (photos: Photo[]) => cachePhotos(computer.host, folders, photos, () => {}) }
}

test('each photo gets its own files inside the cache, once, and its copy in the selection finds them', async () => {
  const { host, home, folders, downloads, cache } = openCache()
  const photos = [
    photo(1),
    photo(2),
    photo(3, { imgName: '../../../x.jpg', offlineThumbnail: '', offlineThumbnail2: '' }),
    photo(4, { isDel: 2 }),
    film,
  ]
  expect(await cache(photos)).toMatchObject({ total: 6, placed: 6, failed: 0 })
  await cache(photos)
  expect(downloads).toHaveLength(6)
  expect(readdirSync(home, { recursive: true }).filter((path) => /\.(jpg|mp4)$/.test(String(path)))).toEqual(
    Array.from({ length: 6 }, () => expect.stringMatching(/^kestrow\/\d{4}-\d\d?-\d\d?\/[^/]*A1\/thumUrl[12]\/[^/]+$/)),
  )

  const point = await cachedPhotos(host, folders)
  const shown = [photos[0]!, photo(77, { byImgId: 2 }), photos[2]!, film].map(point)
  expect(shown.map((one) => originOf(one, 'small'))).toEqual(
    ['small/1', 'small/2', 'full/3', 'film'].map((path) => `http://server/${path}`),
  )
  expect(originOf(shown[1]!, 'large')).toBe('http://server/large/2')
  expect(pictureOf(point(photo(5)), 'small')).toBe('http://server/small/5')
})

test('a broken download leaves no file and stops no other', async () => {
  const { folders, cache } = openCache((address) => address.endsWith('large/1') && 'ECONNRESET')
  expect(await cache(many(10))).toMatchObject({ placed: 19, failed: 1, diskError: '' })
  expect(readdirSync(folders.large)).toHaveLength(9)
})

test.each([
  ['ENOSPC', '当前磁盘空间不足,请选择其他磁盘缓存'],
  ['EPERM', '当前下载目录没有文件写入权限，请选择其他下载目录'],
  ['EIO', 'EIO'],
  ['ETIMEDOUT', ''],
])('when everything fails with %s the job gives up early', async (code, diskError) => {
  const { downloads, cache } = openCache(() => code)
  expect(await cache(many(100))).toMatchObject({ placed: 0, failed: 200, diskError })
  expect(downloads.length).toBeLessThan(30)
})

test('a window that caches first waits once, and takes what failed from the server', async () => {
  openStudio()
  const { cacheIn, downloads } = openCache((address) => address.endsWith('/2') && 'HTTP')
  cacheIn()
  const cache = useWindowCache('A1', true)
  await cache.prepare(many(3), { kind: 'all' })
  const shown = await cache.prepare(many(3), { kind: 'all' })
  expect(shown.map(({ cached }) => Boolean(cached))).toEqual([true, false, true])
  expect([downloads.length, cache.isBlocking.value]).toEqual([6, false])
  await expect.poll(toasts).toEqual(['2个文件缓存失败，将从图片服务器读取'])
})

test("a full disk keeps the window's box up; a store without caching never gets there", async () => {
  const { answer } = openStudio()
  const { cacheIn } = openCache(() => 'ENOSPC')
  cacheIn()
  for (const cacheStatus of [1, 0]) {
    answer('getSelectCacheSetting', { code: 1, data: { cacheStatus } })
    const cache = useWindowCache('A1', true)
    await cache.prepare(many(3), { kind: 'all' })
    expect(cache.isBlocking.value).toBe(cacheStatus === 1)
  }
})

test('rounds that wait to be cached are dropped with their user, without a word to the next one', async () => {
  const { hold, sent } = openStudio()
  const { host, cacheIn } = openCache()
  cacheIn()
  const answer = hold('getOrderImgs')
  const rows = ['A1', 'A2'].map((arrangeNum) => ({ orderId: 1, growNum: 1, arrangeNum }) as StageRow)
  await cacheRounds(host, rows)
  await vi.waitUntil(() => sent('getOrderImgs').length)
  makeWay()
  await answer()
  expect([cacheJobs.size, sent('getOrderImgs').length]).toEqual([0, 1])
  expect(toasts()).toEqual(['正在缓存请稍等,可点击缓存设置查看'])
})

test('fetching ahead begins where the customer is, leaves cached photos out, and takes large ones later', async () => {
  vi.useFakeTimers()
  const asked: string[] = []
  vi.stubGlobal(
    'Image',
    class extends EventTarget {
      set src(address: string) {
        asked.push(address.replace('http://server/', ''))
        setTimeout(() => this.dispatchEvent(new Event('load')), 10)
      }
    },
  )
  const scope = effectScope()
  onTestFinished(() => {
    scope.stop()
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })
  const shown = shallowRef<Photo[]>([])
  scope.run(() => useFetchAhead({ shown: () => shown.value, place: () => 2, all: () => [photo(9)] }))
  shown.value = [...many(4), { ...photo(5), cached: { small: 's', large: 'l' } }, film]
  await nextTick()
  expect(asked).toEqual(['small/3', 'small/4'])
  await vi.advanceTimersByTimeAsync(29_000)
  expect(asked.slice(2)).toEqual(['small/2', 'small/1', 'small/9'])
  await vi.advanceTimersByTimeAsync(2000)
  expect(asked.slice(5)).toEqual(['large/3', 'large/4', 'large/2', 'large/1', 'large/9'])
})
