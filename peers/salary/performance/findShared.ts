import { serviceKinds } from '../../../facts/orders'
import { askedStaff } from '../../common/organisation/sight'
import { moneyLines, type MoneyKind, type MoneyLine } from '../../figures/money'
import { askedStores, isIn, periodOf } from '../../figures/query'
import { sharesOf, type ShareLine } from '../../figures/shares'
import { isOf, moneyConditions } from '../../finance/journal/query'
import type { Call } from '../../kernel/endpoint'
import { filterRows, isAmong } from '../../kernel/lists'
import type { SortOrder } from '../../kernel/sorting'
import { isByHand } from '../../payments/shares'

/** Codes that only searches know. */
const asked = { paymentTime: '0', serviceOrders: '4', byHand: '0' }

export interface SharedQuery {
  /** Whether the period is that of the payments, or that in which people got their shares. */
  timeType?: unknown
  sortData?: SortOrder[]
}

/** Money with the shares of those whom the query means. */
export interface SharedMoney {
  line: MoneyLine
  shares: ShareLine[]
}

/** Nobody earns from it before it pays for something, or when a store spends it. */
export const withoutShares: (MoneyKind | undefined)[] = ['deposit', 'depositUsed', 'depositBack', 'otherExpense']

export const isSharedByHand = ({ flow }: MoneyLine) => flow.achievements.some(isByHand)

/** The newest first. What nobody earns from yet is found by its payment. */
export function findShared(call: Call<SharedQuery>): SharedMoney[] {
  const { collection, body } = call
  const period = periodOf(body)
  const isByPayment = String(body.timeType) === asked.paymentTime
  const isAsked = askedStaff(call, 'performance')

  const lines = moneyLines(call, askedStores(call), isByPayment ? period : { from: '', until: '' })
  const found = filterRows(lines, body, {
    ...moneyConditions,
    queryText: (line, text) => isOf(call, line, text),
    shotId: ({ flow }, id) => isAmong(id, flow.payeeId),
    serviceType: ({ order }, type) =>
      order !== undefined && (order.serviceType === serviceKinds.service) === (String(type) === asked.serviceOrders),
    channelIds: ({ customerId }, ids) => isAmong(ids, collection('customers').find(customerId)?.channelId),
    achievementType: (line, type) => isSharedByHand(line) === (String(type) === asked.byHand),
  })
  return found.toReversed().flatMap((line) => {
    if (withoutShares.includes(line.kind)) return []
    if (!line.flow.achievements.length) return isAsked() && isIn(period, line.time) ? { line, shares: [] } : []
    const shares = sharesOf(line).filter(
      ({ share, time }) => isAsked(share.clerkId) && (isByPayment || isIn(period, time)),
    )
    return shares.length ? { line, shares } : []
  })
}
