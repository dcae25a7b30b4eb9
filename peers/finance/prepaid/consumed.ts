import { packageLabels } from '../../catalogue/packages/records'
import { orderRow } from '../../common/orders/orderRow'
import type { Order, Round } from '../../common/orders/records'
import { phoneFor } from '../../common/organisation/phones'
import { cardBalance } from '../../common/payments/balances'
import type { MemberCard } from '../../common/payments/records'
import { consumptionOf, type Consumption } from '../../figures/consumption'
import { isWithin } from '../../kernel/days'
import type { Call, Fields } from '../../kernel/endpoint'
import { filterRows, isAmong } from '../../kernel/lists'
import { sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { isMentioned } from './search'

type OfOrder = Consumption & { order: Readonly<Order> }
type OfCard = Consumption & { card: Readonly<MemberCard> }
const isOfOrder = (one: Consumption): one is OfOrder => one.order !== undefined
const isOfCard = (one: Consumption): one is OfCard => one.card !== undefined

/** The types of an order's package. */
const typesOf = ({ collection }: Studio, { seryId }: Readonly<Order>) =>
  (collection('packages').find(seryId)?.seryTypeIds ?? []).flatMap((id) => collection('dictEntries').find(id) ?? [])

/** By `timeType`: when the order was opened, and its shootings, selections and pickups ended. */
const moments: Record<string, ((call: Call, order: Readonly<Order>, round: Readonly<Round>) => string[]) | undefined> =
  {
    2: ({ collection }, { id: orderId }, { growNum }) =>
      collection('arrangements')
        .where({ orderId, growNum })
        .map(({ finished }) => finished),
    3: (_call, _order, { stages }) => [stages.select.finished],
    4: (_call, _order, { stages }) => [stages.taked.finished],
  }

function momentsOf(call: Call, order: Readonly<Order>) {
  const momentsOfRound = moments[String((call.body as Fields).timeType)]
  if (!momentsOfRound) return [order.createTime]
  return call
    .collection('rounds')
    .where({ orderId: order.id })
    .flatMap((round) => momentsOfRound(call, order, round))
}

/** The store's orders and cards that a query means. A card has neither a package nor a round to ask for. */
export function findConsumed(call: Call) {
  const { collection, store } = call
  const body = call.body as Fields
  const all = consumptionOf(call, store.id)
  const queryText = (one: Consumption, text: unknown) => isMentioned(call, one, text)
  const isAsked = (moment: string) => isWithin(moment, body.startTime, body.endTime)

  const orders = filterRows(all.filter(isOfOrder), body, {
    queryText,
    orderType: ({ order }, type) => String(order.serviceType) === String(type),
    sleeveLabelId: ({ order }, label) => order.seryLabel === packageLabels[Number(label) as keyof typeof packageLabels],
    seryTypeIds: ({ order }, ids) => isAmong(ids, ...typesOf(call, order).map(({ id }) => id)),
    // what is photographed counts by itself where the store has no types of it
    parentTypeCodes: ({ order }, codes: string[]) =>
      typesOf(call, order).some(({ parentId }) =>
        codes.includes(collection('dictEntries').find(parentId)?.dictCode ?? ''),
      ),
  }).filter(({ order }) => !body.startTime || momentsOf(call, order).some(isAsked))
  const cards = filterRows(all.filter(isOfCard), body, {
    queryText,
    orderType: () => false,
    sleeveLabelId: () => false,
    parentTypeCodes: () => false,
    timeType: (_card, type) => !body.startTime || String(type) === '1',
  }).filter(({ card }) => isAsked(card.createTime))

  const consumedOrders = orders.filter(({ consumed }) => consumed)
  const consumedCards = cards.filter(({ consumed }) => consumed)
  const byOrders = sumOf(consumedOrders, ({ consumed }) => consumed)
  const byCards = sumOf(consumedCards, ({ consumed }) => consumed)
  return {
    orders: consumedOrders.toSorted((one, other) => other.order.createTime.localeCompare(one.order.createTime)),
    cards: consumedCards.toSorted((one, other) => other.card.createTime.localeCompare(one.card.createTime)),
    title: {
      totalDigestionAmount: yuan(byOrders + byCards),
      totalDigestionOrderAmount: yuan(byOrders),
      totalDigestionMemberAmount: yuan(byCards),
      totalOrderCount: orders.length,
    },
  }
}

/** `ecpectedDate` is how the service spells it. */
export function consumedOrderRow(call: Call, { order, forPackage, forServices, forAddOns, consumed }: OfOrder) {
  const { collection } = call
  const [round] = collection('rounds').where({ orderId: order.id })
  const row = orderRow(call, round!)
  return {
    id: order.id,
    orderId: order.id,
    orderNum: order.orderNum,
    createTime: order.createTime,
    orderSource: row.orderSource,
    orderType: row.orderType,
    channelName: row.channelName,
    customerName: row.customerName,
    customerMobile: phoneFor(call, row.customerMobile),
    seryLabel: order.seryLabel,
    seryType: typesOf(call, order)
      .map(({ value }) => value)
      .join('、'),
    babyName: row.relaName,
    birthday: row.birthday,
    ecpectedDate: row.expectedDay,
    marryDate: order.marryDate,
    seryName: order.seryName,
    seryPrice: order.seryPrice,
    received: yuan(forPackage),
    serviceAmount: yuan(forServices),
    addPickAmount: yuan(forAddOns),
    totalAmount: yuan(consumed),
  }
}

export function consumedCardRow(call: Call, { card, consumed }: OfCard) {
  const customer = call.collection('customers').find(card.customerId)
  const { balance, giveAmount, totalAmount } = cardBalance(call, card.id)
  return {
    id: card.id,
    customerId: card.customerId,
    cardNumber: card.cardNumber,
    customerName: customer?.name ?? card.name,
    customerMobile: phoneFor(call, customer?.mobile ?? card.mobile),
    consumpAmount: yuan(consumed),
    balance,
    giveAmount,
    totalAmount,
  }
}
