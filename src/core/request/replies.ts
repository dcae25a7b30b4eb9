import type { ApiReply } from './types'

let goToSignIn = () => {}
/** The shell tells here how to reach the sign-in, so that requests need not know it. */
export function onSessionGone(handler: () => void) {
  goToSignIn = handler
}
export const reportSessionGone = () => goToSignIn()

/**
 * Loads a server-given address in place of the page. False for all but web addresses: anything else could run as
 * script.
 */
export function openInPlace(address: unknown) {
  const target = typeof address === 'string' ? URL.parse(address, location.href) : null
  if (!target || !['http:', 'https:'].includes(target.protocol)) return false
  location.assign(target.href)
  return true
}

/** Not a number where the reply has none; a numeric text counts as its number. */
export const codeOf = ({ code }: ApiReply) => Number.parseFloat(String(code))

/** Undefined for whatever else may answer in a service's place, such as the sign-in page of a WiFi. */
export function envelopeOf(body: unknown): ApiReply | undefined {
  if (typeof body !== 'object' || body === null) return undefined
  return ['code', 'msg', 'data'].some((member) => member in body) ? (body as ApiReply) : undefined
}

/** What came in place of a file that was asked for, or else the file. */
export async function unpack(file: Blob): Promise<unknown> {
  if (!file.size || file.type.startsWith('text/html')) return undefined
  if ((await file.slice(0, 1).text()) !== '{') return file
  const envelope = await new Response(await file.text()).json().then(envelopeOf, () => undefined)
  return envelope ?? file
}
