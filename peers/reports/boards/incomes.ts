import { settingsOf } from '../../common/organisation/storeSettings'
import { moneyLines, type MoneyKind, type MoneyLine } from '../../figures/money'
import { isDayIn, type Period } from '../../figures/query'
import { clerksOf } from '../../finance/journal/rows'
import type { Call } from '../../kernel/endpoint'
import { cents } from '../../kernel/money'
import { activityFigures } from '../../marketing/figures'

/** What a store may count as its performance, by the codes of its setting. Activities are paid online. */
export const incomeSources = {
  1: { text: '订单收入', kinds: ['whole', 'earnest', 'rest', 'service', 'addOn'] },
  2: { text: '会员收入', kinds: ['earlyRecharge', 'addOnRecharge'] },
  3: { text: '其他收入', kinds: ['otherIncome'] },
  4: { text: '活动收入', kinds: [] },
} satisfies Record<number, { text: string; kinds: MoneyKind[] }>
const online = '4'
const sources = new Map(
  Object.entries(incomeSources).flatMap(([source, { kinds }]) =>
    kinds.map((kind): [MoneyKind, string] => [kind, source]),
  ),
)

export interface Income {
  /** A code of `incomeSources`. */
  source: string
  /** In cents. */
  amount: number
  /** Who sold. */
  clerkIds: number[]
  /** None of what was paid online. */
  line?: MoneyLine
}

/** All that the user's store has taken in during a period. */
export function incomesOf(call: Call, period: Period): Income[] {
  const { id: storeId } = call.store
  const atDesk = moneyLines(call, new Set([storeId]), period).flatMap((line): Income[] => {
    const source = sources.get(line.kind)
    const clerkIds = clerksOf(call, line).map(({ clerkId }) => clerkId)
    return source ? [{ source, amount: line.amount, clerkIds, line }] : []
  })
  const ofActivities = activityFigures(call, call.collection('activities').where({ storeId }))
    .filter(({ money, date }) => money && isDayIn(period, date))
    .map(({ money, clerkId }): Income => ({ source: online, amount: cents(money), clerkIds: [clerkId] }))
  return [...atDesk, ...ofActivities]
}

/** The incomes that the store counts as its performance. */
export function performanceIn(call: Call, incomes: readonly Income[]) {
  const counted = settingsOf(call, call.store.id).reportSaleReceivableList.map(String)
  return incomes.filter(({ source }) => counted.includes(source))
}
