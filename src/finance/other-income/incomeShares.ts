import { watch } from 'vue'
import { mapData } from '@/core/request'
import { byRates, loadSplitRates, shareOrigins, splitTypes, type Shares, type ShareRules } from '@/payments'

export const incomeShareRules: ShareRules = { rounds: ['rows', 'sent'], isMaster: 'given', sort: 'place' }

/** One person earns from another income, at the main rate of the store that takes the money. */
export const loadEarner = async (clerkId: number | '', clerkName: string, storeId: number) =>
  mapData(await loadSplitRates(splitTypes.otherIncome, storeId), (rates) =>
    clerkId ? byRates(rates, [{ clerkId, clerkName, isMaster: 1 }]) : [],
  )

/** A new payee earns in place of the former one, as long as nobody has touched the share. */
export function followPayee(shares: Shares, form: { payeeId: number | ''; payee: string }) {
  watch(
    () => form.payeeId,
    (clerkId) => {
      const rows = shares.groups.flatMap((group) => group.rows)
      const [share] = rows
      if (!clerkId || rows.length !== 1 || share!.achievementType !== shareOrigins.automatic) return
      Object.assign(share!, { clerkId, clerkName: form.payee.split(',').at(-1), departmentId: undefined })
    },
  )
}
