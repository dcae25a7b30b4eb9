import type { AxiosProgressEvent, CancelToken } from 'axios'

/** What a screen hands to a request wrapper. It serves one request only. */
export interface RequestDescriptor {
  /** A path below the service's base address, with or without a leading "/", or an absolute address. */
  url: string
  /** "DELETE" and "delete" differ in whether the user is asked first. */
  method?: 'get' | 'post' | 'put' | 'delete' | 'GET' | 'POST' | 'PUT' | 'DELETE'
  data?: unknown
  /** Query pairs, written unencoded: encode values that may hold "&", "=", "#", "+" or "%". */
  getData?: Record<string, string | number | boolean | null | undefined>
  /** Query pairs of marketing exports, percent-encoded. */
  params?: Record<string, string | number>
  /** Sent by the marketing exports only. */
  headers?: Record<string, string>
  /** "blob" asks for the raw body, a file to save. */
  responseType?: 'blob'
  /** Title and text of the question before a delete. */
  content?: { title?: string; content?: string }
  /** Show the message of an unlisted reply before `fn` gets it. */
  msg?: boolean
  /** 1: `data` is JSON text that the caller prepared. */
  type?: 1
  /** Handles a reply whose code the wrapper doesn't know. */
  fn?: (reply: ApiReply) => void
  cancelToken?: CancelToken
  signal?: AbortSignal
  onUploadProgress?: (event: AxiosProgressEvent) => void
  timeout?: number
}

/** The envelope in which every service answers. */
export interface ApiReply<T = unknown> {
  code: number
  msg: string
  data: T
  /** A finer reason, which the sign-in reads. */
  errorCode?: number
}

/**
 * How a request ended. A wrapper's own promise completes on `done`, fails on `failed` and never settles on `released`;
 * `callApi` tells all of them apart.
 */
export type Outcome<T> =
  /** `value` is what the wrapper completes with, `reply` the envelope where there was one. */
  | { end: 'done'; value: unknown; reply?: ApiReply<T> }
  | { end: 'declined' }
  | { end: 'failed'; error: unknown }
  /** `moved`: the page goes elsewhere; `told`: the user has seen the message; `unlisted`: nobody has told the user. */
  | { end: 'released'; why: 'moved' | 'told' | 'unlisted'; reply: ApiReply<T> }

export interface RequestWrapper {
  <T = unknown>(request: RequestDescriptor): Promise<ApiReply<T>>
  /** Like a call, but always settles, with the way the request ended. */
  settle<T = unknown>(request: RequestDescriptor): Promise<Outcome<T>>
}
