import { expect, test } from 'vitest'
import type { DesktopHost } from '@/core/host'
import { archiveFiles } from './archiveFiles'
import type { ExportTask } from './downloads.api'
import { fetchArchive } from './fetchArchive'

const MiB = 1024 ** 2

/** Fetches an archive of so many bytes, and tells whether it was taken for whole. */
async function fetched(fileSize: number | null, sent: number, isExact: boolean, held = 0) {
  let size = held
  const host = {
    joinPath: (...parts) => parts.join('/'),
    exists: async () => false,
    stat: async () => ({ size, isFile: true, isLink: false, mtimeMs: 0 }),
    downloadFile: (_order, onProgress) => ({
      cancel: () => {},
      finished: Promise.resolve().then(() => {
        size = sent
        onProgress?.({ received: sent, total: sent })
      }),
    }),
    checkArchive: async () => {},
  } as Partial<DesktopHost> as DesktopHost
  const task = { fileSize, downloadUrl: 'http://studio/zip' } as ExportTask
  const { signal } = new AbortController()
  const wanted = { task, path: '/photos/婚纱.zip', unpacks: false, isExact, signal, onProgress: () => {} }
  return fetchArchive(
    host,
    archiveFiles(host, () => '/photos'),
    wanted,
  ).then(
    () => true,
    () => false,
  )
}

test.each([
  ['the very size that was told', 5 * MiB, 5 * MiB, true, true],
  ['a few bytes more', 5 * MiB, 5 * MiB + 400, false, true],
  ['a few bytes less', 5 * MiB, 5 * MiB - 400, false, true],
  ['another archive', 5 * MiB, 8 * MiB, false, false],
  ['one whose size nobody told', null, 5 * MiB, false, true],
])('%s is whole in the export log: %3$s, in the main window: %4$s', async (_what, told, sent, inLog, inWindow) => {
  expect([await fetched(told, sent, true), await fetched(told, sent, false)]).toEqual([inLog, inWindow])
  // its last bytes were missing
  expect(await fetched(told, sent, false, sent - 100)).toBe(inWindow)
})
