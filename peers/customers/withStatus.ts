import { isReserved, liveRoundsOf } from '../common/orders/records'
import { atWork } from '../common/organisation/presence'
import type { Customer } from '../common/customers/customer'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { ownerOf } from './statuses'

type Kept = Readonly<Customer>

/** The rounds of a customer's orders that weren't deleted. */
export const roundsOfCustomer = (studio: Studio, customerId: number) =>
  studio
    .collection('orders')
    .where({ customerId })
    .flatMap((order) => liveRoundsOf(studio, order.id).map((round) => ({ order, round })))

export const pendingAuditOf = ({ collection }: Studio, customerId: number) =>
  collection('audits').where({ customerId, result: 'waiting' }).at(-1)

/** Who has the customer, as long as they are at work. */
export const keeperOf = (studio: Studio, customer: Kept) => atWork(studio, ownerOf(customer))

/** Whoever has an order is won, whatever became of the enquiry before. */
function asBuyer(studio: Studio, customer: Kept): Kept | undefined {
  const rounds = roundsOfCustomer(studio, customer.id)
  if (!rounds.length) return undefined
  const isOrderReserved = Number(rounds.every(({ order }) => isReserved(order)))
  const won = { validStatus: 1, uselessType: 0, uselessReason: '', seasTime: '', isOrderReserved }
  return { ...customer, ...won, firstStatusCode: 'ORDER' }
}

/** A customer with the status that follows from all records: the orders that live, a step in audit, the staff at work. */
export function withStatus(studio: Studio, customer: Kept): Kept {
  const buyer = asBuyer(studio, customer)
  if (pendingAuditOf(studio, customer.id)) return { ...(buyer ?? customer), firstStatusCode: 'AUDIT' }
  if (buyer) return buyer
  const isWaiting = customer.firstStatusCode === 'FOLLOW' && !customer.seasTime && !keeperOf(studio, customer)
  return isWaiting ? { ...customer, firstStatusCode: 'ALLOT' } : customer
}

/** All customers as they stand. */
export const customersNow = (studio: Studio): readonly Kept[] =>
  remember(studio, 'customersNow', () =>
    studio
      .collection('customers')
      .all()
      .map((customer) => withStatus(studio, customer)),
  )
