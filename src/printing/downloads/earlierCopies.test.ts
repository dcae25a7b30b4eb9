import { expect, test, vi } from 'vitest'
import type { DesktopHost } from '@/core/host'
import { pressInBox, settled } from '@test/page'
import { openState } from '@test/screen'
import { downloadStates, type ExportTask } from './downloads.api'
import { useDownloads } from './useDownloads'

/** A disk with the download folder /photos; every archive arrives at once. */
function diskWith(paths: string[]) {
  const disk = new Set(['/photos', ...paths])
  const host = {
    homeFolder: '/home',
    joinPath: (...parts) => parts.join('/'),
    hardwareAddress: async () => '00:16:3e:5e:6c:01',
    readText: async () => JSON.stringify({ address: '/photos', radio: '2' }),
    exists: async (path) => disk.has(path),
    list: async (folder) =>
      [...disk].filter((path) => path.startsWith(`${folder}/`)).map((path) => path.slice(folder.length + 1)),
    stat: async (path) => ({ size: 9, isFile: path.includes('.'), isLink: false, mtimeMs: 0 }),
    removeFile: async (path) => void disk.delete(path),
    removeFolder: async (path) => void disk.delete(path),
    downloadFile: ({ path }) => ({ cancel: () => {}, finished: Promise.resolve(void disk.add(path)) }),
    unpack: async ({ path, folder }) => void (disk.delete(path), disk.add(folder)),
  } as Partial<DesktopHost> as DesktopHost
  return { disk, host }
}

const task = (id: number, zipName: string, isDone: boolean) =>
  ({
    id,
    zipName,
    fileSize: 9,
    status: 1,
    downloadUrl: 'http://studio/zip',
    downloadRecord: isDone ? { downloadId: id, fileName: `/photos/${zipName}.zip`, status: 2 } : null,
  }) as ExportTask

test('photos that somebody works on in an unpacked folder go only when the user says so', async () => {
  const { disk, host } = diskWith(['/photos/婚纱', '/photos/婚纱/精修.jpg'])
  const { state: downloads } = await openState(() => useDownloads(host, { isEmbedded: true, onSettingsSaved: vi.fn() }))
  const tasks = [task(1, '婚纱', true), task(2, '全家福', false)]
  await downloads.follow(tasks)

  const started = downloads.startAll(tasks)
  await pressInBox('跳过')
  await started
  await expect.poll(() => disk.has('/photos/全家福')).toBe(true)
  expect(disk.has('/photos/婚纱/精修.jpg')).toBe(true)

  const again = downloads.startAll(tasks.slice(0, 1))
  await pressInBox('重新下载')
  await again
  await settled()
  expect(disk.has('/photos/婚纱/精修.jpg')).toBe(false)
  expect(downloadStates.is(downloads.of(tasks[0]!).state, 'done')).toBe(true)
})

test.each(['first', 'last'])('of two archives that name one path the newer keeps it, listed %s', async (place) => {
  const { disk, host } = diskWith(['/photos/婚纱'])
  const { state: downloads } = await openState(() => useDownloads(host, { isEmbedded: true, onSettingsSaved: vi.fn() }))
  const [older, newer] = [task(1, '婚纱', true), task(2, '婚纱', true)]
  Object.assign(older.downloadRecord!, { status: 3, updateTime: '2026-12-30 10:00:00' })
  Object.assign(newer.downloadRecord!, { status: 2, updateTime: '2026-12-31 10:00:00' })
  await downloads.follow(place === 'first' ? [newer, older] : [older, newer])
  await expect.poll(() => disk.has('/photos/婚纱(1)')).toBe(true)
  expect([older, newer].map((one) => downloads.of(one).path)).toEqual(['/photos/婚纱(1).zip', '/photos/婚纱.zip'])
})
