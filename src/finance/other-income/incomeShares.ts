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
 * A new payee earns in place of the former one. Where the rest of an income is paid, which `corrected` tells of, they earn
 * all of it; in a new entry, who was chosen to earn beside them stays.
 */
export function followPayee(shares: Shares, form: () => Payee, corrected?: () => Payee | undefined) {
  let former: number | '' | undefined
  watch(
    () => [form().payeeId, shares.groups] as const,
    ([payeeId, groups], [, groupsBefore]) => {
      // new shares have come for whoever is to earn, but those of a correction may come after the choice
      if (groups !== groupsBefore) former = corrected?.()?.payeeId ?? payeeId
      if (!payeeId || payeeId === former) return
      const [earner] = earnerOf(form())
      for (const row of groups.flatMap(({ rows }) => rows))
        if (corrected || row.clerkId === former)
          Object.assign(row, { clerkId: earner!.clerkId, clerkName: earner!.clerkName, departmentId: undefined })
      former = payeeId
    },
  )
}
