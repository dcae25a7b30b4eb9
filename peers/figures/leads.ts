import type { Customer, FollowUp } from '../common/customers/customer'
import type { Order } from '../common/orders/records'
import type { Channel } from '../customers/choices'
import { customersNow } from '../customers/withStatus'
import { dayOf } from '../kernel/days'
import { groupBy } from '../kernel/lists'
import { cents, sumOf } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { livingOrders } from './consumption'
import { isIn, type Period } from './query'

/** Why a customer hasn't booked, who says so, and since when. */
export type LeadReason = Required<FollowUp>['reason'] & Pick<FollowUp, 'clerkId' | 'time'>

/** A customer with what the way from the first word to the order has brought. */
export interface LeadLine {
  customer: Readonly<Customer>
  /** Belongs to another store, and has only ordered here. */
  isGuest: boolean
  /** None where it is unknown, deleted since, or one of the store from which the customer has moved. */
  channel: Readonly<Channel> | undefined
  /** In these stores, without deleted ones. */
  orders: readonly Readonly<Order>[]
  /** Undecided visits, and why the customer is useless, as long as that holds. */
  reasons: readonly LeadReason[]
}

function reasonsOf({ collection }: Studio, { id: customerId, firstStatusCode }: Readonly<Customer>) {
  const given = collection('followUps')
    .where({ customerId })
    .flatMap(({ reason, clerkId, time }): LeadReason[] => (reason ? [{ ...reason, clerkId, time }] : []))
  const useless = firstStatusCode === 'USELESS' && given.findLast(({ kind }) => kind !== 'undecided')
  return given.filter((reason) => reason.kind === 'undecided' || reason === useless)
}

/** All customers of these stores, and those of others who have ordered here: orders count where they were opened. */
export const leadLines = (studio: Studio, stores: ReadonlySet<number>): readonly LeadLine[] =>
  remember(studio, JSON.stringify(['leads', ...stores]), () => {
    const { collection } = studio
    const customers = customersNow(studio).filter(({ storeId }) => stores.has(storeId))
    const opened = [...stores].flatMap((storeId) => livingOrders(studio, storeId))
    const ordersOf = groupBy(opened, ({ customerId }) => customerId)
    const guests = [...ordersOf.keys()].flatMap((id) => collection('customers').find(id) ?? [])
    return [
      ...customers.map((customer) => ({
        customer,
        isGuest: false,
        channel: collection('channels').where({ id: customer.channelId, storeId: customer.storeId })[0],
        orders: ordersOf.get(customer.id) ?? [],
        reasons: reasonsOf(studio, customer),
      })),
      ...guests
        .filter(({ storeId }) => !stores.has(storeId))
        .map((customer) => ({
          customer,
          isGuest: true,
          channel: undefined,
          reasons: [],
          orders: ordersOf.get(customer.id)!,
        })),
    ]
  })

/** Without guests: for whatever counts customers. */
export const ownLeads = (studio: Studio, stores: ReadonlySet<number>) =>
  leadLines(studio, stores).filter(({ isGuest }) => !isGuest)

/** The reasons that were given in a period: of each kind the last, so that a customer counts once. */
export function reasonsIn(period: Period, { reasons }: LeadLine) {
  const kinds = new Map(reasons.filter(({ time }) => isIn(period, time)).map((reason) => [reason.kind, reason]))
  return [...kinds.values()]
}

/**
 * What these customers did in a period. Each step counts when it was taken, also by those who came earlier: visits are
 * booked for the period, orders opened in it.
 */
export function leadSums(lines: readonly LeadLine[], period: Period) {
  const own = lines.filter(({ isGuest }) => !isGuest)
  const count = (meets: (line: LeadLine) => boolean) => own.filter(meets).length
  const cameWith = (status: number) =>
    count(({ customer }) => customer.validStatus === status && isIn(period, customer.createTime))
  const ordersOf = ({ orders }: LeadLine) => orders.filter(({ createTime }) => isIn(period, createTime)).length
  const gave = (wanted: LeadReason['kind']) =>
    count((line) => reasonsIn(period, line).some(({ kind }) => kind === wanted))
  return {
    customerNum: count(({ customer }) => isIn(period, customer.createTime)),
    validCustomerNum: cameWith(1),
    uselessCustomerNum: cameWith(3),
    appointmentCustomerNum: count(({ customer }) => isIn(period, customer.appointmentTime)),
    arrivalCustomerNum: count(({ customer: { firstArrivalTime, arrivalTime } }) =>
      [firstArrivalTime, arrivalTime].some((time) => isIn(period, time)),
    ),
    orderNum: sumOf(lines, ordersOf),
    orderCustomerNum: lines.filter((line) => ordersOf(line) > 0).length,
    invalidCustomerNum: gave('invalid'),
    lossCustomerNum: gave('lost'),
    uncertainCustomerNum: gave('undecided'),
  }
}

/** What each channel cost in a period, by its id, in cents. */
export function channelCosts({ collection }: Studio, stores: ReadonlySet<number>, { from, until }: Period) {
  const costs = new Map<number, number>()
  for (const { channelId, day, amount } of [...stores].flatMap((storeId) =>
    collection('channelFees').where({ storeId }),
  )) {
    if (day < dayOf(from) || (until && day > dayOf(until))) continue
    costs.set(channelId, (costs.get(channelId) ?? 0) + cents(amount))
  }
  return costs
}
