import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { serviceKinds, type OrderService } from '../orders/records'
import { auditStates, cardMethodId, flowStatus, orderFlowKinds, type Flow, type MoneyStage } from './records'

// The only code that adds up flows. It counts in cents and answers in yuan.

const inYuan = <Name extends string>(sums: Record<Name, number>) =>
  Object.fromEntries(Object.entries<number>(sums).map(([name, sum]) => [name, yuan(sum)])) as Record<Name, number>

const signed = (flow: Flow) => (orderFlowKinds[flow.status]?.sign ?? 0) * cents(flow.received)
const isByCard = (flow: Flow) => flow.payMethodId === cardMethodId
const priceOf = ({ productPrice, productNum }: OrderService) => cents(productPrice) * productNum

/** Something with a price of its own: a service line or an add-on sale. */
interface Item {
  id: number
  due: number
}

/** What a stage of a round asks for, and the flows that count in it, oldest first. Early money is booked on round 1. */
function accountOf({ collection }: Studio, orderId: number, growNum: number, stage: MoneyStage) {
  const order = collection('orders').find(orderId)
  const isService = order?.serviceType === serviceKinds.service
  const lines = collection('orderServices').where({ orderId, growNum })
  const asItem = (line: OrderService) => ({ id: line.id, due: priceOf(line) })
  const items: Item[] = {
    early: () => (isService ? lines.map(asItem) : []),
    middle: () => (isService ? [] : lines.filter(({ moneyAffiliation }) => moneyAffiliation === 2).map(asItem)),
    late: () =>
      collection('addOnSales')
        .where({ orderId, growNum })
        .map(({ id, receivables }) => ({ id, due: cents(receivables) })),
  }[stage]()
  const flows = collection('flows')
    .where({ orderId })
    .filter((flow) => orderFlowKinds[flow.status]?.stage === stage && flow.cancelStatus !== 1)
    .filter((flow) => (stage === 'early' ? 1 : flow.growNum) === growNum)
    .toSorted((one, other) => one.id - other.id)

  const itemsDue = sumOf(items, ({ due }) => due)
  if (stage !== 'early') return { items, flows, due: itemsDue }
  const price = items.length ? itemsDue : cents(order?.seryPrice)
  return { items, flows, due: growNum === 1 ? price - cents(order?.discountAmount) : 0 }
}

function sumsOf({ due, flows }: { due: number; flows: Flow[] }) {
  const received = sumOf(flows, signed)
  const audited = (status: number) =>
    sumOf(
      flows.filter(({ auditStatus }) => auditStatus === status),
      signed,
    )
  return inYuan({
    due,
    /** Less what was given back, so this is also what can be refunded. */
    received,
    arrears: due - received,
    refunded: sumOf(flows, (flow) => Math.max(0, -signed(flow))),
    /** The part of `received` that may only go back to a card. */
    byCard: Math.max(0, Math.min(received, sumOf(flows.filter(isByCard), signed))),
    passed: audited(auditStates.passed),
    rejected: audited(auditStates.rejected),
  })
}

/** What a round costs and what is paid, by stage and in all. A refund makes its amount due again. */
export function balanceOf(studio: Studio, orderId: number, growNum: number) {
  const accounts = (['early', 'middle', 'late'] as const).map((stage) => accountOf(studio, orderId, growNum, stage))
  const [early, middle, late] = accounts.map(sumsOf)
  const deposits = studio
    .collection('flows')
    .where({ orderId })
    .filter(({ status, closedTime }) => status === flowStatus.deposit && !closedTime)
  return {
    early: early!,
    middle: middle!,
    late: late!,
    total: sumsOf({ due: sumOf(accounts, ({ due }) => due), flows: accounts.flatMap(({ flows }) => flows) }),
    /** Held for the customer: no payment yet. */
    deposit: growNum === 1 ? yuan(sumOf(deposits, ({ received }) => cents(received))) : 0,
  }
}

/**
 * What is due, paid and open on each service line (early and middle stage) or add-on sale (late stage), by its id. A
 * payment that names no item fills them from the first; a refund empties them from the last.
 */
export function itemBalances(studio: Studio, orderId: number, growNum: number, stage: MoneyStage) {
  const { items, flows } = accountOf(studio, orderId, growNum, stage)
  const accounts = items.map((item) => ({ ...item, received: 0 }))
  for (const flow of flows) {
    let rest = signed(flow)
    const named =
      flow.tradeId && stage === 'late' ? [{ serviceId: flow.tradeId, received: flow.received }] : flow.orderServices
    for (const { serviceId, received } of rest > 0 ? named : []) {
      const account = accounts.find(({ id }) => id === serviceId)
      if (!account) continue
      account.received += cents(received)
      rest -= cents(received)
    }
    for (const account of rest > 0 ? accounts : accounts.toReversed()) {
      const part =
        rest > 0 ? Math.min(rest, Math.max(0, account.due - account.received)) : Math.max(rest, -account.received)
      account.received += part
      rest -= part
    }
  }
  return new Map(accounts.map(({ id, due, received }) => [id, inYuan({ due, received, arrears: due - received })]))
}

/** What was put on a card and what has gone from it. */
export function cardBalance({ collection }: Studio, memberId: number) {
  const flows = collection('flows')
    .where({ memberId })
    .filter(({ cancelStatus }) => cancelStatus !== 1)
  const sum = (status: number, field: 'totalAmount' | 'received' | 'giveAmount') =>
    sumOf(flows, (flow) => (flow.status === status ? cents(flow[field]) : 0))
  const { recharge, cardRefund, deposit } = flowStatus
  const received = sum(recharge, 'received') - sum(cardRefund, 'received')
  const giveAmount = sum(recharge, 'giveAmount') - sum(cardRefund, 'giveAmount')
  const arrears = sum(recharge, 'totalAmount') - sum(recharge, 'received') - sum(recharge, 'giveAmount')
  const consumpAmount = sumOf(flows, (flow) =>
    flow.status === deposit && !flow.closedTime ? cents(flow.received) : signed(flow),
  )
  const totalAmount = received + giveAmount + arrears
  return inYuan({ totalAmount, received, giveAmount, arrears, consumpAmount, balance: totalAmount - consumpAmount })
}

/** How much of a payment was given back: what its stage would lack without it. Refunds name no payment. */
export function refundedOf(studio: Studio, flow: Readonly<Flow>) {
  const kind = orderFlowKinds[flow.status]
  if (kind?.sign !== 1) return 0
  const sums = sumsOf(accountOf(studio, flow.orderId, kind.stage === 'early' ? 1 : flow.growNum, kind.stage))
  return yuan(Math.max(0, cents(flow.received) - cents(isByCard(flow) ? sums.byCard : sums.received)))
}
