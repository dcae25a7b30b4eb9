import { md5 } from 'hash-wasm'
import { localValue, sessionValue } from '../storage'
import type { RequestDescriptor, Service } from './types'

/** By this header of its replies a service says that a save with a known key isn't done again, but answered as it was. */
const keeperHeader = 'accept-idempotency-key'
/** The base addresses of those who do. */
const keepers = sessionValue<string[]>('keyKeepers')

export const keepsKeys = (service: Service) => keepers.get()?.includes(service.baseUrl()) ?? false

export function noteKeeper(service: Service, headers: Partial<Record<string, unknown>>) {
  if (headers[keeperHeader] && !keepsKeys(service)) keepers.set([...(keepers.get() ?? []), service.baseUrl()])
}

/** An answer that has the key with it would come again: its request has saved something, and wasn't a mere question. */
export const isKept = (headers: Partial<Record<string, unknown>>) =>
  headers['idempotency-key'] !== undefined || undefined

interface OpenSave {
  key: string
  since: number
}

/** Saves that are under way or got no answer, by the digest of all that they send. A page that is loaded again knows them. */
const openSaves = localValue<Record<string, OpenSave | undefined>>('openSaves')
/** Whoever sends the same later than that wants it a second time. */
const longestDoubt = 3_600_000

/** A file is known by what it says of itself. */
const partsOf = (form: FormData) =>
  [...form.entries()].map(([name, value]) =>
    value instanceof File ? [name, value.name, value.size, value.lastModified] : [name, value],
  )

/**
 * Gives a request that may write something its key: the same save has the same one while it is under way, and when it is
 * tried again after no answer came. `end` says that its outcome is known.
 */
export async function beginSave(
  service: Service,
  { url, method = 'get', getData, data }: RequestDescriptor,
  token: string,
) {
  if (method === 'get') return undefined
  const body = data instanceof FormData ? partsOf(data) : data
  const digest = await md5(JSON.stringify([service.baseUrl(), method, url, getData, body, token]))
  const isOpen = ([, save]: [string, OpenSave | undefined]) => save && Date.now() - save.since < longestDoubt
  const open = Object.fromEntries(Object.entries(openSaves.get() ?? {}).filter(isOpen))
  const { key } = (open[digest] ??= { key: crypto.randomUUID(), since: Date.now() })
  openSaves.set(open)
  return {
    key,
    end() {
      const { [digest]: ended, ...others } = openSaves.get() ?? {}
      if (ended?.key === key) openSaves.set(others)
    },
  }
}
