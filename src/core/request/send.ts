import axios, { type AxiosRequestConfig } from 'axios'
import { settings } from '../settings'
import { addressOf, signatureOf, withoutBlanks, withQuery } from './body'
import { tellOfWait } from './longWaits'
import { parseBody } from './readReply'
import { isKept, keeperOf, keepsKeys, noteKeeper } from './saveKeys'
import type { ApiTraits, RequestDescriptor } from './types'

/** Unit tests give it an adapter of their own. */
export const httpClient = axios.create({ transformRequest: [(body: unknown) => body], transformResponse: [parseBody] })

/**
 * For how long no byte may move. Then the user is told of the wait, which may take as long as a large report needs. Only a
 * request ends by itself that nobody sees waiting, or whose limit is known. An upload is stored after its last byte.
 */
const patience = { usual: 30_000, file: 300_000 }

export interface Failure {
  failure: 'cancelled' | 'silent' | 'unreached' | 'invalid'
  /** Of a reply that isn't a success to HTTP. */
  status?: number
}

/** Brings the body of the reply, whatever it says, or why there is none. */
export async function send(
  api: ApiTraits,
  request: RequestDescriptor,
  { token, saveKey, quiet }: { token: string; saveKey?: string; quiet?: boolean },
): Promise<{ body: unknown; isKept?: boolean } | Failure> {
  const isFile = request.data instanceof FormData || request.responseType
  const silence = watchSilence(request.timeout ?? (quiet ? patience[isFile ? 'file' : 'usual'] : undefined))
  const cancel = () => silence.abort()
  request.signal?.addEventListener('abort', cancel)
  try {
    const config = await configOf(api, request, token)
    const keeper = keeperOf(api, request)
    if (saveKey && keepsKeys(keeper)) Object.assign(config.headers!, { 'Idempotency-Key': saveKey })
    request.signal?.throwIfAborted()
    if (request.data instanceof FormData || request.onUploadProgress) {
      config.onUploadProgress = (event) => {
        silence.interrupt()
        request.onUploadProgress?.(event)
      }
    }
    if (request.outlives) Object.assign(config, { adapter: 'fetch', fetchOptions: { keepalive: true } })
    const reply = await httpClient.request({ ...config, signal: silence.signal, onDownloadProgress: silence.interrupt })
    noteKeeper(keeper, reply.headers)
    return { body: reply.data, isKept: isKept(reply.headers) }
  } catch (error) {
    const failure = request.signal?.aborted ? { failure: 'cancelled' as const } : failureOf(error)
    if (api.logs) log(failure, error)
    return failure
  } finally {
    silence.stop()
    request.signal?.removeEventListener('abort', cancel)
  }
}

/** Without a limit the user decides when a wait is over. */
function watchSilence(limit?: number) {
  const ending = new AbortController()
  const abort = () => ending.abort()
  let endNote: (() => void) | undefined
  const wait = () => setTimeout(limit ? abort : () => (endNote = tellOfWait(abort)), limit || patience.usual)
  let timer: ReturnType<typeof setTimeout> | undefined = wait()
  function stop() {
    clearTimeout(timer)
    timer = undefined
    endNote?.()
    endNote = undefined
  }
  function interrupt() {
    if (timer === undefined) return // the last report of progress may come after the reply
    stop()
    timer = wait()
  }
  return { signal: ending.signal, abort, interrupt, stop }
}

function failureOf(error: unknown): Failure {
  if (axios.isCancel(error)) return { failure: 'silent' }
  return axios.isAxiosError(error) ? { failure: 'unreached', status: error.response?.status } : { failure: 'invalid' }
}

/** Messages only: the error itself carries the session token. */
function log({ failure }: Failure, error: unknown) {
  if (failure === 'silent') console.error('请求超时')
  if (failure === 'invalid') console.error('无效的请求')
  if (failure === 'unreached') console.error('请求失败：', (error as Error).message)
}

async function configOf(api: ApiTraits, request: RequestDescriptor, token: string): Promise<AxiosRequestConfig> {
  const { url, method = 'get', data, params, responseType } = request
  const sent = api.bodyFor ? api.bodyFor(url, data) : data
  const body = method === 'get' ? undefined : encode(sent, api.keepsEmptyTexts)
  const headers = api.headers?.(request) ?? { erpToken: token }
  if (typeof body === 'string') headers['Content-Type'] ??= 'application/json'
  if (api.signed && method === 'post') {
    Object.assign(headers, { sign: await signatureOf(body), signCheck: '1' })
  }
  const address = addressOf(api.baseUrl(), withQuery(url, request.getData))
  return { ...routeOf(address), method, data: body, headers, params, responseType }
}

function encode(body: unknown, keepsEmptyTexts = false): string | FormData | undefined {
  if (body === undefined || typeof body === 'string' || body instanceof FormData) return body
  return JSON.stringify(withoutBlanks(body, keepsEmptyTexts))
}

/** Over the server's own lane, where whoever serves the page has one: there it holds up nobody else. */
function routeOf(address: string): AxiosRequestConfig {
  const { origin, pathname, search } = new URL(address, location.href)
  const lane = settings.lanes[`${origin}/${pathname.split('/')[1]}/`]
  return lane ? { url: lane + pathname + search, withCredentials: true } : { url: address }
}
