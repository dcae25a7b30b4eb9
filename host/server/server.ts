import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http'
import { join } from 'node:path'
import type { Duplex } from 'node:stream'
import { StartError, exitCodes } from '../startError'
import { Forwarder } from './forward'
import { openLanes } from './lanes'
import { listen } from './listen'
import { LocalFiles } from './localFiles'
import { sendFile } from './sendFile'

interface ServerOrder {
  port: number
  /** Folder of the built page; another one after an update. */
  readonly root: string
  /** Answers in place of that folder. */
  livePage?: RequestListener
  /** What `settings.json` gives to the page. */
  pageSettings: Record<string, unknown>
  forwarder: Forwarder
  localFiles: LocalFiles
  /** Pages wait for this, so that the bridge stands before their first script. */
  untilBridged: () => Promise<unknown>
}

/** Where the page runs the scripts of outside services: a document without origin, whoever shows it. */
const outsideFrame = { path: '/outside.html', policy: "sandbox allow-scripts; frame-ancestors 'self'" }

/** The page has the rights of its user. */
const pagePolicy = [
  "default-src 'self'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self' 'unsafe-inline'",
  "font-src 'self' data:",
  "worker-src 'self' blob:",
  // Image servers stand in the studio's own network, pictures in cloud storage.
  'img-src http: https: data: blob:',
  'media-src http: https: data: blob:',
  'connect-src http: https: ws: wss: data: blob:',
  'frame-src http: https: data: blob:',
  "frame-ancestors 'self'",
  "object-src 'none'",
  "base-uri 'self'",
].join('; ')

/** Serves the page on this computer only, and forwards the service paths. */
export async function startServer(order: ServerOrder) {
  const { port, pageSettings, forwarder, localFiles, untilBridged } = order
  const host = `127.0.0.1:${port}`
  const address = `http://${host}/`
  const lanes = await openLanes(port, forwarder)
  // The demo studio's stand-ins lie under service paths, and the frame that loads them counts as another site.
  const outsideScripts = [
    pageSettings.printServiceScript,
    pageSettings.amapLoader,
    pageSettings.staffChatScript,
    pageSettings.agentChatScript,
  ]

  const answer = async (request: IncomingMessage, response: ServerResponse) => {
    const url = request.url ?? '/'
    const service = Forwarder.serviceOf(url)
    const isVisit = request.headers['sec-fetch-dest'] === 'document' && !service
    const isOutsideScript = request.method === 'GET' && outsideScripts.includes(url.split('?')[0])
    const isForeign = isFromElsewhere(request) && !isVisit && !isOutsideScript
    if (request.headers.host !== host || isForeign) {
      return void response.writeHead(403, { 'content-type': 'text/plain' }).end(`The client is at ${address}`)
    }
    if (service) return lanes.sendOn(service, request, response) || forwarder.request(service, request, response)
    if (request.method !== 'GET' && request.method !== 'HEAD') return void response.writeHead(405).end()

    const path = decodedPath(url)
    if (path === undefined) return void response.writeHead(400).end()
    if (LocalFiles.owns(path)) return localFiles.answer(path, request, response)
    if (path === '/settings.json') {
      response.writeHead(200, { 'content-type': 'application/json', 'cache-control': 'no-store' })
      return void response.end(JSON.stringify({ ...pageSettings, lanes: lanes.origins }))
    }
    if (request.headers['sec-fetch-dest'] === 'document') await untilBridged()
    const policy = path === outsideFrame.path ? outsideFrame.policy : pagePolicy
    if (order.livePage) return order.livePage(request, response.setHeader('content-security-policy', policy))
    return sendFile(request, response, join(order.root, path === '/' ? 'index.html' : path), {
      'content-security-policy': policy,
      // The names of built files carry their content's hash.
      'cache-control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-store',
    })
  }

  const { server, close } = await listen(port, (request, response) => {
    answer(request, response).catch((error: unknown) => {
      console.error(error)
      response.destroy()
    })
  }).catch(async (error: NodeJS.ErrnoException) => {
    await lanes.close()
    throw error.code === 'EADDRINUSE' ? portTaken(port) : error
  })
  server.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    const service = Forwarder.serviceOf(request.url ?? '')
    const isOwn = request.headers.host === host && request.headers.origin === `http://${host}`
    if (service && isOwn) void forwarder.upgrade(service, request, socket, head)
    else socket.end('HTTP/1.1 403 Forbidden\r\n\r\n')
  })

  return {
    address,
    async close() {
      forwarder.close()
      await Promise.all([close(), lanes.close()])
    },
  }
}

const portTaken = (port: number) =>
  new StartError(
    `Port ${port} of this computer is taken by another program. End that program, or set another "host.port" in ` +
      'settings.json (what the client keeps in the browser, such as the sign-in, starts empty under a new port).',
    exitCodes.portTaken,
  )

/**
 * Pages of other sites reach this server through the user's browser, by its address or by a name that they let point to
 * it. They may lead a window to the page, and nothing else; not even the frame in which the application shows them. Older
 * browsers tell only the origin.
 */
const isFromElsewhere = ({ headers }: IncomingMessage) =>
  headers['sec-fetch-site'] === 'cross-site' ||
  headers['sec-fetch-site'] === 'same-site' ||
  (headers.origin !== undefined && headers.origin !== `http://${headers.host}`)

/** The path without its query; undefined when it is no clean path below the root. */
function decodedPath(url: string) {
  try {
    const path = decodeURIComponent(url.replace(/[?#].*/s, ''))
    return path.split(/[\\/]/).includes('..') || path.includes('\0') ? undefined : path
  } catch {
    return undefined
  }
}
