import { md5 } from 'hash-wasm'
import { isMaskedPhone } from '../helpers/texts'
import { settings } from '../settings'

const isMasked = (value: unknown) => typeof value === 'string' && isMaskedPhone(value)

/**
 * A deep copy without the members that say nothing: empty texts, which some services want, and phones that the user sees
 * with stars for digits, which a service would store so. A list keeps its length: what says nothing in it becomes null.
 */
export function withoutBlanks(body: unknown, keepsEmptyTexts = false): unknown {
  return JSON.parse(JSON.stringify(body), function (this: unknown, _key, value: unknown) {
    if (!isMasked(value) && (value !== '' || keepsEmptyTexts)) return value
    return Array.isArray(this) ? null : undefined
  })
}

/** The services verify this digest of the body exactly as it is sent; a form counts as "{}". */
export function signatureOf(body: string | FormData | undefined): Promise<string> {
  const signed = body instanceof FormData ? '{}' : (body ?? 'undefined')
  return md5(signed + settings.signingText)
}

/** `getData` as the services expect it: unencoded, with the last "&". Phones with stars for digits stay here, too. */
export function withQuery(url: string, pairs: Record<string, unknown> | undefined): string {
  if (!pairs) return url
  const given = Object.entries(pairs).filter(([, value]) => value !== undefined && !isMasked(value))
  return `${url}?${given.map(([name, value]) => `${name}=${value}&`).join('')}`
}

export function addressOf(base: string, url: string): string {
  if (/^[a-z][a-z\d+.-]*:/i.test(url)) return url
  return `${base.replace(/\/+$/, '')}/${url.replace(/^\/+/, '')}`
}
