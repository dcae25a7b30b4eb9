import { flowStatus } from '../../../facts/money'
import { allowed, isLeader, isOperator } from '../../common/organisation/access'
import { moneyLines, payerOf, type MoneyKind, type MoneyLine } from '../../figures/money'
import { askedStores, periodOf } from '../../figures/query'
import { dayAfter, momentOf } from '../../kernel/days'
import type { Call } from '../../kernel/endpoint'
import { filterRows, mentions, isAmong } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import type { SortOrder } from '../../kernel/sorting'
import { categoriesOf } from '../categories'
import { auditsOf } from './records'
import { clerksOf, directionOf, statusOf } from './rows'

/** Every condition of the three screens; a missing or empty one sets none. */
export interface JournalQuery {
  storeIds?: unknown[]
  storeId?: unknown
  sort?: SortOrder[]
  /** The statement's: 0 by day, 1 by month, 2 by year. */
  type?: unknown
  columnType?: unknown
}

export const directions: Record<string, string | undefined> = { 1: '收入', 2: '支出' }

/** Who sold: told by the flow after middle payments only; else by the add-on sale, else by the order. */
function sellersOf(call: Call<unknown>, line: MoneyLine): number[] {
  const { flow } = line
  if (flow.saleId) return [flow.saleId]
  const sale = flow.status === flowStatus.late ? call.collection('addOnSales').find(flow.tradeId) : undefined
  return (sale?.payeeClerks ?? clerksOf(call, line)).map(({ clerkId }) => clerkId)
}

/** The kinds whose flow was recharged, by the text that tells them apart. */
const charges: Record<string, MoneyKind | undefined> = { 前期充值: 'earlyRecharge', 加挑充值: 'addOnRecharge' }

/** Some may look at the last three days only, unless they have the other reports, too. */
function earliestDay(call: Call<unknown>) {
  const isLimited =
    allowed(call, 'dailyfinance_nearlyThreeDate') && !allowed(call, '/flowReport', '/financialStatement')
  return isLimited ? momentOf(dayAfter(-2)) : ''
}

/** A statement names one store, or means all that its user may enter, and those that were closed since. */
export const isStatement = ({ storeIds }: JournalQuery) => storeIds === undefined

function storesMeant(call: Call<JournalQuery>) {
  const { body } = call
  if (!isStatement(body) || body.storeId) return askedStores(call)
  if (!isLeader(call, call.clerk)) return new Set([call.clerk.storeId])
  const { storeGroupId } = call.store
  const stores = call.collection('stores').where(isOperator(call) ? {} : { storeGroupId })
  return new Set(stores.map(({ id }) => id))
}

/** What all lists of money can be searched by. */
export const moneyConditions = {
  payMethodIds: ({ flow }: MoneyLine, ids: unknown) => isAmong(ids, flow.payMethodId),
  auditStatuss: ({ flow }: MoneyLine, states: unknown) => isAmong(states, flow.auditStatus),
  categoryIds: (line: MoneyLine, ids: unknown) => isAmong(ids, categoriesOf(line).categoryId),
  categoryIds2: (line: MoneyLine, ids: unknown) => isAmong(ids, categoriesOf(line).categoryId2),
  // a category without any below it is a path of its own
  categoryIds3: (line: MoneyLine, ids: unknown) =>
    !categoriesOf(line).categoryId3 || isAmong(ids, categoriesOf(line).categoryId3),
  businessIds: ({ order }: MoneyLine, ids: unknown) => isAmong(ids, order?.serviceType),
  serviceTypeIds: ({ order }: MoneyLine, ids: unknown) => isAmong(ids, order?.serviceTypeId),
}

/** Whether a keyword means the order or whoever paid. */
export function isOf(studio: Studio, line: MoneyLine, keyword: string) {
  const { name, mobile } = payerOf(studio, line)
  return mentions(keyword, line.order?.orderNum, name, mobile)
}

/** The money that a query of the journal finds, the newest first. */
export function findMoney(call: Call<JournalQuery>): MoneyLine[] {
  const { from, until } = periodOf(call.body)
  const earliest = earliestDay(call)
  const period = { from: from > earliest ? from : earliest, until }
  const lines = moneyLines(call, storesMeant(call), period)
  const found = filterRows(lines, call.body, {
    ...moneyConditions,
    refeQuery: (line, text) => isOf(call, line, text),
    status: (line, status) => String(statusOf(line)) === String(status),
    chargeType: ({ kind }, text) => kind === charges[text],
    capitalType: ({ kind }, type) => directionOf(kind) === directions[type],
    // one screen sends the name, another one the id
    payMethod: ({ flow }, method) => [flow.payMethod, flow.payMethodId].includes(String(method)),
    clerkIds: (line, ids) => isAmong(ids, ...clerksOf(call, line).map(({ clerkId }) => clerkId)),
    clerkId: (line, id) => isAmong(id, ...clerksOf(call, line).map(({ clerkId }) => clerkId)),
    saleIds: (line, ids) => isAmong(ids, ...sellersOf(call, line)),
    payeeId: ({ flow }, id) => isAmong(id, flow.payeeId),
    auditId: (line, id) => isAmong(id, auditsOf(call, line.flow.id)[0]?.clerkId),
    isSorvaneStore: ({ order }, sent) => Number(order?.isSorvaneStore === 1) === Number(sent),
  })
  return found.toReversed()
}
