import axios, { type AxiosInstance, type AxiosRequestConfig } from 'axios'
import { toast } from '../feedback'
import { localStore } from '../storage'
import { addressOf, dropEmptyTexts, signatureOf, trimOrderQuery, withQuery } from './body'
import { closeCheckMask, openCheckMask } from './checkMask'
import { confirmDialog } from './dialogs'
import type { ApiReply, Outcome, RequestDescriptor, RequestWrapper } from './types'

/** In what one service family's requests differ from another's. */
interface Family {
  baseUrl: () => string
  /** POST bodies carry a signature that the services verify. */
  signed?: boolean
  keepsEmptyTexts?: boolean
  asksBefore: (request: RequestDescriptor) => boolean
  /** Addresses of order lists, whose search text is trimmed. */
  orderLists?: string[]
  /** Puts the full-screen mask over image-server checks, after running this. */
  checksServer?: () => void
  completesWithBlob?: boolean
  headers?: (request: RequestDescriptor) => Record<string, string>
  /** Builds the address where it isn't base, path and `getData`. */
  query?: (request: RequestDescriptor) => Record<string, unknown> | undefined
  read: (reply: ApiReply, request: RequestDescriptor) => Outcome<unknown>
  onFailure?: (error: unknown) => void
}

/** Every family's HTTP client; unit tests give them an adapter of their own. */
export const httpClients: AxiosInstance[] = []

const serverCheckPath = 'img/checkServer'
const serverCheckTimeout = 60_000

export function createWrapper(family: Family): RequestWrapper {
  const http = axios.create({ transformRequest: [(body: unknown) => body] })
  httpClients.push(http)

  async function configOf(request: RequestDescriptor): Promise<AxiosRequestConfig> {
    const { url, method = 'get', data } = request
    const isOrderList = family.orderLists?.some((path) => url.includes(path))
    const cleaned = isOrderList ? trimOrderQuery(data) : data
    const body = method.toLowerCase() === 'get' ? undefined : encode(cleaned, family.keepsEmptyTexts)
    const headers: Record<string, string> = family.headers?.(request) ?? { erpToken: localStore.get('erpToken') ?? '' }
    if (typeof body === 'string') headers['Content-Type'] ??= 'application/json'
    if (family.signed && method.toLowerCase() === 'post') {
      Object.assign(headers, { sign: await signatureOf(body), signCheck: '1' })
    }
    return {
      url: addressOf(family.baseUrl(), withQuery(url, family.query ? family.query(request) : request.getData)),
      method,
      data: body,
      headers,
      params: request.params,
      responseType: request.responseType,
      cancelToken: request.cancelToken,
      signal: request.signal,
      onUploadProgress: request.onUploadProgress,
      timeout: request.timeout,
    }
  }

  async function send(request: RequestDescriptor): Promise<Outcome<unknown>> {
    const checksServer = family.checksServer && request.url.includes(serverCheckPath)
    try {
      const config = await configOf(request)
      if (checksServer) {
        family.checksServer?.()
        openCheckMask()
        config.timeout ??= serverCheckTimeout
      }
      const { data } = await http.request<ApiReply>(config)
      if (checksServer) closeCheckMask()
      if (request.responseType === 'blob' && family.completesWithBlob) return { end: 'done', value: data }
      return family.read(data, request)
    } catch (error) {
      // A screen that cancels a check starts the next one at once and keeps the mask.
      if (checksServer && !axios.isCancel(error)) closeCheckMask()
      family.onFailure?.(error)
      return { end: 'failed', error }
    }
  }

  async function settle(request: RequestDescriptor): Promise<Outcome<unknown>> {
    if (family.asksBefore(request) && !(await confirmDialog(request.content))) {
      toast.info('已取消删除')
      return { end: 'declined' }
    }
    return send(request)
  }

  const wrapper = async (request: RequestDescriptor) => {
    const outcome = await settle(request)
    if (outcome.end === 'failed') throw outcome.error
    if (outcome.end === 'declined') return {}
    if (outcome.end === 'done') return outcome.value
    return new Promise(() => {}) // released: the screen's continuation doesn't run
  }
  return Object.assign(wrapper, { settle }) as RequestWrapper
}

function encode(body: unknown, keepsEmptyTexts = false): string | FormData | undefined {
  if (body === undefined || typeof body === 'string' || body instanceof FormData) return body
  return JSON.stringify(keepsEmptyTexts ? body : dropEmptyTexts(body))
}
