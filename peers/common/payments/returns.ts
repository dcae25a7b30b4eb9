import { cardMethodId } from '../../../facts/codes'
import { flowStatus } from '../../../facts/money'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { isVoided, orderFlowKinds, signOf, type Flow, type Returned } from './records'

// A refund names the payments whose money it gives back. So a payment knows what is left of it, and a refund that is
// voided returns to where it came from.

/** What is left of a payment, in cents, for one of the sales or lines that it paid; `itemId` is 0 where it names none. */
export interface Held {
  flow: Readonly<Flow>
  itemId: number
  left: number
}

export const isByCard = (flow: Pick<Flow, 'payMethodId'>) => flow.payMethodId === cardMethodId

function itemsOf({ status, tradeId, received, orderServices }: Readonly<Flow>) {
  if (status === flowStatus.late && tradeId) return [{ itemId: tradeId, received }]
  return orderServices.map(({ serviceId, received: part }) => ({ itemId: serviceId, received: part }))
}

/** What the payments among these flows still hold. */
export function moneyLeft(flows: readonly Readonly<Flow>[]): Held[] {
  const living = flows.filter((flow) => !isVoided(flow))
  const held = living
    .filter((flow) => signOf(flow) === 1)
    .flatMap((flow) => {
      const named = itemsOf(flow).map(({ itemId, received }): Held => ({ flow, itemId, left: cents(received) }))
      const rest = cents(flow.received) - sumOf(named, ({ left }) => left)
      return rest > 0 ? [...named, { flow, itemId: 0, left: rest }] : named
    })
  for (const { flowId, itemId, received } of living.flatMap(({ returned }) => returned ?? [])) {
    const source = held.find((one) => one.flow.id === flowId && one.itemId === itemId)
    if (source) source.left -= cents(received)
  }
  return held
}

type Account = Pick<Flow, 'status' | 'orderId' | 'growNum' | 'memberId' | 'otherOrderId'>

/** All flows between which money can go back and forth: those of a card, of an other income, or of an order's stage. */
export function flowsAlong({ collection }: Studio, { status, orderId, growNum, memberId, otherOrderId }: Account) {
  const flows = collection('flows')
  if (otherOrderId) return flows.where({ otherOrderId })
  const stage = orderFlowKinds[status]?.stage
  if (!stage)
    return (['recharge', 'cardRefund'] as const).flatMap((kind) => flows.where({ memberId, status: flowStatus[kind] }))
  return flows
    .where({ orderId })
    .filter((flow) => orderFlowKinds[flow.status]?.stage === stage && (stage === 'early' || flow.growNum === growNum))
}

/**
 * What a refund can give back, in the order in which it does: first what was paid alike, the newest first. Money from a
 * card goes back to a card only.
 */
export function returnable(
  studio: Studio,
  refund: Account & Pick<Flow, 'payMethodId'>,
  itemId?: number,
  held = moneyLeft(flowsAlong(studio, refund)),
) {
  const likeness = ({ flow }: Held) =>
    Number(flow.payMethodId === refund.payMethodId) + Number(isByCard(refund) && flow.memberId === refund.memberId)
  return held
    .filter((one) => one.left > 0 && (!itemId || one.itemId === itemId))
    .filter(({ flow }) => isByCard(refund) || !isByCard(flow))
    .toReversed()
    .toSorted((one, other) => likeness(other) - likeness(one))
}

/** The payments that this amount comes from. */
export function takeFrom(held: readonly Held[], amount: number): Returned[] {
  let rest = cents(amount)
  return held.flatMap(({ flow, itemId, left }) => {
    const part = Math.min(rest, left)
    rest -= part
    return part ? { flowId: flow.id, itemId, received: yuan(part) } : []
  })
}

/** The refunds that have given back money of a payment. */
export const refundsOf = (studio: Studio, flow: Readonly<Flow>) =>
  flowsAlong(studio, flow).filter(
    (refund) => !isVoided(refund) && refund.returned?.some(({ flowId }) => flowId === flow.id),
  )

/** How much of a payment was given back. */
export function refundedOf(studio: Studio, flow: Readonly<Flow>) {
  if (signOf(flow) !== 1) return 0
  const returned = refundsOf(studio, flow).flatMap((refund) => refund.returned ?? [])
  return yuan(sumOf(returned, ({ flowId, received }) => (flowId === flow.id ? cents(received) : 0)))
}
