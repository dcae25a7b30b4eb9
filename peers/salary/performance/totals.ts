import type { ClerkTotal } from '../../../src/salary/performance/performance.api'
import { sumsByKind } from '../../figures/money'
import { journalTotals } from '../../finance/journal/totals'
import { sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { SharedMoney } from './findShared'

/** The money that was found, by its kinds. */
export function moneyTotals(studio: Studio, found: readonly SharedMoney[]) {
  const lines = found.map(({ line }) => line)
  const sums = sumsByKind(lines)
  return {
    title: {
      ...journalTotals(studio, lines),
      beforeRefund: yuan(sums.earlyRefund),
      serviceRefund: yuan(sums.serviceRefund),
      otherRefund: yuan(sums.addOnRefund + sums.otherRefund),
    },
    /** What cards hold more than before. */
    cardTotal: yuan(sums.earlyRecharge + sums.addOnRecharge + sums.cardReturn - sums.cardPayment - sums.cardRefund),
  }
}

/** What each person earns of it, and all together (`qs`); whoever earns most comes first. */
export function clerkTotals({ collection }: Studio, found: readonly SharedMoney[]) {
  const shares = found.flatMap((one) => one.shares)
  const ids = [...new Set(shares.map(({ share }) => share.clerkId))]
  const totalOf = (own: typeof shares) => ({
    achievementAmount: yuan(sumOf(own, ({ amount }) => amount)),
    flowCount: new Set(own.map(({ flow }) => flow.id)).size,
  })
  const list = ids.map((clerkId): ClerkTotal => {
    const own = shares.filter(({ share }) => share.clerkId === clerkId)
    return { clerkId, clerkName: collection('clerks').find(clerkId)?.name ?? own[0]!.share.clerkName, ...totalOf(own) }
  })
  return { list: list.toSorted((one, other) => other.achievementAmount - one.achievementAmount), qs: totalOf(shares) }
}
