import { flowStatus } from '../../facts/money'
import { serviceKinds, stageStates } from '../../facts/orders'
import { shootingStatus } from '../common/orders/orderStatus'
import { keyOf, liveRoundsOf, type Order, type OrderService, type Round } from '../common/orders/records'
import { cardBalance } from '../common/payments/balances'
import {
  isVoided,
  orderFlowKinds,
  signOf,
  type Flow,
  type MemberCard,
  type MoneyStage,
} from '../common/payments/records'
import { moneyLeft, isByCard } from '../common/payments/returns'
import { cents, sumOf } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'

/** What has become of the money that was paid for an order or onto a card. In cents. */
export interface Consumption {
  storeId: number
  customerId: number
  order?: Readonly<Order>
  card?: Readonly<MemberCard>
  received: number
  consumed: number
  left: number
  /** What an order has consumed of its package's price, its services and its add-ons. */
  forPackage: number
  forServices: number
  forAddOns: number
}

export const isShot = ({ collection }: Studio, round: Readonly<Round>) =>
  shootingStatus(collection('arrangements').where(keyOf(round))) === stageStates.done

/** What was opened in a store, without deleted ones. */
export const livingOrders = (studio: Studio, storeId: number) =>
  studio
    .collection('orders')
    .where({ storeId })
    .filter((order) => liveRoundsOf(studio, order.id).length)

const net = (flows: readonly Readonly<Flow>[]) =>
  sumOf(flows, (flow) => (isByCard(flow) ? 0 : signOf(flow) * cents(flow.received)))

/** What was paid for services that are done. Money that names none pays them from the first. */
function paidForDone(flows: readonly Readonly<Flow>[], lines: readonly Readonly<OrderService>[]) {
  const open = new Map(lines.map(({ id, productPrice, productNum }) => [id, cents(productPrice) * productNum]))
  const done = new Set(lines.filter(({ serviceStatus }) => serviceStatus === stageStates.done).map(({ id }) => id))
  const held = moneyLeft(flows)
  let sum = 0
  function take(itemId: number, part: number, flow: Readonly<Flow>) {
    open.set(itemId, (open.get(itemId) ?? 0) - part)
    if (done.has(itemId) && !isByCard(flow)) sum += part
  }
  for (const { itemId, left, flow } of held) if (itemId) take(itemId, left, flow)
  for (const { itemId, left, flow } of held) {
    let rest = itemId ? 0 : left
    for (const { id } of lines) {
      const part = Math.min(rest, Math.max(0, open.get(id)!))
      take(id, part, flow)
      rest -= part
    }
  }
  return sum
}

/**
 * The price of a package is consumed by its shootings, each by its part; services are when they are done, and add-ons when
 * the customer has taken them. What a card paid counts with the card.
 */
function ofOrder(studio: Studio, order: Readonly<Order>): Consumption {
  const { collection } = studio
  const { id: orderId, storeId, customerId } = order
  const flows = collection('flows')
    .where({ orderId })
    .filter((flow) => !isVoided(flow))
  const inStage = (stage: MoneyStage) => flows.filter(({ status }) => orderFlowKinds[status]?.stage === stage)
  const deposits = flows.filter((flow) => flow.status === flowStatus.deposit && !flow.closedTime && !isByCard(flow))
  const received = sumOf(deposits, (flow) => cents(flow.received)) + net(flows.filter(isOfOrders))

  const services = collection('orderServices').where({ orderId })
  const isService = order.serviceType === serviceKinds.service
  const rounds = liveRoundsOf(studio, order.id)
  const shot = rounds.filter((round) => isShot(studio, round))
  const early = inStage('early')
  const forPackage = isService || !shot.length ? 0 : Math.round((net(early) * shot.length) / rounds.length)
  const forServices = isService
    ? paidForDone(early, services)
    : paidForDone(
        inStage('middle'),
        services.filter(({ moneyAffiliation }) => moneyAffiliation === 2),
      )
  const taken = rounds.filter(({ stages }) => stages.taked.status === stageStates.done).map(({ growNum }) => growNum)
  const forAddOns = net(inStage('late').filter(({ growNum }) => taken.includes(growNum)))
  const consumed = forPackage + forServices + forAddOns
  return {
    storeId,
    customerId,
    order,
    received,
    consumed,
    left: received - consumed,
    forPackage,
    forServices,
    forAddOns,
  }
}
const isOfOrders = ({ status }: Readonly<Flow>) => orderFlowKinds[status] !== undefined

/** A card is consumed by what it pays. Its gift was never received, and is spent last. */
function ofCard(studio: Studio, card: Readonly<MemberCard>): Consumption {
  const { storeId, customerId } = card
  const balance = cardBalance(studio, card.id)
  const received = cents(balance.received)
  const consumed = Math.min(received, cents(balance.consumpAmount))
  const none = { forPackage: 0, forServices: 0, forAddOns: 0 }
  return { storeId, customerId, card, received, consumed, left: received - consumed, ...none }
}

/** Every order and card of a store. What is consumed and what is left always add up to what was received. */
export const consumptionOf = (studio: Studio, storeId: number): Consumption[] =>
  remember(studio, `consumption ${storeId}`, () => [
    ...studio
      .collection('orders')
      .where({ storeId })
      .map((order) => ofOrder(studio, order)),
    ...studio
      .collection('memberCards')
      .where({ storeId })
      .map((card) => ofCard(studio, card)),
  ])
