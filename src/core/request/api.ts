import { callApi, type CallOptions, type CallResult, type Sent } from './callApi'
import type { ApiTraits, RequestDescriptor } from './types'

type Answer<T> = Promise<CallResult<Sent<T>>>
/** How one call differs from the others of its api. */
export type CallDetails = CallOptions & Omit<RequestDescriptor, 'url' | 'method' | 'data'>

/**
 * The client of a server, an api: `erpApi.post<Page<Factory>>('factory/list', query)`. A call always comes back, and has
 * told the user what went wrong.
 */
export interface Api extends ApiTraits {
  get: <T = unknown>(url: string, query?: RequestDescriptor['getData'], details?: CallDetails) => Answer<T>
  post: <T = unknown>(url: string, data?: unknown, details?: CallDetails) => Answer<T>
  put: <T = unknown>(url: string, data?: unknown, details?: CallDetails) => Answer<T>
  del: <T = unknown>(url: string, data?: unknown, details?: CallDetails) => Answer<T>
  /** For requests that are put together elsewhere. */
  send: <T = unknown>(request: RequestDescriptor, options?: CallOptions) => Answer<T>
  /**
   * The same server, for look-ups that count by what they bring: `erpApi.anyCode.get(…)`. A save needs its code, as does
   * whatever a server refuses in a box.
   */
  anyCode: Api
  /** The same server, for calls that differ in something: `erpApi.with({ okCode: 0 })`. */
  with: (traits: Partial<ApiTraits>) => Api
}

export function createApi(traits: ApiTraits): Api {
  const sending =
    (method: 'post' | 'put' | 'delete') =>
    <T>(url: string, data?: unknown, details?: CallDetails) =>
      callApi<T>(traits, { ...details, url, method, data }, details)
  return {
    ...traits,
    get: (url, getData, details) => callApi(traits, { ...details, url, method: 'get', getData }, details),
    post: sending('post'),
    put: sending('put'),
    del: sending('delete'),
    send: (request, options) => callApi(traits, request, options),
    get anyCode() {
      return createApi({ ...traits, heedsNoCode: !traits.refusesInBox })
    },
    with: (others) => createApi({ ...traits, ...others }),
  }
}
