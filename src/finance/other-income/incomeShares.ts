import { watch } from 'vue'
import { shareOrigins, type Shares } from '@/payments'

/** Of several people only the last is known by an id. */
const lastOf = (names: string) => names.split(',').at(-1)!

/** The one person who earns from another income. */
export const payeeOf = (clerkId: number | '', names: string) =>
  clerkId ? [{ clerkId, clerkName: lastOf(names), isMaster: 1 }] : []

/** A new payee earns in place of the former one, as long as nobody has touched the share. */
export function followPayee(shares: Shares, form: { payeeId: number | ''; payee: string }) {
  watch(
    () => form.payeeId,
    (clerkId) => {
      const rows = shares.groups.flatMap((group) => group.rows)
      const [share] = rows
      if (!clerkId || rows.length !== 1 || share!.achievementType !== shareOrigins.automatic) return
      Object.assign(share!, { clerkId, clerkName: lastOf(form.payee), departmentId: undefined })
    },
  )
}
