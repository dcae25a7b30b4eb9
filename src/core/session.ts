import { ref } from 'vue'
import type { KnownRight } from '@facts/rights'
import { localText, localValue } from './storage'

/** The token that every request carries. */
export const sessionToken = localText('erpToken')

/**
 * Changes with every sign-in, other store and sign-out, as the last of their records: it tells the other windows. The token
 * may stay the same.
 */
export const sessionStamp = localText('sessionStamp')

/** By which this computer tells sessions apart; undefined without one. */
export function sessionKey() {
  const token = sessionToken.get()
  return token && token + (sessionStamp.get() ?? '')
}

/** Who is signed in, and where; `UserInfo` tells what is in it. */
export const storedIdentity = localValue<unknown>('userinfo')
export const isSignedIn = () => storedIdentity.get() !== undefined

/** Permission flag to 1 or 0. */
export const storedRights = localValue<Record<string, number>>('authPer')

/**
 * They come a moment after the first screen, and anew with each choice in the menu: what is open follows them. A screen
 * whose user has signed out isn't drawn again.
 */
const revision = ref(0)
let latest = JSON.stringify(storedRights.get())
function noteRights(rights: Record<string, number> | undefined) {
  const text = JSON.stringify(rights)
  if (rights && text !== latest) revision.value++
  latest = text
}
storedRights.onOwnChange(noteRights)
storedRights.onChange(noteRights)

export function rightsNow() {
  void revision.value
  return storedRights.get()
}

/** Whether the user holds a permission flag that every service tells, such as `orderManage_delete`. */
export const can = (flag: KnownRight, rights = rightsNow()) => Number(rights?.[flag]) === 1

/**
 * Whether a permission flag keeps something from the user. Services know no flags for many buttons; what they say nothing
 * about stays there.
 */
export const isDenied = (flag: string, rights = rightsNow()) => Number(rights?.[flag] ?? 1) === 0
