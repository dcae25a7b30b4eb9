import { serviceKinds } from '../facts/orders'
import { blankOrderService } from '../peers/common/orders/records'
import { balanceOf, cardBalance } from '../peers/common/payments/balances'
import type { Flow } from '../peers/common/payments/records'
import { colleague } from '../peers/customers/demoPeople'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { addFlow } from '../peers/payments/addFlow'
import { openStudio, type StudioOptions } from './studio'

export { addFlow, balanceOf, cardBalance }
export { moneyKindOf } from '../peers/figures/money'

/** A studio with an order on which nothing is paid yet. It has one spot, two takers, an add-on sale, and a customer with two cards. */
export function openUnpaidOrder({ seryPrice = 1000, ...options }: { seryPrice?: number } & StudioOptions = {}) {
  const studio = openStudio(options)
  const { records } = studio
  const { id: orderId, customerId } = addDemoOrder(records, { storeId: 1, sery: '恐龙探险队', rounds: [[10, -10]] })
  const { name, mobile } = records.collection('customers').find(customerId)!
  const memberCards = records.collection('memberCards')
  const cards = memberCards
    .where({ storeId: 1 })
    .slice(0, 2)
    .map(({ id }) => memberCards.patch(id, { customerId, name, mobile })!)
  const orderClerks = (['门市', '网销'] as const).map((role) => colleague(records, 1, role))
  records.collection('orders').patch(orderId, { seryPrice, discountAmount: 0, orderClerks })
  const sales = records.collection('addOnSales')
  const payeeClerks = records.collection('rounds').where({ orderId })[0]!.stages.select.clerks
  sales.insert({ ...sales.all()[0]!, id: undefined, orderId, payeeClerks })
  const usual = {
    orderId,
    customerId,
    storeId: 1,
    status: 1,
    collectionTypeId: 1,
    payMethodId: '1001',
    payMethod: '现金',
  }
  return {
    ...studio,
    orderId,
    customerId,
    orderClerks,
    cards,
    /** Somebody else books money. */
    book: (received: number, more: Partial<Flow> = {}) => addFlow(records, { ...usual, received, ...more }),
    flows: () => records.collection('flows').where({ orderId }),
    /** The flow that was booked last. */
    lastId: () => records.collection('flows').all().at(-1)!.id,
    balance: () => balanceOf(records, orderId, 1),
    spentOnCards: () => cards.map(({ id }) => cardBalance(records, id).consumpAmount),
  }
}

/** That order with services of these names and prices: paid on top of its package, or as all that a service order has. */
export function openOrderWithLines(
  kind: 'shooting' | 'service',
  prices: Record<string, number>,
  options?: StudioOptions,
) {
  const studio = openUnpaidOrder(options)
  const { records, orderId } = studio
  const isService = kind === 'service'
  if (isService) {
    records.collection('orders').patch(orderId, { serviceType: serviceKinds.service })
    records.collection('addOnSales').removeWhere({ orderId })
  }
  const lines = records.collection('orderServices')
  lines.removeWhere({ orderId })
  const usual = { ...blankOrderService, orderId, growNum: 1, productId: 1, moneyAffiliation: isService ? 1 : 2 }
  const lineIds = Object.entries(prices).map(
    ([productName, productPrice]) => lines.insert({ ...usual, productName, productPrice }).id,
  )
  return { ...studio, lineIds }
}
