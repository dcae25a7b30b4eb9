import type { Customer } from '../common/customers/customer'
import { holdersOf, type Caller } from '../common/organisation/access'
import { atWork } from '../common/organisation/presence'
import type { Clerk } from '../common/organisation/records'
import { dayAfter, dayOf, today } from '../kernel/days'
import { groupBy } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { crmSetupOf, type CrmSetup } from './crmSetup'
import { isOverdue, isSettled, ownerOf, secondStatusOf } from './statuses'
import { customersNow, keeperOf, withStatus } from './withStatus'

/** `remindType`, and the switch by which a store wants it. */
const kinds = {
  new: ['1'],
  overdue: ['2', 'remindsOfOverdue'],
  dueSoon: ['2'],
  transfer: ['3', 'remindsOfTransfers'],
  unallotted: ['4', 'remindsOfUnallotted'],
  audit: ['5', 'remindsOfAudits'],
  orderToDeveloper: ['6', 'remindsDeveloperOfOrders'],
  orderToManager: ['6', 'remindsHeadsOfOrders'],
  passed: ['7', 'remindsOfDecisions'],
  sentBack: ['8', 'remindsOfDecisions'],
  remark: ['9', 'remindsOfRemarks'],
  duplicate: ['10'],
  importFailed: ['11'],
} satisfies Record<string, [string, (keyof CrmSetup)?]>

export const calledOf = ({ name, customerNumber }: Readonly<Customer>) => `“${name || customerNumber}”`

/** Reminds these staff members, where their store wants that. */
export function remind(
  studio: Studio,
  kind: keyof typeof kinds,
  clerkIds: number[],
  remindContent: string,
  about?: Readonly<Customer>,
) {
  const { collection } = studio
  const customer = about && withStatus(studio, about)
  const [remindType, wanted] = kinds[kind] as [string, (keyof CrmSetup)?]
  for (const clerkId of new Set(clerkIds)) {
    const clerk = atWork(studio, clerkId)
    if (!clerk) continue
    const setup = crmSetupOf(studio, customer?.storeId ?? clerk.storeId)
    if (wanted && !setup[wanted]) continue
    collection('reminders').insert({
      clerkId,
      status: 0,
      remindType,
      remindContent,
      remindTime: momentText(),
      customerId: customer?.id ?? 0,
      firstStatusCode: customer?.firstStatusCode ?? null,
      secondStatusName: customer ? secondStatusOf(customer).statusName : null,
      number: customer?.customerNumber ?? null,
      channelName: collection('channels').find(customer?.channelId)?.channelName ?? null,
      name: customer?.name ?? null,
      mobile: customer?.mobile ?? null,
      wechatNumber: customer?.wechatNumber ?? null,
    })
  }
}

/** Nobody is reminded of what they did themselves. */
export const othersOf = ({ clerk }: Caller, clerkIds: number[]) => clerkIds.filter((id) => id !== clerk.id)

/** The staff of a store who may press this button of the customer list. */
export const whoMay = (studio: Studio, storeId: number, action: 'allot' | 'audit') =>
  holdersOf(studio, storeId, `clientResourceManage_${action}`).map(({ id }) => id)

/** Who looks after a customer: where nobody at work has her, those who may give her to somebody. */
export function caretakersOf(studio: Studio, customer: Readonly<Customer>) {
  const keeper = keeperOf(studio, customer)
  return keeper ? [keeper.id] : whoMay(studio, customer.storeId, 'allot')
}

/** Managers hear how many customers somebody who has gone leaves behind. */
export function remindOfLeftBehind(studio: Studio, { id, name }: Readonly<Clerk>) {
  const left = customersNow(studio).filter(
    (customer) => !customer.seasTime && !isSettled(customer) && ownerOf(customer) === id,
  )
  for (const [ownStoreId, { length }] of groupBy(left, (customer) => customer.storeId)) {
    remind(
      studio,
      'unallotted',
      whoMay(studio, ownStoreId, 'allot'),
      `${name}已离开，留下 ${length} 位客资，请重新分配`,
    )
  }
}

export function remindOfOrder(call: Caller, customerId: number) {
  const customer = call.collection('customers').find(customerId)!
  const { exploiterId, storeId } = customer
  const text = `客资${calledOf(customer)}已成交订单`
  const toldAlready = crmSetupOf(call, storeId).remindsDeveloperOfOrders ? exploiterId : 0
  const managers = whoMay(call, storeId, 'audit').filter((id) => id !== toldAlready)
  remind(call, 'orderToDeveloper', othersOf(call, [exploiterId]), text, customer)
  remind(call, 'orderToManager', othersOf(call, managers), text, customer)
}

/** Follow-ups that are overdue or soon will be; each is told once, however often this runs. */
export function remindOfFollowUps(studio: Studio) {
  const day = today()
  for (const customer of customersNow(studio)) {
    const { id: customerId, followTime, storeId, seasTime, firstStatusCode } = customer
    if (!followTime || seasTime || firstStatusCode === 'AUDIT') continue
    const daysAhead = Number(crmSetupOf(studio, storeId).daysBeforeOverdue)
    const isLate = isOverdue(customer, day)
    const isSoon = daysAhead > 0 && dayOf(followTime) < dayAfter(daysAhead)
    if (!isLate && !isSoon) continue
    const kind = isLate ? 'overdue' : 'dueSoon'
    const remindedOf = `${kind} ${followTime} ${ownerOf(customer)}`
    if (customer.remindedOf === remindedOf) continue
    studio.collection('customers').patch(customerId, { remindedOf })
    const state = isLate ? '已逾期' : '即将逾期'
    remind(
      studio,
      kind,
      caretakersOf(studio, customer),
      `客资${calledOf(customer)}${state}，应于 ${dayOf(followTime)} 跟进`,
      customer,
    )
  }
}
