import type { ApiReply, Outcome, RequestDescriptor } from './types'

/** Reply codes that mean the same in every family. */
const openAddress = 304
const signInCodes = [-3, 1000000]

let goToSignIn = () => {}
/** The router tells here how to reach the sign-in, so that requests need not know it. */
export function onSessionGone(handler: () => void) {
  goToSignIn = handler
}

/** Loads a server-given address in place of the page. Only web addresses: anything else could run as script. */
export function openInPlace(address: unknown) {
  const target = URL.parse(String(address), location.href)
  if (target && ['http:', 'https:'].includes(target.protocol)) location.assign(target.href)
}

interface ReplyRules {
  /** Codes that complete the request. */
  completes: number[]
  signIn?: number[]
}

export function readReply(
  reply: ApiReply,
  request: RequestDescriptor,
  { completes, signIn = signInCodes }: ReplyRules,
): Outcome<unknown> {
  const code = Number(reply?.code ?? NaN)
  if (completes.includes(code)) return { end: 'done', value: reply, reply }
  if (code === openAddress) {
    openInPlace(reply.data)
    return { end: 'released', why: 'moved', reply }
  }
  if (signIn.includes(code)) {
    goToSignIn()
    return { end: 'released', why: 'moved', reply }
  }
  request.fn?.(reply)
  return { end: 'released', why: 'unlisted', reply }
}
