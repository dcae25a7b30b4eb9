import type { Studio } from '../../kernel/records'
import { keyOf, type RoundKey } from '../orders/records'

const noCount = '' as number | ''

/** How much work the customer has asked for, in photos. */
export const workCounts = { refinerCount: noCount, rongCount: noCount, duibiCount: noCount, paibanCount: noCount }

/** What of a selection's result has no other home: state and staff are its stage's, dates those of appointments. */
export type Selection = typeof workCounts & RoundKey & { id: number; tSorvaneRemarks: string }

declare module '../../kernel/records' {
  interface RecordKinds {
    selections: Selection
  }
}

/** Empty until it was first saved. */
export function agreedAt({ collection }: Studio, round: RoundKey) {
  const { refinerCount, rongCount, duibiCount, paibanCount, tSorvaneRemarks } = collection('selections').where(
    keyOf(round),
  )[0] ?? { ...workCounts, tSorvaneRemarks: '' }
  return { refinerCount, rongCount, duibiCount, paibanCount, tSorvaneRemarks }
}
