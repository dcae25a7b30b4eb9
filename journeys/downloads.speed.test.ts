import { execFile, spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { readdirSync, rmSync, statSync, truncateSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, onTestFinished, test } from 'vitest'
import { download } from '../host/bridge/download'
import { unpack } from '../host/bridge/unpack'
import { freePort } from '../host/freePort'
import { openFiles } from '../peers/kernel/files'
import { addArchive } from '../peers/printing/archives/addArchive'
import { addressOf } from '../peers/printing/archives/list'
import { openRecords } from '../peers/studio'
import { temporaryFolder } from '../test/temporaryFolder'

const megabyte = 1024 ** 2
/** `ARCHIVE_MB=4200` tries one that needs the zip format's long sizes. */
const megabytes = Number(process.env.ARCHIVE_MB ?? 400)
const rounds = megabytes > 1000 ? 1 : 3

/** One film in an archive, served by the stand-ins in a process of their own. */
async function serveArchive(folder: string) {
  const film = join(folder, 'film')
  writeFileSync(film, '')
  truncateSync(film, megabytes * megabyte)
  const fields = { storeId: 1, clerkId: 1, zipName: '婚礼.zip', type: '原片', exportFolder: 0, keywords: [] }
  const [records, files] = [openRecords(join(folder, 'records.jsonl')), openFiles('', join(folder, 'files'))]
  const packed = await addArchive(records, files, fields, [{ name: '婚礼.mp4', path: film }])

  const port = await freePort()
  const options = ['--import', 'tsx', 'peers/main.ts', '--folder', folder, '--image-port', String(port)]
  const peers = spawn(process.execPath, options, { stdio: ['ignore', 'pipe', 'inherit'] })
  onTestFinished(() => void peers.kill('SIGKILL'))
  await once(peers.stdout, 'data')
  return addressOf(`127.0.0.1:${port}`, packed)
}

async function speedOf(work: () => Promise<unknown>) {
  const start = performance.now()
  await work()
  return Math.round(megabytes / ((performance.now() - start) / 1000))
}

test(
  'an archive comes about as fast as by curl, and is never held in memory',
  { timeout: 600_000 },
  async ({ skip }) => {
    skip(spawnSync('curl', ['--version']).status !== 0, 'curl is not installed')
    const folder = temporaryFolder('download-speed')
    const address = await serveArchive(folder)
    const path = join(folder, '婚礼.zip')

    // The process still holds the room that packing took: buffers tell more than its size.
    let mostBuffered = 0
    let largest = 0
    const sizeBefore = process.memoryUsage.rss()
    const watching = setInterval(() => {
      const { arrayBuffers, rss } = process.memoryUsage()
      mostBuffered = Math.max(mostBuffered, arrayBuffers / megabyte)
      largest = Math.max(largest, (rss - sizeBefore) / megabyte)
    }, 20)
    onTestFinished(() => clearInterval(watching))

    let [byCurl, byHost] = [0, 0]
    for (let round = 0; round < rounds; round++) {
      rmSync(path, { force: true })
      byCurl = Math.max(
        byCurl,
        await speedOf(() => promisify(execFile)('curl', ['-sf', '--noproxy', '*', '-o', path, address])),
      )
      rmSync(path)
      mostBuffered = 0
      byHost = Math.max(
        byHost,
        await speedOf(() => download({ address, path }, () => {}, new AbortController().signal)),
      )
    }
    const unpacking = await speedOf(() => unpack({ path, folder: join(folder, '婚礼') }))

    console.log(
      `${megabytes} MB: curl ${byCurl} MB/s, host ${byHost} MB/s (${(byHost / byCurl).toFixed(2)}, goal 0.8), ` +
        `unpacking ${unpacking} MB/s; buffers at most ${mostBuffered.toFixed(0)} MB, process grew by ${largest.toFixed(0)} MB`,
    )
    expect(readdirSync(join(folder, '婚礼'))).toEqual(['婚礼.mp4'])
    expect(statSync(join(folder, '婚礼/婚礼.mp4')).size).toBe(megabytes * megabyte)
    expect(byHost / byCurl).toBeGreaterThan(0.4)
    expect(mostBuffered).toBeLessThan(200)
    expect(largest).toBeLessThan(200)
  },
)
