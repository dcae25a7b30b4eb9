import type { Share } from '../common/payments/records'
import { cents } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { moneyKinds, moneyLines, type MoneyLine } from './money'

/** What one person earns from a flow. */
export interface ShareLine extends Pick<MoneyLine, 'flow' | 'kind' | 'order'> {
  share: Readonly<Share>
  /** When the person got it, which may be long after the payment. Lists and salaries go by it. */
  time: string
  /** In cents; below 0 where the money went back. */
  amount: number
}

const isGivenBack = ({ kind }: MoneyLine) => moneyKinds[kind].way === 'out' || kind === 'cardReturn'

/** Nobody earns from what a store spends. */
export function sharesOf(line: MoneyLine): ShareLine[] {
  const { flow, kind, order } = line
  const sign = isGivenBack(line) ? -1 : 1
  return (kind === 'otherExpense' ? [] : flow.achievements).map((share) => ({
    flow,
    kind,
    order,
    share,
    time: share.allocatedAt,
    amount: sign * cents(share.achievementAmount),
  }))
}

/** All shares of all stores, for reports to choose from by time, person or store. */
export const shareLines = (studio: Studio): readonly ShareLine[] =>
  remember(studio, 'shares', () => {
    const stores = studio.collection('stores').all()
    return moneyLines(studio, new Set(stores.map(({ id }) => id)), { from: '', until: '' }).flatMap(sharesOf)
  })
