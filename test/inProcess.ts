import axios, { type AxiosInstance } from 'axios'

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
  http.defaults.baseURL = 'http://studio.test'
  http.defaults.adapter = axios.getAdapter('fetch', { env: { fetch } })
}
