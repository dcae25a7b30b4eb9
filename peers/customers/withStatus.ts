import { validities } from '../../facts/customers'
import { uselessTypes, type Customer } from '../common/customers/customer'
import { isReserved, liveRoundsOf } from '../common/orders/records'
import { atWork } from '../common/organisation/presence'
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
  return {
    ...customer,
    firstStatusCode: 'ORDER',
    validStatus: validities.valid,
    uselessType: uselessTypes.none,
    uselessReason: '',
    seasTime: '',
    isOrderReserved: Number(rounds.every(({ order }) => isReserved(order))),
  }
}

/** Records never change in place, so each is copied once, however often a list of thousands is asked for. */
const waitingCopies = new WeakMap<Kept, Kept>()

/** An enquiry that is to be followed and that nobody at work has waits for somebody. */
function asEnquiry(studio: Studio, customer: Kept): Kept {
  if (customer.firstStatusCode !== 'FOLLOW' || customer.seasTime || keeperOf(studio, customer)) return customer
  const copy = waitingCopies.get(customer) ?? { ...customer, firstStatusCode: 'ALLOT' }
  waitingCopies.set(customer, copy)
  return copy
}

/** A customer with the status that follows from all records: the orders that live, a step in audit, the staff at work. */
export function withStatus(studio: Studio, customer: Kept): Kept {
  const buyer = asBuyer(studio, customer)
  if (pendingAuditOf(studio, customer.id)) return { ...(buyer ?? customer), firstStatusCode: 'AUDIT' }
  return buyer ?? asEnquiry(studio, customer)
}

/** All customers as they stand. Of thousands, only those are looked at closely of whom there is an order or an audit. */
export const customersNow = (studio: Studio): readonly Kept[] =>
  remember(studio, 'customersNow', () => {
    const { collection } = studio
    const named = [...collection('orders').all(), ...collection('audits').where({ result: 'waiting' })]
    const ids = new Set(named.map(({ customerId }) => customerId))
    return collection('customers')
      .all()
      .map((customer) => (ids.has(customer.id) ? withStatus : asEnquiry)(studio, customer))
  })
