import { watch } from 'vue'
import type { Shares } from '@/payments'

export interface Payee {
  payeeId: number | ''
  payee: string
}

/** Of several people only the last is known by an id. */
const lastOf = (names: string) => names.split(',').at(-1)!

/** The one person who earns from another income. */
export const earnerOf = ({ payeeId: clerkId, payee }: Payee) =>
  clerkId ? [{ clerkId, clerkName: lastOf(payee), isMaster: 1 }] : []

/**
 * A new payee earns in place of the former one, whatever the ratio; who was chosen to earn beside them, or instead, stays.
 * So it is for a payment that is corrected, also where its shares come after the choice.
 */
export function followPayee(shares: Shares, form: () => Payee, corrected: () => Payee | undefined = () => undefined) {
  /** In whose place a new payee earns. */
  let former: number | '' | undefined
  watch(
    () => [form().payeeId, shares.groups] as const,
    ([payeeId, groups], [, groupsBefore]) => {
      const rows = groups.flatMap((group) => group.rows)
      const areNew = groups !== groupsBefore
      if (areNew) former = corrected()?.payeeId ?? rows[0]?.clerkId
      // the shares of a new payment have come for whoever is to earn
      if (!payeeId || payeeId === former || (areNew && !corrected())) return
      const [earner] = earnerOf(form())
      for (const row of rows)
        if (row.clerkId === former)
          Object.assign(row, { clerkId: earner!.clerkId, clerkName: earner!.clerkName, departmentId: undefined })
      former = payeeId
    },
  )
}
