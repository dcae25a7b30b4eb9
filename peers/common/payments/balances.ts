import { auditStates, flowStatus } from '../../../facts/money'
import { serviceKinds } from '../../../facts/orders'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { remember } from '../../kernel/remember'
import type { OrderService } from '../orders/records'
import { isVoided, orderFlowKinds, signOf, type Flow, type MoneyStage } from './records'
import { flowsAlong, moneyLeft, isByCard } from './returns'

// The only code that adds up flows. It counts in cents and answers in yuan.
//
// Early money, a deposit too, is the order's, whichever of its rounds live: it is booked on round 1 and counts for each.
// Middle and late money is the round's own.

const inYuan = <Name extends string>(sums: Record<Name, number>) =>
  Object.fromEntries(Object.entries<number>(sums).map(([name, sum]) => [name, yuan(sum)])) as Record<Name, number>

const signed = (flow: Flow) => signOf(flow) * cents(flow.received)
const priceOf = ({ productPrice, productNum }: OrderService) => cents(productPrice) * productNum

/** Something with a price of its own: a service line or an add-on sale. */
interface Item {
  id: number
  due: number
}

const stageStatus = { early: flowStatus.whole, middle: flowStatus.middle, late: flowStatus.late }

/** What a stage of a round asks for, and the flows that count in it. */
function accountOf(studio: Studio, orderId: number, growNum: number, stage: MoneyStage) {
  const { collection } = studio
  const order = collection('orders').find(orderId)
  const isService = order?.serviceType === serviceKinds.service
  const asItem = (line: OrderService) => ({ id: line.id, due: priceOf(line) })
  const itemsOf: Record<MoneyStage, () => Item[]> = {
    early: () => (isService ? collection('orderServices').where({ orderId }).map(asItem) : []),
    middle: () => {
      const lines = isService ? [] : collection('orderServices').where({ orderId, growNum, moneyAffiliation: 2 })
      return lines.map(asItem)
    },
    late: () =>
      collection('addOnSales')
        .where({ orderId, growNum })
        .map(({ id, receivables }) => ({ id, due: cents(receivables) })),
  }
  const items = itemsOf[stage]()
  const flows = flowsAlong(studio, { ...noOwner, status: stageStatus[stage], orderId, growNum }).filter(
    (flow) => !isVoided(flow),
  )
  const itemsDue = sumOf(items, ({ due }) => due)
  if (stage !== 'early') return { items, flows, due: itemsDue }
  return { items, flows, due: (items.length ? itemsDue : cents(order?.seryPrice)) - cents(order?.discountAmount) }
}
const noOwner = { memberId: 0, otherOrderId: 0 }

type Account = Pick<ReturnType<typeof accountOf>, 'due' | 'flows'>

function sumsOf({ due, flows }: Account) {
  const received = sumOf(flows, signed)
  const audited = (status: number) =>
    sumOf(
      flows.filter(({ auditStatus }) => auditStatus === status),
      signed,
    )
  const fromCards = moneyLeft(flows).filter(({ flow }) => isByCard(flow))
  return inYuan({
    due,
    /** Less what was given back, so this is also what can be refunded. */
    received,
    arrears: due - received,
    refunded: sumOf(flows, (flow) => Math.max(0, -signed(flow))),
    /** The part of `received` that may only go back to a card. */
    byCard: sumOf(fromCards, ({ left }) => left),
    passed: audited(auditStates.passed),
    rejected: audited(auditStates.rejected),
  })
}

const together = (accounts: Account[]): Account => ({
  due: sumOf(accounts, ({ due }) => due),
  flows: accounts.flatMap(({ flows }) => flows),
})

/**
 * What a customer owes and has paid at a round, by stage and in all. A refund makes its amount due again. Rounds of one
 * order share their early money, so whoever adds up several takes `orderBalance`.
 */
export function balanceOf(studio: Studio, orderId: number, growNum: number) {
  const accounts = (['early', 'middle', 'late'] as const).map((stage) => accountOf(studio, orderId, growNum, stage))
  const [early, middle, late] = accounts.map(sumsOf)
  const deposits = studio.collection('flows').where({ orderId, status: flowStatus.deposit, closedTime: '' })
  return {
    early: early!,
    middle: middle!,
    late: late!,
    total: sumsOf(together(accounts)),
    /** Held for the customer: no payment yet. */
    deposit: yuan(sumOf(deposits, ({ received }) => cents(received))),
  }
}

/** What an order's package costs, or its services. */
export const earlyPrice = (studio: Studio, orderId: number) => yuan(accountOf(studio, orderId, 1, 'early').due)

/** What an order costs and what is paid, with the early money once and the rest of these rounds. */
export const orderBalance = (studio: Studio, orderId: number, growNums: number[]) =>
  sumsOf(
    together([
      accountOf(studio, orderId, 1, 'early'),
      ...growNums.flatMap((growNum) =>
        (['middle', 'late'] as const).map((stage) => accountOf(studio, orderId, growNum, stage)),
      ),
    ]),
  )

/**
 * What is due, paid and open on each service line (early and middle stage) or add-on sale (late stage), by its id. Money
 * that names no item fills them from the first.
 */
export function itemBalances(studio: Studio, orderId: number, growNum: number, stage: MoneyStage) {
  const { items, flows } = accountOf(studio, orderId, growNum, stage)
  const held = moneyLeft(flows)
  const heldFor = (itemId: number) => sumOf(held, (one) => (one.itemId === itemId ? one.left : 0))
  let unnamed = heldFor(0)
  return new Map(
    items.map(({ id, due }) => {
      const named = heldFor(id)
      const part = Math.min(unnamed, Math.max(0, due - named))
      unnamed -= part
      const received = named + part
      return [id, inYuan({ due, received, arrears: due - received })]
    }),
  )
}

/** Whether money that was given back still has its place: what it paid may have been paid anew, or be gone. */
export function whyNotPaidAgain(studio: Studio, refund: Readonly<Flow>) {
  const { status, orderId, growNum, received, returned = [] } = refund
  const { items, flows, due } = accountOf(studio, orderId, growNum, orderFlowKinds[status]!.stage)
  if (cents(received) > due - sumOf(flows, signed)) return '作废后已收金额将超过应收金额，不能作废'
  const held = moneyLeft(flows)
  for (const itemId of new Set(returned.map((part) => part.itemId))) {
    if (!itemId) continue
    const item = items.find(({ id }) => id === itemId)
    if (!item) return '退款对应的加挑或服务已删除，不能作废'
    const paid = [
      ...held.map((one) => ({ ...one, part: one.left })),
      ...returned.map((one) => ({ ...one, part: cents(one.received) })),
    ]
    if (sumOf(paid, (one) => (one.itemId === itemId ? one.part : 0)) > item.due) {
      return '退款对应的加挑或服务已重新收款，不能作废'
    }
  }
  return undefined
}

/** What another income asks for and has brought. What was given back isn't owed again. */
export function otherBalance({ collection }: Studio, { id, receivables }: { id: number; receivables: number }) {
  const flows = collection('flows').where({ otherOrderId: id })
  const living = flows.filter((flow) => !isVoided(flow))
  const sum = (sign: number) => sumOf(living, (flow) => Math.max(0, sign * signed(flow)))
  const due = cents(receivables)
  const received = sum(1)
  const refunded = sum(-1)
  const fromCards = moneyLeft(flows).filter(({ flow }) => isByCard(flow))
  return inYuan({
    due,
    received,
    arrears: due - received,
    refunded,
    refundable: received - refunded,
    /** The part of it that may only go back to a card. */
    byCard: sumOf(fromCards, ({ left }) => left),
  })
}

/** What refunds have put on a card, by the card that had paid it; under 0 what was paid in another way. */
function givenBackTo({ collection }: Studio, memberId: number) {
  const sums = new Map([[0, 0]])
  const refunds = collection('flows')
    .where({ memberId })
    .filter((flow) => signOf(flow) === -1 && flow.status !== flowStatus.cardRefund && !isVoided(flow))
  for (const { flowId, received } of refunds.flatMap(({ returned }) => returned ?? [])) {
    const payment = collection('flows').find(flowId)
    const card = payment && isByCard(payment) ? payment.memberId : 0
    sums.set(card, (sums.get(card) ?? 0) + cents(received))
  }
  return sums
}

/** What can be paid out of a card in money: what came in as money, there or on the card that had paid with it. */
export function payableFrom(studio: Studio, memberId: number) {
  const paidInto = (id: number) => cents(cardBalance(studio, id).received) + givenBackTo(studio, id).get(0)!
  const moved = [...givenBackTo(studio, memberId)].filter(([card]) => card && card !== memberId)
  const { balance, arrears } = cardBalance(studio, memberId)
  const money = paidInto(memberId) + sumOf(moved, ([card, amount]) => Math.min(amount, paidInto(card)))
  return yuan(Math.max(0, Math.min(cents(balance) - cents(arrears), money)))
}

/** What was put on a card and what has gone from it. */
export function cardBalance({ collection }: Studio, memberId: number) {
  const flows = collection('flows')
    .where({ memberId })
    .filter((flow) => !isVoided(flow))
  const sum = (status: number, field: 'totalAmount' | 'received' | 'giveAmount') =>
    sumOf(flows, (flow) => (flow.status === status ? cents(flow[field]) : 0))
  const { recharge, cardRefund, deposit } = flowStatus
  const received = sum(recharge, 'received') - sum(cardRefund, 'received')
  const giveAmount = sum(recharge, 'giveAmount') - sum(cardRefund, 'giveAmount')
  const arrears = sum(recharge, 'totalAmount') - sum(recharge, 'received') - sum(recharge, 'giveAmount')
  const spent = flows.filter(({ status, closedTime }) => status !== recharge && status !== cardRefund && !closedTime)
  const consumpAmount = sumOf(spent, (flow) => (flow.status === deposit ? cents(flow.received) : signed(flow)))
  const totalAmount = received + giveAmount + arrears
  return inYuan({ totalAmount, received, giveAmount, arrears, consumpAmount, balance: totalAmount - consumpAmount })
}

/** What a store's customers still have on their cards. */
export const heldOnCards = (studio: Studio, storeId: number) =>
  remember(studio, `held on cards ${storeId}`, () => {
    const cards = studio.collection('memberCards').where({ storeId, isDel: 0 })
    return yuan(sumOf(cards, ({ id }) => cents(cardBalance(studio, id).balance)))
  })
