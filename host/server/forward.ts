import http, { type IncomingHttpHeaders, type IncomingMessage, type ServerResponse } from 'node:http'
import https from 'node:https'
import { type Duplex, pipeline } from 'node:stream'
import { type ServiceName, serviceNames } from '../settings'

// Idle connections are dropped before the usual servers drop them, or a request could meet a closing one.
const keptOpen = { keepAlive: true, timeout: 4000 }

/** The page ends its own requests in time; for pictures and scripts a browser would wait for ever. */
const patienceForElements = 30_000

export const imageServer = 'imageServer'
export type Lane = ServiceName | typeof imageServer

/** Passes what the page sends to the fixed service paths on to the real services, without holding any of it. */
export class Forwarder {
  private readonly targets = new Map<ServiceName, URL>()
  /** Real services, as against the demo's own. */
  private readonly outside: Set<string>
  private readonly agents = { 'http:': new http.Agent(keptOpen), 'https:': new https.Agent(keptOpen) }

  /** A service without an address of its own answers at `others`, once `untilOthers` is over. */
  constructor(
    named: Partial<Record<ServiceName, string>>,
    others?: string,
    private readonly untilOthers?: Promise<unknown>,
  ) {
    const { kestrow_open_platform: platform } = named
    const addresses = platform ? { 'api-sorvane-studio': platform, ...named } : named // usually on the same host
    this.outside = new Set(Object.keys(addresses))
    for (const name of serviceNames) {
      const address = addresses[name] ?? others
      if (address) this.targets.set(name, new URL(address))
    }
  }

  /** The service that a request path belongs to. */
  static serviceOf(path: string): ServiceName | undefined {
    return serviceNames.find((name) => path.startsWith(`/${name}/`))
  }

  /** Where a path of a service really leads; undefined where nobody answers. */
  addressOf(path: string) {
    const service = Forwarder.serviceOf(path)
    const target = service && this.targets.get(service)
    return target && new URL(pathAt(target, path), target)
  }

  async request(service: ServiceName, request: IncomingMessage, response: ServerResponse) {
    if (!this.outside.has(service)) await this.untilOthers
    if (!response.destroyed) this.pass(service, this.targets.get(service), request, response)
  }

  /** "/imageServer/192.168.1.20:8080/img/…": every store has its own, so the page names it. */
  toImageServer(request: IncomingMessage, response: ServerResponse) {
    const [, address, path] = /^\/imageServer\/([\w.-]+(?::\d+)?)(\/.*)$/.exec(request.url ?? '') ?? []
    if (!address || !URL.canParse(`http://${address}`)) return void response.writeHead(400).end()
    request.url = path
    this.pass(imageServer, new URL(`http://${address}`), request, response)
  }

  private pass(service: Lane, target: URL | undefined, request: IncomingMessage, response: ServerResponse) {
    const isOutside = service === imageServer || this.outside.has(service)
    if (isOutside && asksForCode(request)) return void response.writeHead(403).end()
    const onward = this.open(target, request)
    if (!onward) return unreachable(response, service)
    const isForElement = /^(image|video|audio|script)$/.test(String(request.headers['sec-fetch-dest']))
    const waiting = isForElement ? setTimeout(() => onward.destroy(), patienceForElements) : undefined
    onward.on('close', () => clearTimeout(waiting))
    onward.on('response', (reply) => {
      clearTimeout(waiting)
      const headers = isOutside ? withoutRights(passedOn(reply.headers)) : passedOn(reply.headers)
      response.writeHead(reply.statusCode ?? 502, reply.statusMessage, headers)
      pipeline(reply, response, () => {}) // either side's end ends the other
    })
    onward.on('error', () => {
      if (response.headersSent) response.destroy()
      else unreachable(response, service)
    })
    response.on('close', () => onward.destroy())
    request.pipe(onward)
  }

  /** WebSockets. */
  async upgrade(service: ServiceName, request: IncomingMessage, socket: Duplex, head: Buffer) {
    socket.on('error', () => {}) // it may go before there is anybody to tell
    if (!this.outside.has(service)) await this.untilOthers
    if (socket.destroyed) return
    const onward = this.open(this.targets.get(service), request)
    if (!onward) return void socket.end('HTTP/1.1 502 Bad Gateway\r\n\r\n')
    socket.on('error', () => onward.destroy())
    onward.on('upgrade', (reply, onwardSocket, onwardHead) => {
      socket.write(headText(reply))
      onwardSocket.unshift(onwardHead)
      socket.unshift(head)
      pipeline(socket, onwardSocket, socket, () => {})
    })
    onward.on('response', (reply) => {
      socket.end(headText(reply)) // a refusal, whose words no page can read
      reply.destroy()
    })
    onward.on('error', () => socket.end('HTTP/1.1 502 Bad Gateway\r\n\r\n'))
    onward.end()
  }

  close() {
    for (const agent of Object.values(this.agents)) agent.destroy()
  }

  private open(target: URL | undefined, { url, method, headers }: IncomingMessage) {
    if (!target) return undefined
    const secure = target.protocol === 'https:'
    return (secure ? https : http).request({
      hostname: target.hostname.replace(/^\[|\]$/g, ''),
      port: target.port,
      path: pathAt(target, url),
      method,
      headers: onwardHeaders(headers, target),
      agent: this.agents[secure ? 'https:' : 'http:'],
    })
  }
}

const pathAt = (target: URL, path = '') => target.pathname.replace(/\/$/, '') + path

/**
 * A service gives data, never code. Its scripts would have the application's rights under the page's own address, and it
 * also holds what its users have uploaded.
 */
export const asksForCode = ({ headers }: IncomingMessage) => /script|work/.test(String(headers['sec-fetch-dest']))

/**
 * A service's documents are shown as those of a stranger. Their type doesn't matter: browsers take even a missing one for
 * a page. A PDF runs nothing, and browsers wouldn't show it that way.
 */
const withoutRights = (headers: IncomingHttpHeaders): IncomingHttpHeaders =>
  /^application\/pdf(;[^,]*)?$/i.test(headers['content-type'] ?? '')
    ? headers
    : { ...headers, 'content-security-policy': 'sandbox allow-scripts allow-forms allow-popups allow-modals' }

/** By these a service tells which saves it does only once. */
export const keyHeaders = ['accept-idempotency-key', 'idempotency-key']

/**
 * What the page needs of a reply. Under its own address any other header would speak for the application: wipe what it
 * keeps, replace its cookies, ask for a password, or say who else may read.
 */
const neededHeaders = new Set([
  'content-type',
  'content-length',
  'content-encoding',
  'content-disposition',
  'content-range',
  'accept-ranges',
  'cache-control',
  'expires',
  'date',
  'etag',
  'last-modified',
  'vary',
  'location',
  'content-security-policy',
  'x-content-type-options',
  ...keyHeaders,
])
const handshake = new Set(['connection', 'upgrade', 'sec-websocket-accept', 'sec-websocket-protocol'])

const passedOn = (headers: IncomingHttpHeaders, needed = neededHeaders): IncomingHttpHeaders =>
  Object.fromEntries(Object.entries(headers).filter(([name]) => needed.has(name)))

/** For the service the request comes from its own origin, so that none refuses it as a foreign one. */
function onwardHeaders(headers: IncomingHttpHeaders, target: URL): IncomingHttpHeaders {
  return { ...headers, host: target.host, ...(headers.origin && { origin: target.origin }) }
}

function headText({ statusCode, statusMessage, headers }: IncomingMessage) {
  const lines = Object.entries(passedOn(headers, handshake)).map(([name, value]) => `${name}: ${String(value)}`)
  return [`HTTP/1.1 ${statusCode} ${statusMessage}`, ...lines, '', ''].join('\r\n')
}

function unreachable(response: ServerResponse, service: Lane) {
  response
    .writeHead(502, { 'content-type': 'application/json' })
    .end(JSON.stringify({ msg: '服务暂时无法连接，请稍后再试', service }))
}
