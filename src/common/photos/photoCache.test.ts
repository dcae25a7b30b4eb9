import {
  existsSync,
  lstatSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  rmdirSync,
  rmSync,
  statSync,
  symlinkSync,
  unlinkSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import { readFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { DesktopHost } from '@/core/host'
import { createPhotoCacheSweeper } from './photoCache'

const hour = 3_600_000
let home: string
let cache: string

/** The host's file calls on a folder of this test. */
const host = () =>
  ({
    homeFolder: home,
    joinPath: join,
    exists: async (path) => existsSync(path),
    readText: (path) => readFile(path, 'utf8'),
    list: async (folder) => readdirSync(folder),
    stat: async (path) => {
      const { mtimeMs, size } = statSync(path)
      return { mtimeMs, size, isFile: statSync(path).isFile(), isLink: lstatSync(path).isSymbolicLink() }
    },
    removeFile: async (path) => unlinkSync(path),
    removeFolder: async (folder) => rmdirSync(folder),
  }) as Partial<DesktopHost> as DesktopHost

function cached(name: string, hoursOld: number) {
  const folder = join(cache, name)
  mkdirSync(join(folder, 'A1', 'thumUrl1'), { recursive: true })
  writeFileSync(join(folder, 'A1', 'thumUrl1', '1.jpg'), '')
  const time = new Date(Date.now() - hoursOld * hour)
  utimesSync(folder, time, time)
}
const settle = () => new Promise((done) => setImmediate(done))
const left = async (names: string[]) => vi.waitFor(() => expect(readdirSync(cache).toSorted()).toEqual(names))

beforeEach(() => {
  home = mkdtempSync(join(tmpdir(), 'home-'))
  cache = join(home, 'kestrow')
  mkdirSync(cache)
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: new Date('2026-03-05 15:30') })
})
afterEach(() => {
  vi.useRealTimers()
  rmSync(home, { recursive: true })
})

test('what outlived its days goes at the start, and again after midnight plus those days', async () => {
  writeFileSync(join(home, 'cache-log.js'), ` ${JSON.stringify({ address: home, cacheClearTime: '3' })}\n`)
  cached('old', 77.5)
  cached('young', 71.5)
  const sweeper = createPhotoCacheSweeper(host())
  await sweeper.restart()
  vi.useRealTimers()
  await left(['young'])
})

test('a folder that something else still uses keeps no other from going', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  writeFileSync(join(home, 'cache-log.js'), JSON.stringify({ address: home, cacheClearTime: 3 }))
  cached('in use', 999)
  cached('old', 999)
  const own = host()
  own.removeFile = async (path) => {
    if (path.includes('in use')) throw new Error('EBUSY')
    unlinkSync(path)
  }
  await createPhotoCacheSweeper(own).restart()
  vi.useRealTimers()
  await left(['in use'])
})

test('links go, and what lies behind them stays', async () => {
  writeFileSync(join(home, 'cache-log.js'), JSON.stringify({ address: home, cacheClearTime: 3 }))
  const originals = join(home, 'originals')
  mkdirSync(originals)
  writeFileSync(join(originals, '1.jpg'), '')
  utimesSync(originals, 1, 1)
  cached('old', 999)
  symlinkSync(originals, join(cache, 'old', 'A1', 'linked'))
  symlinkSync(originals, join(cache, 'linked'))
  await createPhotoCacheSweeper(host()).restart()
  vi.useRealTimers()
  await left([])
  expect(readdirSync(originals)).toEqual(['1.jpg'])
})

test('a long life of the cache does not make the sweeper run without pause', async () => {
  writeFileSync(join(home, 'cache-log.js'), JSON.stringify({ address: home, cacheClearTime: 60 }))
  const own = host()
  const list = vi.spyOn(own, 'list')
  const sweeper = createPhotoCacheSweeper(own)
  await sweeper.restart()
  await vi.advanceTimersByTimeAsync(60 * 24 * hour)
  expect(list).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(24 * hour)
  expect(list).toHaveBeenCalledTimes(2)
  sweeper.stop()
})

test('unreadable settings leave the cache alone', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  writeFileSync(join(home, 'cache-log.js'), '{')
  cached('old', 999)
  await createPhotoCacheSweeper(host()).restart()
  await settle()
  expect(readdirSync(cache)).toEqual(['old'])
})
