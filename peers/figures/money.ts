import { flowStatus, rechargeKinds } from '../../facts/money'
import { serviceKinds } from '../../facts/orders'
import type { Order } from '../common/orders/records'
import { settingsOf } from '../common/organisation/storeSettings'
import { isVoided, orderFlowKinds, type Flow } from '../common/payments/records'
import { isByCard } from '../common/payments/returns'
import { cents, sumOf } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { isIn, type Period } from './query'

/**
 * What money does for the reports. Each flow is one line of one kind, so what a report adds up is counted once. `in` came
 * in, `out` went out; a card pays with money that came in before, so `card` moves none.
 */
export const moneyKinds = {
  whole: { text: '订单全款', way: 'in' },
  earnest: { text: '订单定金', way: 'in' },
  rest: { text: '订单尾款', way: 'in' },
  service: { text: '服务收款', way: 'in' },
  addOn: { text: '加挑收款', way: 'in' },
  earlyRecharge: { text: '前期充值', way: 'in' },
  addOnRecharge: { text: '加挑充值', way: 'in' },
  deposit: { text: '预约押金', way: 'in' },
  otherIncome: { text: '其他收入', way: 'in' },
  /** A deposit that became a payment: as that it counts anew. */
  depositUsed: { text: '押金转收款', way: 'out' },
  depositBack: { text: '退回押金', way: 'out' },
  earlyRefund: { text: '前期退款', way: 'out' },
  serviceRefund: { text: '服务退款', way: 'out' },
  addOnRefund: { text: '加挑退款', way: 'out' },
  cardRefund: { text: '会员退款', way: 'out' },
  otherRefund: { text: '其他收入退款', way: 'out' },
  otherExpense: { text: '其他支出', way: 'out' },
  cardPayment: { text: '会员卡扣', way: 'card' },
  /** What was paid by card goes back to the card. */
  cardReturn: { text: '退回会员卡', way: 'card' },
} as const
export type MoneyKind = keyof typeof moneyKinds

export interface MoneyLine {
  flow: Readonly<Flow>
  kind: MoneyKind
  /** When it counts. */
  time: string
  /** In cents, never negative: the kind says which way it went. */
  amount: number
  /** Of the orders' money. */
  order: Readonly<Order> | undefined
  /** An order may have moved to another customer since, and takes its money along; 0 for whoever isn't one. */
  customerId: number
}

/** Who paid or was paid: also somebody who isn't a customer. */
export function payerOf({ collection }: Studio, { flow, customerId }: Pick<MoneyLine, 'flow' | 'customerId'>) {
  const customer = collection('customers').find(customerId)
  const other = collection('otherOrders').find(flow.otherOrderId)
  return {
    name: other?.customerName ?? customer?.name ?? flow.withdrawer,
    mobile: other?.mobile ?? customer?.mobile ?? '',
  }
}

const byStatus: Record<number, MoneyKind | undefined> = {
  [flowStatus.whole]: 'whole',
  [flowStatus.earnest]: 'earnest',
  [flowStatus.rest]: 'rest',
  [flowStatus.middle]: 'service',
  [flowStatus.late]: 'addOn',
  [flowStatus.deposit]: 'deposit',
  [flowStatus.otherIncome]: 'otherIncome',
  [flowStatus.otherExpense]: 'otherExpense',
  [flowStatus.earlyRefund]: 'earlyRefund',
  [flowStatus.middleRefund]: 'serviceRefund',
  [flowStatus.lateRefund]: 'addOnRefund',
  [flowStatus.cardRefund]: 'cardRefund',
  [flowStatus.otherRefund]: 'otherRefund',
}
/** All money of a service order is for services. */
const ofServices: Partial<Record<MoneyKind, MoneyKind>> = {
  whole: 'service',
  earnest: 'service',
  rest: 'service',
  earlyRefund: 'serviceRefund',
}

export function moneyKindOf(flow: Readonly<Flow>, order: Readonly<Order> | undefined): MoneyKind | undefined {
  if (flow.status === flowStatus.recharge)
    return flow.collectionTypeId === rechargeKinds.addOnRecharge ? 'addOnRecharge' : 'earlyRecharge'
  const kind = byStatus[flow.status]
  if (!kind || kind === 'cardRefund') return kind
  if (isByCard(flow)) return moneyKinds[kind].way === 'out' ? 'cardReturn' : 'cardPayment'
  return (order?.serviceType === serviceKinds.service && ofServices[kind]) || kind
}

/** What became of a deposit that is over. */
function endOf({ collection }: Studio, deposit: Readonly<Flow>): MoneyKind {
  if (isByCard(deposit)) return 'cardReturn'
  const payments = collection('flows').where({ orderId: deposit.orderId, tradeId: deposit.id })
  return payments.some(({ status }) => orderFlowKinds[status]?.stage === 'early') ? 'depositUsed' : 'depositBack'
}

/**
 * Everything that money did in these stores and this period, oldest first. Voided refunds did nothing. A report asks for
 * its rows and its sums together.
 */
export const moneyLines = (studio: Studio, stores: ReadonlySet<number>, period: Period): readonly MoneyLine[] =>
  remember(studio, JSON.stringify(['money', ...stores, period]), () => linesOf(studio, stores, period))

function linesOf(studio: Studio, stores: ReadonlySet<number>, period: Period) {
  const { collection } = studio
  const flows = [...stores].flatMap((storeId) => collection('flows').where({ storeId }))
  const lines = flows.flatMap((flow): MoneyLine[] => {
    if (isVoided(flow)) return []
    const isOver = flow.closedTime !== '' && isIn(period, flow.closedTime)
    if (!isOver && !isIn(period, flow.paymentTime)) return []
    const order = flow.orderId ? collection('orders').find(flow.orderId) : undefined
    const kind = moneyKindOf(flow, order)
    if (!kind) return []
    const customerId = order?.customerId ?? flow.customerId
    const line = { flow, order, customerId, amount: cents(flow.received) }
    return [
      ...(isIn(period, flow.paymentTime) ? [{ ...line, kind, time: flow.paymentTime }] : []),
      ...(isOver ? [{ ...line, kind: endOf(studio, flow), time: flow.closedTime }] : []),
    ]
  })
  return lines.toSorted(
    (one, other) => (one.time < other.time ? -1 : Number(one.time > other.time)) || one.flow.id - other.flow.id,
  )
}

/** In cents, by kind; every kind has its sum. */
export function sumsByKind(lines: readonly MoneyLine[]) {
  const sums = Object.fromEntries(Object.keys(moneyKinds).map((kind) => [kind, 0])) as Record<MoneyKind, number>
  for (const { kind, amount } of lines) sums[kind] += amount
  return sums
}

const signs = { in: 1, out: -1, card: 0 }
/** What has come in less what went out, in cents. */
export const netOf = (lines: readonly MoneyLine[]) =>
  sumOf(lines, ({ kind, amount }) => signs[moneyKinds[kind].way] * amount)

/** Sales and recharges, without what cards paid, are a store's income in any case. */
const sales: MoneyKind[] = ['whole', 'earnest', 'rest', 'service', 'addOn', 'earlyRecharge', 'addOnRecharge']
const deposits: MoneyKind[] = ['deposit', 'depositUsed']

/**
 * The income in these lines, in cents. Deposits, until they become payments, and other income belong to it where the
 * store has set it so; what is given back is a sum of its own.
 */
export function incomeOf(studio: Studio, lines: readonly MoneyLine[]) {
  const stores = new Map<number, ReadonlySet<MoneyKind>>()
  function incomesOf(storeId: number) {
    const { depositInFinance, otherPaymentInFinance } = settingsOf(studio, storeId)
    const others: MoneyKind[] = otherPaymentInFinance ? ['otherIncome'] : []
    const kinds = new Set([...sales, ...(depositInFinance ? deposits : []), ...others])
    stores.set(storeId, kinds)
    return kinds
  }
  return netOf(lines.filter(({ flow, kind }) => (stores.get(flow.storeId) ?? incomesOf(flow.storeId)).has(kind)))
}
