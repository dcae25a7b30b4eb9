import type { Customer } from '../../common/customers/customer'
import { stageTitles } from '../../customers/allot'
import { auditNames, staffIdsOf } from '../../customers/customerRow'
import { calledOf, remind, remindOfFollowUps, whoMay } from '../../customers/remind'
import { followStateOf, ownerOf } from '../../customers/statuses'
import { customersNow, pendingAuditOf, roundsOfCustomer } from '../../customers/withStatus'
import { dayAfter, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'

interface Event {
  time: string
  tell: () => void
  /** Nobody has to do anything about it. */
  isSettled?: boolean
}

const newCustomerText = (customer: Readonly<Customer>) => `您有一条新客资${calledOf(customer)}，请尽快联系`

/** What a store's staff would have been told of the customers as they stand. */
function eventsIn(studio: Studio, storeId: number) {
  const allotters = whoMay(studio, storeId, 'allot')
  const auditors = whoMay(studio, storeId, 'audit')
  const customers = customersNow(studio).filter((customer) => customer.storeId === storeId && !customer.seasTime)
  return customers.flatMap((customer): Event | [] => {
    const { id, firstStatusCode, createTime, exploiterId, stage } = customer
    const event = (time: string, kind: Parameters<typeof remind>[1], clerkIds: number[], text: string) => ({
      time,
      tell: () => remind(studio, kind, clerkIds, text, customer),
    })
    const called = `客资${calledOf(customer)}`
    const audit = pendingAuditOf(studio, id)
    const orderTime = roundsOfCustomer(studio, id)[0]?.order.createTime ?? ''
    if (audit) {
      const asker = studio.collection('clerks').find(audit.clerkId)?.name
      return event(audit.time, 'audit', auditors, `${asker}提交了${called}的${auditNames[audit.kind]}，等待您审核`)
    }
    if (firstStatusCode === 'ALLOT') {
      return event(createTime, 'unallotted', allotters, `${called}等待分配${stageTitles[stage]}`)
    }
    if (orderTime >= dayAfter(-3)) {
      return {
        ...event(orderTime, 'orderToManager', [exploiterId, ...auditors], `${called}已成交订单`),
        isSettled: true,
      }
    }
    return followStateOf(customer) === 0 ? event(createTime, 'new', [ownerOf(customer)], newCustomerText(customer)) : []
  })
}

export function seedReminders(studio: Studio) {
  const reminders = studio.collection('reminders')
  const overdue: Event = { time: `${today()} 00:00:00`, tell: () => remindOfFollowUps(studio) }
  const stores = studio.collection('stores').all()
  const events = [overdue, ...stores.flatMap(({ id }) => eventsIn(studio, id))]
  for (const { time, tell, isSettled } of events.toSorted((one, other) => one.time.localeCompare(other.time))) {
    const before = reminders.all().length
    tell()
    for (const { id } of reminders.all().slice(before)) {
      reminders.patch(id, { remindTime: time, status: isSettled ? 1 : 0 })
    }
  }
}

/** Reminds a staff member of one of their customers, each time of the next. */
export function addReminder(studio: Studio, clerkId: number) {
  const own = studio
    .collection('customers')
    .all()
    .filter((customer) => staffIdsOf(customer).includes(clerkId))
  const customer = own[studio.collection('reminders').where({ clerkId }).length % own.length]
  if (customer) remind(studio, 'new', [clerkId], newCustomerText(customer), customer)
}
