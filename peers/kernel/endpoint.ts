import type { CallLog } from './callLog'
import type { Records } from './records'

export type Fields = Record<string, unknown>

/** Who calls; not to be read by open endpoints. What is known of them is added where staff and stores are known. */
export interface Caller {}

/** What an endpoint knows about the call it answers. */
export interface Call<Body = Fields> extends Caller {
  /** The records that all services share, by kind. */
  collection: Records['collection']
  /** The session token. */
  token: string
  body: Body
  /** The multipart form, where one was sent. */
  form: FormData
  query: Record<string, string>
  /** Named parts of the path. */
  params: Record<string, string>
  request: Request
  services: Services
}

/** What endpoints need of the running peers beside the records; areas add what is theirs. */
export interface Services {
  /** Shows a line to whoever runs the demo: a text-message code, say. */
  tell: (line: string) => void
  files: Files
  collections: Records['allCollections']
  callLog: CallLog
}

/** Uploaded files: kept with the records, served again under the address that `keep` returns. */
export interface Files {
  keep(file: File): Promise<string>
  /** Keeps a part of a file that arrives in pieces; `start` is its place in the file. */
  keepPart(upload: string, start: number, part: Blob): Promise<void>
  /** Makes the parts of an upload a file of its own and returns its address. */
  join(upload: string, fileName: string): string
  /** The reply to a request for a stored file: all of it, or the range that is asked for. */
  serve(name: string, range?: string): Response
}

export type Answer =
  | { ok: true; data: unknown; msg?: string; beside?: object }
  | { ok: false; msg: string; code?: number; errorCode?: number; data?: unknown }

export const ok = (data: unknown = null, msg?: string): Answer => ({ ok: true, data, msg })
/** With further fields that stand beside `data` in the envelope. */
export const okWith = (data: unknown, beside: object): Answer => ({ ok: true, data, beside })
/** Code 0 unless the page reads another one. */
export const refuse = (msg: string, more: { code?: number; errorCode?: number; data?: unknown } = {}): Answer => ({
  ok: false,
  msg,
  ...more,
})

/**
 * Who may call an endpoint: those who hold a right, or any of several (a flag, a page by its path, or a right by its
 * `perms`); "everybody" who is signed in; "open" to the world.
 */
export type Callers = string | readonly string[]

export type Reply = Answer | Response
export interface Endpoint {
  method: 'get' | 'post' | 'put' | 'delete'
  path: string
  callers: Callers
  /** Reads the request's body itself, as it arrives. */
  streams: boolean
  isLogged: boolean
  handler: (call: Call) => Reply | Promise<Reply>
}

/**
 * An endpoint of a service, with those who may call it: `route('post', 'product/delete', 'productList_delete', remove)`.
 * `path` is as the page writes it, `:name` a part that varies.
 */
export function route<Body = Fields>(
  method: Endpoint['method'],
  path: string,
  callers: Callers,
  handler: (call: Call<Body>) => Reply | Promise<Reply>,
  { streams = false, isLogged = true }: Partial<Pick<Endpoint, 'streams' | 'isLogged'>> = {},
): Endpoint {
  return { method, path, callers, streams, isLogged, handler: handler as Endpoint['handler'] }
}
