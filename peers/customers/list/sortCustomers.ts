import type { Customer } from '../../common/customers/customer'
import { today } from '../../kernel/days'
import type { Fields } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import type { SortOrder } from '../../kernel/sorting'
import { orderFiguresOf } from '../customerRow'
import { urgencyOf } from './findCustomers'

type Kept = Readonly<Customer>
type Key = string | number

const workedTabs = ['FOLLOW', 'RESERVED', 'ARRIVAL', 'UNCERTAIN']
const ofOrders = ['orderAmount', 'payAmount', 'arrears', 'lastOrderTime'] as const

/** Only amounts, days and numbers are sorted by, which need no collation: that would take too long for a whole store. */
function sortBy(customers: Kept[], keyOf: (customer: Kept) => Key, sign: number) {
  return customers
    .map((customer) => ({ customer, key: keyOf(customer) }))
    .toSorted((one, other) => {
      if (one.key === other.key) return other.customer.id - one.customer.id
      if (one.key === '' || other.key === '') return one.key === '' ? 1 : -1
      return one.key < other.key ? -sign : sign
    })
    .map(({ customer }) => customer)
}

/** In the order that the query names; else the most pressing first where customers are followed, the latest elsewhere. */
export function sortCustomers(studio: Studio, customers: Kept[], query: Fields) {
  const [order] = (query.sort ?? []) as SortOrder[]
  if (order) {
    const figure = ofOrders.find((name) => name === order.property)
    const keyOf = (customer: Kept) =>
      figure ? orderFiguresOf(studio, customer.id)[figure] : (customer[order.property as keyof Customer] as Key)
    return sortBy(customers, keyOf, order.direction === 'desc' ? -1 : 1)
  }
  if (!workedTabs.includes(String(query.firstStatusCode))) return sortBy(customers, ({ updateTime }) => updateTime, -1)
  const day = today()
  return sortBy(customers, (customer) => `${urgencyOf(customer, day)}${customer.followTime || '~'}`, 1)
}
