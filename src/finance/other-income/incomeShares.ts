import { watch } from 'vue'
import { byRates, loadSplitRates, shareOrigins, splitTypes, type Shares, type SplitRates } from '@/payments'

/** The rates of the store that takes the money. */
export const loadIncomeRates = (storeId: number) => loadSplitRates(splitTypes.otherIncome, storeId)

/** Of several people only the last is known by an id. */
const lastOf = (names: string) => names.split(',').at(-1)!

/** One person earns from another income, at the main rate. */
export const earnersBy = (rates: SplitRates | undefined, clerkId: number | '', names: string) =>
  clerkId ? byRates(rates, [{ clerkId, clerkName: lastOf(names), isMaster: 1 }]) : []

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
