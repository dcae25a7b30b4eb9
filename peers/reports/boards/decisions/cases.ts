import type { DecisionRow } from '../../../../src/reports/decisions/decisions.api'
import { packageLabels } from '../../../catalogue/packages/records'
import { liveRoundsOf, type Order, type Round } from '../../../common/orders/records'
import { balanceOf } from '../../../common/payments/balances'
import { isIn, periodOf } from '../../../figures/query'
import { workKinds, workLines, type WorkKind, type WorkLine } from '../../../figures/work'
import type { Call } from '../../../kernel/endpoint'
import { filterRows, groupBy, isAmong } from '../../../kernel/lists'
import { cents, sumOf, yuan } from '../../../kernel/money'
import { shareOf } from '../../leads/query'

/** A round of the store's orders, with its money in cents. */
export interface Case {
  round: Readonly<Round>
  order: Readonly<Order>
  /** Of the order: what it costs, and what is paid of that. */
  price: number
  paid: number
  addOns: number
}

/** What an analysis of orders can be narrowed by. */
export const orderConditions = ({ collection }: Call) => ({
  serviceTypeIds: ({ order }: { order: Readonly<Order> }, ids: unknown) => isAmong(ids, order.serviceTypeId),
  seryLabelId: ({ order }: { order: Readonly<Order> }, label: keyof typeof packageLabels) =>
    order.seryLabel === packageLabels[label],
  channelIds: ({ order }: { order: Readonly<Order> }, ids: unknown) =>
    isAmong(ids, collection('customers').find(order.customerId)?.channelId),
})

/** Whether an amount in cents lies in the asked range. */
export function isAskedAmount({ body }: Call, amount: number) {
  const { minMoney, maxMoney } = body as { minMoney?: number | string; maxMoney?: number | string }
  return (!minMoney || amount >= cents(minMoney)) && (!maxMoney || amount <= cents(maxMoney))
}

/** The rounds to which something happened in the asked period. */
export function askedCases(call: Call, momentOf: (round: Readonly<Round>, order: Readonly<Order>) => string): Case[] {
  const { collection, store, body } = call
  const period = periodOf(body)
  const found = collection('orders')
    .where({ storeId: store.id })
    .flatMap((order) => liveRoundsOf(call, order.id).map((round) => ({ round, order })))
    .filter(({ round, order }) => isIn(period, momentOf(round, order)))
  return filterRows(found, body, orderConditions(call)).map(({ round, order }) => {
    const { early, late } = balanceOf(call, order.id, round.growNum)
    return { round, order, price: cents(early.due), paid: cents(early.received), addOns: cents(late.received) }
  })
}

/** All that the analyses say of some rounds; each list has columns for a part of it. */
function figuresOf(cases: readonly Case[]) {
  const orders = [...new Map(cases.map((one) => [one.order.id, one])).values()]
  const averageOf = (sum: number, count: number) => yuan(count ? Math.round(sum / count) : 0)
  const price = sumOf(orders, (one) => one.price)
  const addOns = sumOf(cases, (one) => one.addOns)
  const addOnNum = cases.filter((one) => one.addOns > 0).length
  return {
    orderNum: orders.length,
    orderAmount: yuan(price),
    received: yuan(sumOf(orders, ({ paid }) => paid)),
    averageAmount: averageOf(price, orders.length),
    roundNum: cases.length,
    photoNum: sumOf(cases, ({ round }) => Number(round.originalPhotoNum)),
    addOnNum,
    addOnRate: shareOf(addOnNum, cases.length),
    addOnAmount: yuan(addOns),
    averageAddOn: averageOf(addOns, cases.length),
  }
}

const kindOfPost = new Map(
  Object.entries(workKinds).flatMap(([kind, one]) =>
    'analysed' in one ? [[String(one.analysed), kind as WorkKind] as const] : [],
  ),
)
/** The work of the asked post; without one that of all. */
export const askedKinds = ({ body: { type } }: Call, all = Object.keys(workKinds) as WorkKind[]) => {
  const kind = kindOfPost.get(String(type))
  return kind ? [kind] : all
}

/** 1 at work, 2 gone. */
function isAskedPerson({ collection, body }: Call, clerkId: number) {
  const { clerkIds, clerkStatus } = body as { clerkIds?: number[]; clerkStatus?: number }
  const isAtWork = collection('clerks').find(clerkId)?.status === 1
  return (!clerkIds?.length || isAmong(clerkIds, clerkId)) && (!clerkStatus || isAtWork === (Number(clerkStatus) === 1))
}

/** A row for each person, the busiest first, and one for all of them together. */
export function peopleRows(
  call: Call,
  lines: readonly WorkLine[],
  figures: (own: readonly WorkLine[]) => DecisionRow,
): DecisionRow[] {
  const asked = lines.filter(({ clerkId }) => isAskedPerson(call, clerkId))
  const people = [...groupBy(asked, ({ clerkId }) => clerkId)].toSorted(
    ([, one], [, other]) => other.length - one.length,
  )
  if (!people.length) return []
  const rows = people.map(([clerkId, own]) => {
    const department = call.collection('departments').find(call.collection('clerks').find(clerkId)?.departmentId)
    const { clerkName } = own[0]!
    return { clerkId, clerkName, departmentName: department?.departmentName ?? '', ...figures(own) }
  })
  return [...rows, { clerkId: -1, clerkName: '合计', ...figures(asked) }]
}

/** Everybody who had a part in these rounds, each with their own. */
export function rowsOfCases(call: Call, cases: readonly Case[], kinds: readonly WorkKind[]) {
  const byRound = new Map(cases.map((one) => [one.round.id, one]))
  const lines = workLines(call).filter(({ round, kind }) => byRound.has(round.id) && kinds.includes(kind))
  return peopleRows(call, lines, (own) =>
    figuresOf([...new Set(own.map(({ round }) => round.id))].map((id) => byRound.get(id)!)),
  )
}
