import { conditionKinds } from '../../facts/codes'
import { auditStates } from '../../facts/money'
import { countTypes } from '../../facts/salary'
import { keyOf, type Order, type Round } from '../common/orders/records'
import { balanceOf } from '../common/payments/balances'
import { isVoided, orderFlowKinds, signOf, type Flow } from '../common/payments/records'
import { flowsAlong } from '../common/payments/returns'
import type { Terms } from '../common/salary/salaries'
import { cents } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { monthOf } from './query'

// When work and money count for a salary: at the last of all moments that a plan asks for.

/** The moment by which all has happened; empty while something hasn't. */
export const whenAll = (moments: string[]) => (moments.includes('') ? '' : (moments.toSorted().at(-1) ?? ''))

export const isRejected = ({ auditStatus }: Readonly<Flow>) => auditStatus === auditStates.rejected

/** What is asked, in cents, for what a flow pays; undefined for money that pays nothing, as a recharge. */
function dueFor(studio: Studio, flow: Readonly<Flow>) {
  const other = studio.collection('otherOrders').find(flow.otherOrderId)
  if (other) return cents(other.receivables)
  const stage = orderFlowKinds[flow.status]?.stage
  return stage && cents(balanceOf(studio, flow.orderId, flow.growNum)[stage].due)
}

/** When all was paid of what a flow pays for; money that goes back counts once what it gives back does. */
function findPaidUp(studio: Studio, flow: Readonly<Flow>): string {
  if (flow.paidUpAt) return flow.paidUpAt
  if (flow.returned?.length) {
    const payments = flow.returned.flatMap(({ flowId }) => studio.collection('flows').find(flowId) ?? [])
    return whenAll(payments.map((payment) => paidUpAt(studio, payment)))
  }
  const due = dueFor(studio, flow)
  if (due === undefined) return flow.paymentTime
  const payments = flowsAlong(studio, flow)
    .filter((one) => !isVoided(one) && !isRejected(one))
    .toSorted((one, next) => (one.paymentTime < next.paymentTime ? -1 : 1))
  let paid = 0
  for (const payment of payments) {
    paid += signOf(payment) * cents(payment.received)
    if (paid >= due) return payment.paymentTime
  }
  return ''
}
function paidUpAt(studio: Studio, flow: Readonly<Flow>) {
  const known = remember(studio, 'paid up', () => new Map<number, string>())
  const time = known.get(flow.id) ?? findPaidUp(studio, flow)
  known.set(flow.id, time)
  return time
}

/** What was paid up by the end of a month stays so, though the customer buys more later. */
export function keepPaidUp(studio: Studio, storeId: number, month: string) {
  const flows = studio.collection('flows')
  const paidUp = flows
    .where({ storeId, paidUpAt: '' })
    .map((flow) => ({ id: flow.id, paidUpAt: paidUpAt(studio, flow) }))
  for (const { id, paidUpAt: time } of paidUp) {
    if (time && monthOf(time) <= month) flows.patch(id, { paidUpAt: time })
  }
}

/** When money that moved at this time counts. */
export const countedAt = (studio: Studio, flow: Readonly<Flow>, time: string, countType: number) =>
  countType === countTypes.paidUp ? whenAll([time, paidUpAt(studio, flow)]) : time

/** By the code of a condition. */
const processes = ['shooting', 'beginner', 'select', 'refiner', 'designer', 'taked'] as const
function finishedAt({ collection }: Studio, round: Readonly<Round> | undefined, code: unknown) {
  const process = processes[Number(code)]
  if (!round || !process) return ''
  if (process !== 'shooting') return round.stages[process].finished
  return whenAll(
    collection('arrangements')
      .where(keyOf(round))
      .map(({ finished }) => finished),
  )
}

const links = { 6: 'exploiterId', 7: 'purificationId', 8: 'netSalesId', 9: 'clerkId' } as const

/** Something that somebody has earned from or done. */
export interface Line {
  clerkId: number
  time: string
  /** In cents or pieces. */
  value: number
  order?: Readonly<Order>
  round?: Readonly<Round>
  /** Of money. */
  flow?: Readonly<Flow>
}

const { process, payMethod, channel, link } = conditionKinds

/** What a condition looks at: how was paid, where the customer comes from, or in which ways they are this person's. */
function traitsOf({ collection }: Studio, { clerkId, order, flow }: Line, kind: number): unknown[] {
  if (kind === payMethod) {
    const ofOrder = () => collection('flows').where({ orderId: order!.id })
    const payments = flow ? [flow] : ofOrder().filter((one) => signOf(one) === 1)
    return payments.map(({ payMethodId }) => payMethodId)
  }
  const customer = collection('customers').find(order?.customerId ?? flow?.customerId)
  if (kind === channel) return [customer?.channelId]
  return Object.entries(links).flatMap(([code, field]) => (customer?.[field] === clerkId ? [code] : []))
}

/** When a line counts by these terms; empty while it doesn't. */
export function countsAt(studio: Studio, line: Line, { countType, conditions }: Terms) {
  const chosen = (kind: number) => conditions.filter(({ type }) => type === kind).map(({ status }) => String(status))
  const isMeant = [payMethod, channel, link].every((kind) => {
    const codes = chosen(kind)
    return !codes.length || traitsOf(studio, line, kind).some((trait) => codes.includes(String(trait)))
  })
  if (!isMeant) return ''
  const moved = line.flow ? countedAt(studio, line.flow, line.time, countType) : line.time
  return whenAll([moved, ...chosen(process).map((code) => finishedAt(studio, line.round, code))])
}
