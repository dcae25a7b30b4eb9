import { md5 } from 'hash-wasm'
import { localKeys, localValue, sessionValue } from '../storage'
import { hasEnded, longestDoubt, noteEnded, type OpenSave } from './endedSaves'
import type { ApiTraits, RequestDescriptor } from './types'

/** By this header of its replies a service says that a save with a known key isn't done again, but answered as it was. */
const keeperHeader = 'accept-idempotency-key'
/** The addresses of those who do. */
const keepers = sessionValue<string[]>('keyKeepers')

/** Who would keep the key of a request: its service, or the server that its address names. */
export const keeperOf = (api: ApiTraits, { url }: RequestDescriptor) =>
  URL.canParse(url) ? new URL(url).origin : api.baseUrl()

export const keepsKeys = (keeper: string) => keepers.get()?.includes(keeper) ?? false

export function noteKeeper(keeper: string, headers: Partial<Record<string, unknown>>) {
  if (headers[keeperHeader] && !keepsKeys(keeper)) keepers.set([...(keepers.get() ?? []), keeper])
}

/** An answer that has the key with it would come again: its request has saved something, and wasn't a mere question. */
export const isKept = (headers: Partial<Record<string, unknown>>) =>
  headers['idempotency-key'] !== undefined || undefined

/**
 * A save that is under way or got no answer, by the digest of all that it sends. Each is an entry of its own, so that no
 * window overwrites those of another, and a page that is loaded again knows them.
 */
const entryOf = (digest: string) => localValue<OpenSave>(`openSave:${digest}`)
type Entry = ReturnType<typeof entryOf>

function close(entry: Entry, { key }: OpenSave) {
  if (entry.get()?.key === key) entry.remove()
}

/** Nobody has learnt their outcome, and whoever sends the same now wants it a second time. */
function dropOld() {
  for (const key of localKeys('openSave')) {
    const entry: Entry = localValue(key)
    const isOpen = Date.now() - (entry.get()?.since ?? 0) < longestDoubt
    if (!isOpen) entry.remove()
  }
}

/** A file is known by what it says of itself. */
const partsOf = (form: FormData) =>
  [...form.entries()].map(([name, value]) =>
    value instanceof File ? [name, value.name, value.size, value.lastModified] : [name, value],
  )

/**
 * Gives a request that may write something its key: the same save has the same one while it is under way, and when it is
 * tried again after no answer came. `end` says that its outcome is known, and whether the service keeps its answer.
 */
export async function beginSave(
  api: ApiTraits,
  { url, method = 'get', getData, data }: RequestDescriptor,
  token: string,
) {
  if (method === 'get') return undefined
  const body = data instanceof FormData ? partsOf(data) : data
  const digest = await md5(JSON.stringify([api.baseUrl(), method, url, getData, body, token]))
  const entry = entryOf(digest)
  const left = entry.get()
  // one that is older than the page may have been open only when the browser last wrote its local store down
  if (left && left.since < performance.timeOrigin && (await hasEnded(left))) close(entry, left)
  dropOld()
  const save = entry.get() ?? { key: crypto.randomUUID(), since: Date.now() }
  try {
    entry.set(save)
  } catch (error) {
    console.warn('The local store is full: a save without an answer will not be known again.', error)
  }
  return {
    key: save.key,
    end(isKept?: boolean) {
      close(entry, save)
      if (isKept) noteEnded(save)
    },
  }
}
