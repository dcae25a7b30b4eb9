import type { AxiosProgressEvent } from 'axios'

/** One request to a service. */
export interface RequestDescriptor {
  /** A path below the service's base address, with or without a leading "/", or an absolute address. */
  url: string
  method?: 'get' | 'post' | 'put' | 'delete'
  data?: unknown
  /** Query pairs, written unencoded: encode values that may hold "&", "=", "#", "+" or "%". */
  getData?: Record<string, string | number | boolean | null | undefined>
  /** Query pairs of marketing exports, percent-encoded. */
  params?: Record<string, string | number>
  /** Sent by the marketing exports only. */
  headers?: Record<string, string>
  /** "blob" asks for the raw body, a file to save. */
  responseType?: 'blob'
  signal?: AbortSignal
  onUploadProgress?: (event: AxiosProgressEvent) => void
  /** The request still reaches the service when the window closes a moment later. Nobody is there for the answer. */
  outlives?: boolean
  /** For how many milliseconds no byte may move; with 0, the user ends a wait also where the request is quiet. */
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
 * Whatever form a field comes in: a number may come as a text, a text as a number, and an empty list as null. `asSent` is
 * for what a form has typed and gets back.
 */
export type FieldForm = 'number' | 'text' | 'list' | 'asSent'

/** In what the requests to one server differ from those to another. */
export interface ApiTraits {
  baseUrl: () => string
  /** The reply code that means success, 1 unless given. */
  okCode?: number | readonly number[]
  /** POST bodies carry a signature that the servers verify. */
  signed?: boolean
  keepsEmptyTexts?: boolean
  /** The form that fields of its replies have in the page, by name and at any depth. Others stay as they come. */
  fields?: Readonly<Record<string, FieldForm>>
  /** What is sent in place of a body. */
  bodyFor?: (url: string, data: unknown) => unknown
  headers?: (request: RequestDescriptor) => Record<string, string>
  /** Reply codes that say the session has ended. */
  signInCodes: number[]
  /** Code 304 names an address to go to. */
  redirects?: boolean
  /** A refusal with code 0 stays in a box until it is read. */
  refusesInBox?: boolean
  /** What comes counts, whatever its code; of what is only `shown`, also an empty list, or words in place of one. */
  heedsNoCode?: boolean | 'shown'
  /** Failures are noted in the console. */
  logs?: boolean
}
