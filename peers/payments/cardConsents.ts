import { settingsOf } from '../common/organisation/storeSettings'
import type { MemberCard } from '../common/payments/records'
import type { Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'

/** The holder of a card has read out the code that was sent to them. It is good for one payment, by who typed it. */
interface CardConsent {
  id: number
  mobile: string
  clerkId: number
  /** Milliseconds since the epoch. */
  expires: number
}

const lifetime = 2 * 60 * 60_000

export function noteConsent({ collection, clerk }: Call<unknown>, mobile: string) {
  collection('cardConsents').upsert({ mobile, clerkId: clerk.id }, { expires: Date.now() + lifetime })
}

/** Whether a card may be charged, as far as its holder is concerned. */
export function hasConsent(call: Call<unknown>, { mobile }: Readonly<MemberCard>) {
  if (Number(settingsOf(call, call.store.id).isMobileCode) !== 0) return true
  const [consent] = call.collection('cardConsents').where({ mobile, clerkId: call.clerk.id })
  return consent !== undefined && consent.expires >= Date.now()
}

export const useUpConsent = ({ collection }: Studio, clerkId: number, mobile = '') =>
  collection('cardConsents').removeWhere({ mobile, clerkId })

declare module '../kernel/records' {
  interface RecordKinds {
    cardConsents: CardConsent
  }
}
