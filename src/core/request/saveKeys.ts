import type { RequestDescriptor, Service } from './types'

interface OpenSave {
  key: string
  since: number
}

/** Saves that are under way or got no answer, by all that they send. */
const openSaves = new Map<string, OpenSave>()
/** Whoever sends the same later than that wants it a second time. */
const longestDoubt = 10 * 60_000

/** Files can't be compared, and no service adds anything for a `get`. */
const isSave = ({ method = 'get', data }: RequestDescriptor) => method !== 'get' && !(data instanceof FormData)

/**
 * Gives a request that may write something its key. A service that knows the key answers with its first answer and writes
 * nothing again; so the same save has the same key while it is under way, and when it is tried again after no answer came.
 * `end` says that its outcome is known.
 */
export function beginSave(service: Service, request: RequestDescriptor, token: string) {
  if (!isSave(request)) return undefined
  for (const [text, { since }] of openSaves) if (Date.now() - since > longestDoubt) openSaves.delete(text)
  const { url, method, getData, data } = request
  const text = JSON.stringify([service.baseUrl(), method, url, getData, data, token])
  const save = openSaves.get(text) ?? { key: crypto.randomUUID(), since: Date.now() }
  openSaves.set(text, save)
  return {
    key: save.key,
    end() {
      if (openSaves.get(text) === save) openSaves.delete(text)
    },
  }
}
