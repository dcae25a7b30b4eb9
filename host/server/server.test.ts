import { mkdtemp, writeFile } from 'node:fs/promises'
import {
  type IncomingMessage,
  type OutgoingHttpHeaders,
  type Server,
  type ServerResponse,
  createServer,
  request,
} from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, expect, it, onTestFinished } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'
import { freePort } from '../freePort'
import { Forwarder } from './forward'
import { LocalFiles } from './localFiles'
import { startServer } from './server'

const port = await freePort()
const servicePort = await freePort()
const origin = `http://127.0.0.1:${port}`
const localFiles = new LocalFiles()
let folder: string
let order: Parameters<typeof startServer>[0]
let server: Awaited<ReturnType<typeof startServer>>
let service: Server

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'page-'))
  await writeFile(join(folder, 'index.html'), '<title>Sorvane影楼</title>')
  service = createServer(answer)
  const sockets = new WebSocketServer({ server: service })
  sockets.on('headers', (headers) => headers.push('Set-Cookie: erpToken=another'))
  sockets.on('connection', (socket, { headers, url }) => {
    socket.on('message', (said) => socket.send(`${said} ${url} ${headers.origin}`))
  })
  await new Promise<void>((resolve) => service.listen(servicePort, '127.0.0.1', resolve))
  order = {
    port,
    root: folder,
    pageSettings: { signingText: 's' },
    forwarder: new Forwarder(
      { crmApi: 'http://127.0.0.1:1', market_c_new: `http://127.0.0.1:${servicePort}` },
      `http://127.0.0.1:${servicePort}/studio`,
    ),
    localFiles,
    untilBridged: () => Promise.resolve(),
  }
  server = await startServer(order)
})
afterAll(async () => {
  await server.close()
  service.closeAllConnections()
  service.close()
})

/** Headers by which a service would reach into what the application keeps under its address. */
const claims = {
  'clear-site-data': '"storage", "cookies"',
  'set-cookie': ['erpToken=another; path=/'],
  refresh: '0; url=http://elsewhere.example',
  'www-authenticate': 'Basic',
  'access-control-allow-origin': 'http://elsewhere.example',
}

/** The service: counts an upload piece by piece, and tells of the first piece while the rest is on its way. */
async function answer(asked: IncomingMessage, response: ServerResponse) {
  if (asked.url?.endsWith('.pdf')) response.setHeader('content-type', 'application/pdf')
  response.writeHead(201, 'Made', { ...claims, etag: '"1"' })
  let size = 0
  for await (const piece of asked) {
    if (size === 0) response.write(`${asked.url} from ${asked.headers.origin};`)
    size += (piece as Buffer).length
  }
  response.end(String(size))
}

it('passes uploads on as they come', async () => {
  const upload = request(`${origin}/uploadFile/img?x=1`, { method: 'POST', headers: { origin } })
  upload.write('first')
  const reply = await new Promise<IncomingMessage>((resolve) => upload.on('response', resolve))
  expect(reply).toMatchObject({ statusCode: 201, statusMessage: 'Made', headers: { etag: '"1"' } })
  // The service has answered, and the upload is still going on.
  Readable.from(Array.from({ length: 100 }, () => Buffer.alloc(100_000))).pipe(upload)
  expect(await text(reply)).toBe(`/studio/uploadFile/img?x=1 from http://127.0.0.1:${servicePort};10000005`)
})

it('passes sockets on, and lets no page of another site open one', async () => {
  const open = (from: string) => new WebSocket(`ws://127.0.0.1:${port}/erpApi/websocket`, { origin: from })
  const socket = open(origin)
  const greeting = new Promise<IncomingMessage>((resolve) => socket.on('upgrade', resolve))
  await new Promise((resolve) => socket.on('open', resolve))
  expect((await greeting).headers).not.toHaveProperty('set-cookie')
  socket.send('ping')
  const said = await new Promise((resolve) => socket.on('message', (message) => resolve(String(message))))
  expect(said).toBe(`ping /studio/erpApi/websocket http://127.0.0.1:${servicePort}`)
  socket.close()
  await expect(
    new Promise((resolve, reject) => open('http://elsewhere.example').on('open', resolve).on('error', reject)),
  ).rejects.toThrow('403')
})

async function ask(path: string, headers: OutgoingHttpHeaders = {}, at = origin) {
  const reply = await new Promise<IncomingMessage>((resolve) => request(at + path, { headers }, resolve).end())
  return reply.resume()
}

it('lets no service touch what the application keeps', async () => {
  const { lanes } = (await (await fetch(`${origin}/settings.json`)).json()) as { lanes: Record<string, string> }
  for (const at of [origin, lanes[`${origin}/market_c_new/`]]) {
    const { headers } = await ask('/market_c_new/list', { origin }, at)
    expect(headers.etag).toBe('"1"')
    for (const [name, value] of Object.entries(claims)) expect(headers[name]).not.toEqual(value)
  }
})

it('lets no code of a real service run as the application', async () => {
  expect((await ask('/market_c_new/file', { 'sec-fetch-dest': 'script' })).statusCode).toBe(403)
  const policyOf = async (path: string) => (await ask(path)).headers['content-security-policy']
  expect(await policyOf('/market_c_new/file')).toMatch(/^sandbox(?!.*same-origin)/)
  expect(await policyOf('/market_c_new/contract.pdf')).toBeUndefined()
})

it('waits for services that are still starting, but not with the page', async () => {
  let theyAnswer = () => {}
  const starting = new Promise<void>((resolve) => (theyAnswer = resolve))
  const forwarder = new Forwarder({}, `http://127.0.0.1:${servicePort}`, starting)
  const early = await startServer({ ...order, port: await freePort(), forwarder })
  onTestFinished(early.close)
  let status: number | undefined
  const list = fetch(`${early.address}erpApi/list`).then((reply) => (status = reply.status))
  expect((await fetch(early.address)).status).toBe(200)
  expect(status).toBeUndefined()
  theyAnswer()
  expect(await list).toBe(201)
})

it('says when a service is down', async () => {
  const reply = await fetch(`${origin}/crmApi/list`)
  expect(reply.status).toBe(502)
  expect(await reply.json()).toMatchObject({ service: 'crmApi' })
})

it.each([
  ['/', {}, 200],
  ['/settings.json', {}, 200],
  ['/missing.js', {}, 404],
  ['/..%2f..%2fetc/passwd', {}, 400],
  ['/settings.json', { host: 'rebound.example' }, 403],
  ['/settings.json', { 'sec-fetch-site': 'cross-site', 'sec-fetch-dest': 'empty' }, 403],
  ['/', { 'sec-fetch-site': 'cross-site', 'sec-fetch-dest': 'document' }, 200],
  ['/', { 'sec-fetch-site': 'cross-site', 'sec-fetch-dest': 'iframe' }, 403],
  ['/erpApi/delete', { 'sec-fetch-site': 'cross-site', 'sec-fetch-dest': 'document' }, 403],
  ['/erpApi/delete', { origin: 'http://elsewhere.example' }, 403],
  ['/erpApi/delete', { origin: 'null' }, 403],
  ['/erpApi/list', { origin }, 201],
])('answers %s with %j by %i', async (path, headers, status) => {
  expect((await ask(path, headers)).statusCode).toBe(status)
})

it('gives each service a lane that serves the page alone, and that service alone', async () => {
  const { lanes } = (await (await fetch(`${origin}/settings.json`)).json()) as { lanes: Record<string, string> }
  const lane = lanes[`${origin}/erpApi/`]!
  const picture = { 'sec-fetch-dest': 'image', referer: `${origin}/` }
  const cases: [string, OutgoingHttpHeaders, number][] = [
    ['/erpApi/list', { origin }, 201],
    ['/erpApi/a.png', picture, 201],
    ['/erpApi/list', {}, 403],
    ['/erpApi/list', { origin: 'http://elsewhere.example' }, 403],
    ['/erpApi/list', { origin, host: 'rebound.example' }, 403],
    ['/erpApi/a.png', { ...picture, referer: `${origin}1/` }, 403],
    ['/erpApi/page', { ...picture, 'sec-fetch-dest': 'iframe' }, 403],
    ['/storeApi/list', { origin }, 403],
    ['/settings.json', { origin }, 403],
  ]
  for (const [path, headers, status] of cases) {
    expect((await ask(path, headers, lane)).statusCode, `${path} ${JSON.stringify(headers)}`).toBe(status)
  }
  expect((await ask('/erpApi/a.png', picture)).headers.location).toBe(`${lane}/erpApi/a.png`)
})

it('lends files on disk under secret addresses, also parts of them', async () => {
  await writeFile(join(folder, '照片 1.jpg'), '0123456789')
  const path = (await localFiles.address(folder)) + encodeURIComponent('照片 1.jpg')
  const part = await fetch(origin + path, { headers: { range: 'bytes=2-4' } })
  expect([part.status, part.headers.get('content-range'), await part.text()]).toEqual([206, 'bytes 2-4/10', '234'])
  expect((await ask(path, { 'sec-fetch-dest': 'script' })).statusCode).toBe(403)
  expect((await ask('/local/0123/index.html')).statusCode).toBe(404)
})
