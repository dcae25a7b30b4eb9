import type { Customer } from '../common/customers/customer'
import type { Caller } from '../common/organisation/access'
import { masked } from '../common/organisation/phones'
import { cardBalance } from '../common/payments/balances'
import { isVoided } from '../common/payments/records'
import { clockOf, dayOf, isWithin } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { cents, sumOf, yuan } from '../kernel/money'
import { noteFollowUp } from './addCustomer'
import { customerGone, findCustomer, viewerOf } from './customerRow'
import { customersPage } from './menu'
import { calledOf, caretakersOf, othersOf, remind } from './remind'

/** The log of a merge names the phone that wasn't kept. */
const readable = (call: Caller, details: string) =>
  viewerOf(call).hidesPhones ? details.replaceAll(/\b1\d{10}\b/g, (phone) => masked(phone)) : details

const carried = '随资料保存备注'

function carriedRemark({ collection, clerk }: Caller, customerId: number, text?: string) {
  const last = collection('followUps')
    .where({ customerId, clerkId: clerk.id })
    .findLast((entry) => entry.text)
  return last?.action === carried && last.text === text ? last : undefined
}

/** An update brings the remark of the step that may follow it. It is kept at once, in case none does. */
export function carryRemark(call: Caller, customerId: number, text: string) {
  if (!text || carriedRemark(call, customerId, text)) return
  noteFollowUp(call, { customerId, clerkId: call.clerk.id, action: carried, text })
}

/** The step has come and tells the remark itself. */
export const dropCarriedRemark = (call: Caller, customerId: number, text?: string) =>
  call.collection('followUps').remove(carriedRemark(call, customerId, text)?.id)

/** An endpoint that tells something of the customer named in its path. */
export const aboutCustomer = (path: string, read: (call: Call, customer: Readonly<Customer>) => unknown) =>
  route('get', path, [customersPage, '/siteLeads'], (call) => {
    const customer = findCustomer(call, call.params.id)
    return customer ? ok(read(call, customer)) : customerGone()
  })

/** Newest first. */
const historyOf = ({ collection }: Call, customerId: number) =>
  collection('followUps')
    .where({ customerId })
    .toReversed()
    .toSorted((one, other) => other.time.localeCompare(one.time))
    .map((entry) => ({ ...entry, clerkName: collection('clerks').find(entry.clerkId)?.name ?? '系统' }))

function browsingOf({ collection, params }: Call, { id: customerId }: Readonly<Customer>) {
  const visits = collection('browsings')
    .where({ customerId })
    .filter(({ time }) => isWithin(time, params.start, params.end))
    .toSorted((one, other) => other.time.localeCompare(one.time))
  return [...new Set(visits.map(({ time }) => dayOf(time)))].map((date) => ({
    date,
    recordList: visits
      .filter(({ time }) => dayOf(time) === date)
      .map((one) => ({ ...one, browsTime: clockOf(one.time) })),
  }))
}

/** All that a customer's cards hold together, since the first was opened. */
function cardsOf(call: Call, { id: customerId }: Readonly<Customer>) {
  const cards = call.collection('memberCards').where({ customerId, isDel: 0 })
  const [first] = cards
  if (!first) return { memberCardInfo: null, memberConsumeList: [] }
  const balances = cards.map(({ id }) => cardBalance(call, id))
  const sum = (name: keyof (typeof balances)[0]) => yuan(sumOf(balances, (balance) => cents(balance[name])))
  return {
    memberCardInfo: {
      totalAmount: sum('totalAmount'),
      consumpAmount: sum('consumpAmount'),
      balance: sum('balance'),
      giveAmount: sum('giveAmount'),
      arrears: sum('arrears'),
      // a point for every yuan spent
      totalIntegral: Math.floor(sum('consumpAmount')),
      createTime: first.createTime,
    },
    // a deposit that is over went back, or is there as a payment
    memberConsumeList: cards
      .flatMap(({ id }) => call.collection('flows').where({ memberId: id }))
      .filter((flow) => flow.orderId && !flow.closedTime && !isVoided(flow))
      .toSorted((one, other) => one.paymentTime.localeCompare(other.paymentTime))
      .map(({ paymentTime, collectionType, received, orderId }) => ({
        paymentTime,
        content: `${collectionType} ${received.toFixed(2)} 元，订单 ${call.collection('orders').find(orderId)?.orderNum ?? ''}`,
      })),
  }
}

export const historyEndpoints = [
  aboutCustomer('customer/remark/list/:id', (call, { id }) =>
    historyOf(call, id)
      .filter(({ text, imgs }) => text || imgs.length)
      .map(({ id, time, clerkName, text, imgs }) => ({
        id,
        createTime: time,
        createUserName: clerkName,
        remarkContent: text,
        remarkImgList: imgs,
      })),
  ),
  aboutCustomer('customer/operation/list/:id', (call, { id }) =>
    historyOf(call, id).map(({ id, time, clerkName, action, details }) => ({
      id,
      operationTime: time,
      operationUserName: clerkName,
      operationContent: details ? `${action}：${readable(call, details)}` : action,
    })),
  ),
  aboutCustomer('customer/dynamic/list/:id', browsingOf),
  aboutCustomer('customer/dynamic/list/:id/:start/:end', browsingOf),
  aboutCustomer('customer/member/Info/:id', cardsOf),
  route<{ customerId?: number; remarkContent?: string }>('post', 'customer/remark/save', customersPage, (call) => {
    const customer = findCustomer(call, call.body.customerId)
    if (!customer) return customerGone()
    const text = call.body.remarkContent?.trim()
    if (!text) return refuse('请输入内容')
    noteFollowUp(call, { customerId: customer.id, clerkId: call.clerk.id, action: '添加备注', text })
    call.collection('customers').patch(customer.id, { updateTime: momentText() })
    const news = `${call.clerk.name}给客资${calledOf(customer)}添加了备注：${text}`
    remind(call, 'remark', othersOf(call, caretakersOf(call, customer)), news, customer)
    return ok()
  }),
]
