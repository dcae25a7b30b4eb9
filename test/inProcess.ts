import axios, { type AxiosInstance } from 'axios'

declare const native: Pick<typeof globalThis, 'FormData' | 'File' | 'Blob'>

async function toNative(data: unknown) {
  if (data instanceof FormData) {
    const form = new native.FormData()
    for (const [name, value] of data.entries()) {
      const own =
        typeof value === 'string'
          ? value
          : new native.File([await value.arrayBuffer()], value.name, { type: value.type })
      form.append(name, own as string)
    }
    return form
  }
  return data instanceof Blob ? new native.Blob([await data.arrayBuffer()], { type: data.type }) : data
}

type Handler = (request: Request) => Response | Promise<Response>
let newest: Handler

/** One for all handlers: axios keeps every `fetch` that it has ever been given. */
function fetch(input: RequestInfo | URL, init?: RequestInit) {
  const request = new Request(input, init)
  return new Promise<Response>((answered, stopped) => {
    // the handler knows nothing of time-outs and cancellations
    const stop = () => stopped(request.signal.reason)
    if (request.signal.aborted) return stop()
    request.signal.addEventListener('abort', stop)
    Promise.resolve(newest(request)).then(answered, stopped)
  })
}

/** Sends every request of an HTTP client straight to a fetch handler: no sockets. */
export function inProcess(http: AxiosInstance, handler: Handler) {
  newest = handler
  const send = axios.getAdapter('fetch', { env: { fetch, Request, Response, ...native } } as object)
  http.defaults.baseURL = 'http://studio.test'
  http.defaults.adapter = async (config) => {
    const reply = await send({ ...config, data: await toNative(config.data) })
    if (reply.data instanceof native.Blob) {
      reply.data = new Blob([await reply.data.arrayBuffer()], { type: reply.data.type })
    }
    return reply
  }
}
