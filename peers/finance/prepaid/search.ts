import type { Consumption } from '../../figures/consumption'
import { mentions } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'

export const flowsOf = ({ collection }: Studio, { order, card }: Consumption) =>
  collection('flows').where(order ? { orderId: order.id } : { memberId: card!.id })

/** An order or a card is found by its number, its customer, and the numbers of its flows. */
export function isMentioned(studio: Studio, one: Consumption, text: unknown) {
  const customer = studio.collection('customers').find(one.customerId)
  const numbers = flowsOf(studio, one).map(({ serialNumber }) => serialNumber)
  return mentions(text, one.order?.orderNum, one.card?.cardNumber, customer?.name, customer?.mobile, ...numbers)
}
