import { md5 } from 'hash-wasm'
import { settings } from '../settings'

/**
 * A deep copy without the members that hold the empty text. A list keeps its length: an empty text in it becomes null.
 */
export function dropEmptyTexts(body: unknown): unknown {
  return JSON.parse(JSON.stringify(body), function (this: unknown, _key, value: unknown) {
    if (value !== '') return value
    return Array.isArray(this) ? null : undefined
  })
}

/** The services verify this digest of the body exactly as it is sent; a form counts as "{}". */
export function signatureOf(body: string | FormData | undefined): Promise<string> {
  const signed = body instanceof FormData ? '{}' : (body ?? 'undefined')
  return md5(signed + settings.signingText)
}

/** `getData` as the services expect it: unencoded, with the last "&". */
export function withQuery(url: string, pairs: Record<string, unknown> | undefined): string {
  if (!pairs) return url
  const given = Object.entries(pairs).filter(([, value]) => value !== undefined)
  return `${url}?${given.map(([name, value]) => `${name}=${value}&`).join('')}`
}

export function addressOf(base: string, url: string): string {
  if (/^[a-z][a-z\d+.-]*:/i.test(url)) return url
  return `${base.replace(/\/+$/, '')}/${url.replace(/^\/+/, '')}`
}
