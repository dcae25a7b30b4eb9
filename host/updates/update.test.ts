import { createHash, generateKeyPairSync, sign } from 'node:crypto'
import { mkdir, mkdtemp, readFile, readdir, rm, utimes, writeFile } from 'node:fs/promises'
import { type Server, createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buffer } from 'node:stream/consumers'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ZipFile } from 'yazl'
import { Releases } from './releases'
import { Updates, newestRelease } from './update'

const maker = generateKeyPairSync('ed25519')
const publicKey = maker.publicKey.export({ format: 'der', type: 'spki' }).toString('base64')
const named = { version: '2.10.0', address: 'releases/2.10.0.zip' }

/** Signed anew, as its maker would after a change. */
function signed(file: Buffer, { version = named.version, key = maker.privateKey } = {}) {
  const content = file.subarray(0, -88)
  const digest = createHash('sha256').update(`${version}\n`).update(content).digest()
  return Buffer.concat([content, Buffer.from(sign(null, digest, key).toString('base64'))])
}
async function zipOf(files: Record<string, string>, comment = '='.repeat(88)) {
  const zip = new ZipFile()
  for (const [name, text] of Object.entries(files)) zip.addBuffer(Buffer.from(text), name)
  zip.end({ comment, forceZip64Format: false })
  return buffer(zip.outputStream)
}
const page = { 'index.html': 'new', 'assets/main.js': 'new()' }
const good = signed(await zipOf(page))
const factsOf = (file: Buffer) => ({ size: file.length, sha256: createHash('sha256').update(file).digest('hex') })

let folder: string
let server: Server
let offer: { record: unknown; file: Buffer; breaksOff?: boolean; status?: number; movedTo?: string; key?: string }
let told: [channel: string, payload: unknown][]

beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'update-'))
  await mkdir(join(folder, 'installed'))
  await writeFile(join(folder, 'installed', 'index.html'), 'old')
  told = []
  offer = { record: { ...named, ...factsOf(good) }, file: good, key: publicKey }
  server = createServer((request, response) => {
    if (request.method === 'POST') {
      return void response.writeHead(offer.status ?? 200).end(JSON.stringify({ data: offer.record }))
    }
    if (!request.url!.startsWith('/storeApi/releases/2.')) return void response.writeHead(404).end()
    if (offer.movedTo) return void response.writeHead(302, { location: offer.movedTo }).end()
    response.writeHead(200, { 'content-length': offer.file.length })
    if (offer.breaksOff) response.write(offer.file.subarray(0, 50), () => response.destroy())
    else response.end(offer.file)
  }).listen(0, '127.0.0.1')
  await new Promise((resolve) => server.once('listening', resolve))
})
afterEach(async () => {
  server.closeAllConnections()
  server.close()
  await rm(folder, { recursive: true })
})

/** The client as it starts: with the page that it shows, and a way to update. */
async function start() {
  const service = new URL(`http://127.0.0.1:${(server.address() as AddressInfo).port}/storeApi/`)
  const installed = { folder: join(folder, 'installed'), version: '2.9.4' }
  const releases = new Releases(join(folder, 'releases'), installed, async () => offer.key)
  const page = await releases.take()
  const updates = new Updates({
    releases,
    newest: () => newestRelease(service, 'signing'),
    windows: () => undefined,
    tell: (channel, payload) => void told.push([channel, payload]),
  })
  return { updates, releases, version: page.version, text: await readFile(join(page.folder, 'index.html'), 'utf8') }
}
const said = (channel: string) => told.filter(([name]) => name === channel).map(([, payload]) => payload)

test('a release takes over at the next start, and stays once its page stood', async () => {
  const first = await start()
  await Promise.all([first.updates.fetch(), first.updates.fetch()])
  expect(said('downloadProgress').at(-1)).toEqual({ percent: 100 })
  expect(said('message')).toEqual(['正在下载新版本 2.10.0', '新版本 2.10.0 已准备好'])
  expect(said('updateReady')).toHaveLength(1)

  const second = await start()
  expect(second).toMatchObject({ version: '2.10.0', text: 'new' })
  await second.releases.confirm()
  expect(await start()).toMatchObject({ version: '2.10.0', text: 'new' })

  // whoever renews the installation wants to see what it brought
  await utimes(join(folder, 'installed', 'index.html'), 1, 1)
  expect(await start()).toMatchObject({ version: '2.9.4', text: 'old' })
  expect(await readdir(join(folder, 'releases'))).toEqual([])
})

test('a service that names the version alone has the archive in its folder of releases', async () => {
  offer.record = { version: named.version, isCoerce: 0 }
  await (await start()).updates.fetch()
  expect(said('downloadProgress').at(-1)).toEqual({ percent: 100 })
  expect(await start()).toMatchObject({ version: '2.10.0', text: 'new' })
})

test('a release whose page never stood makes way for the old one', async () => {
  await (await start()).updates.fetch()
  expect((await start()).version).toBe('2.10.0')
  expect((await start()).version).toBe('2.9.4')
})

const longer = Buffer.concat([good, Buffer.from('more')])
const altered = Buffer.from(good).fill('x', 40, 41)
const empty = signed(await zipOf({ 'readme.txt': 'no page' }))
// no archiver writes such a name
const climbing = signed(
  Buffer.from(
    (await zipOf({ 'index.html': 'new', 'up/installed/index.html': 'x' })).toString('latin1').replaceAll('up/', '../'),
    'latin1',
  ),
)
const swelling = Buffer.from(good)
swelling.writeUInt32LE(2 ** 30, swelling.lastIndexOf('PK\x01\x02') + 24) // the last file's size when unpacked
const unsigned = await zipOf(page, '')
const foreign = signed(good, { key: generateKeyPairSync('ed25519').privateKey })
const older = signed(good, { version: '2.9.3' })
const differs = '下载的文件与发布的版本不一致，已删除，请稍后重新更新'
const failed = '更新失败，请稍后重新更新'

test.each([
  ['is longer than named', { file: longer }, differs],
  ['is shorter than named', { file: good.subarray(0, -1) }, differs],
  ['has another digest', { file: altered }, differs],
  ['has the named digest but not the length', { record: { ...named, ...factsOf(good), size: 999_999 } }, differs],
  ['breaks off', { breaksOff: true }, '下载中断，请检查网络后重新更新'],
  ['lies outside the web', { record: { ...named, ...factsOf(good), address: 'file:///etc/passwd' } }, /没有提供/],
  ['nobody can ask for', { status: 502 }, '无法连接更新服务，请稍后重新更新'],
  ['is not offered any more', { record: null }, /没有提供/],
  ['holds no page', { file: empty, record: { ...named, ...factsOf(empty) } }, failed],
  ['would fill the disk', { file: signed(swelling), record: { ...named, ...factsOf(signed(swelling)) } }, /大小异常/],
  ['would write outside its folder', { file: climbing, record: { ...named, ...factsOf(climbing) } }, failed],
  ['is named alone, and not there', { record: { version: '3.0' } }, /没有提供/],
  ['is named alone, and by somebody else', { file: foreign, record: { version: named.version } }, /签名无效/],
  ['nobody signed', { file: unsigned, record: { ...named, ...factsOf(unsigned) } }, /签名无效/],
  ['somebody else signed', { file: foreign, record: { ...named, ...factsOf(foreign) } }, /签名无效/],
  ['was changed since', { file: altered, record: { ...named, ...factsOf(altered) } }, /签名无效/],
  ['is an older one under a new number', { file: older, record: { ...named, ...factsOf(older) } }, /签名无效/],
  ['is older', { file: older, record: { ...named, ...factsOf(older), version: '2.9.3' } }, /比当前版本旧/],
  ['nobody can check', { key: undefined }, /没有设置发布公钥/],
  ['comes over http', { record: { ...named, ...factsOf(good), address: 'http://studio.example/a.zip' } }, /没有加密/],
  ['is led to http', { movedTo: 'http://studio.example/a.zip' }, /没有加密/],
])('a release that %s leaves nothing behind', async (_, change, message) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  Object.assign(offer, change)
  await (await start()).updates.fetch()
  expect(said('message').at(-1)).toMatch(message)
  expect(said('downloadProgress').at(-1)).toEqual({ percent: 0 })
  expect(said('updateReady')).toEqual([])
  expect(await readdir(join(folder, 'releases')).catch(() => [])).toEqual([])
  expect(await start()).toMatchObject({ version: '2.9.4', text: 'old' })
  vi.restoreAllMocks()
})
