import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http'
import { type ServiceName, serviceNames } from '../settings'
import { Forwarder, imageServer, keyHeaders, type Lane } from './forward'
import { listen } from './listen'

/** From the page's port to the first lane's; an open page finds its lanes again when the host has been restarted. */
const distance = 100

/**
 * A port of its own for each service. A browser opens six connections to an address, for all its windows together: under
 * the page's address, six requests to a silent service would hold up all others, and the page's own files.
 */
export async function openLanes(pagePort: number, forwarder: Forwarder) {
  const page = `http://127.0.0.1:${pagePort}`

  const answerFor =
    (service: ServiceName): RequestListener =>
    (request, response) => {
      const { url = '', headers, method, socket } = request
      const isOwn = headers.host === `127.0.0.1:${socket.localPort}` && Forwarder.serviceOf(url) === service
      // pictures name no origin
      const isFromPage = headers.origin === page || isPictureOf(page, request)
      if (!isOwn || !isFromPage) return void response.writeHead(403).end()
      response.setHeader('access-control-allow-origin', page)
      response.setHeader('access-control-allow-credentials', 'true')
      response.setHeader('access-control-expose-headers', keyHeaders.join())
      if (method === 'OPTIONS') allowAsked(request, response)
      else void forwarder.request(service, request, response)
    }

  /** The image server knows nothing of the headers without which browsers keep its answers from the page. */
  const answerForImages: RequestListener = (request, response) => {
    const { headers, method, socket } = request
    const isOwn = headers.host === `127.0.0.1:${socket.localPort}` && headers.origin === page
    if (!isOwn) return void response.writeHead(403).end()
    response.setHeader('access-control-allow-origin', page)
    if (method === 'OPTIONS') allowAsked(request, response)
    else forwarder.toImageServer(request, response)
  }

  const names: Lane[] = [...serviceNames, imageServer]
  const lanes = new Map(
    await Promise.all(
      names.map(async (service, place) => {
        const answer = service === imageServer ? answerForImages : answerFor(service)
        const lane = await listen(pagePort + distance + place, answer).catch(() => listen(0, answer))
        return [service, lane] as const
      }),
    ),
  )

  return {
    /** For the page: a service's base address under its own origin, and the origin to use instead. */
    origins: Object.fromEntries([...lanes].map(([service, { origin }]) => [`${page}/${service}/`, origin])),
    /** Pictures that a service keeps are known by their address under the page's; false for all other requests. */
    sendOn(service: ServiceName, request: IncomingMessage, response: ServerResponse) {
      if (!isPictureOf(page, request)) return false
      response.writeHead(307, { location: lanes.get(service)!.origin + request.url }).end()
      return true
    },
    close: () => Promise.all([...lanes.values()].map((lane) => lane.close())),
  }
}

/** No page can name another origin as its referrer. */
const isPictureOf = (page: string, { method, headers }: IncomingMessage) =>
  method === 'GET' &&
  /^(image|video|audio)$/.test(String(headers['sec-fetch-dest'])) &&
  headers.referer?.startsWith(`${page}/`) === true

/** The browser's own question, ahead of the page's request. */
function allowAsked({ headers }: IncomingMessage, response: ServerResponse) {
  response
    .writeHead(204, {
      'access-control-allow-methods': 'GET, POST, PUT, DELETE',
      'access-control-allow-headers': headers['access-control-request-headers'] ?? '',
      'access-control-max-age': '7200',
    })
    .end()
}
