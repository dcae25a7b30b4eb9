import type { Audit, Customer } from '../common/customers/customer'
import { notAllowed, type Caller } from '../common/organisation/access'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { noteFollowUp } from './addCustomer'
import { auditNames, customerInCare } from './customerRow'
import { customersPage } from './menu'
import { calledOf, othersOf, remind, whoMay } from './remind'
import { obstacleToReserving, reserveOrder } from './reserveOrder'
import { pendingAuditOf } from './withStatus'

/** Holds a step back until a manager has decided it. */
export function requestAudit(
  call: Caller,
  customer: Readonly<Customer>,
  step: Pick<Audit, 'kind' | 'change' | 'remark' | 'imgs'>,
) {
  const { id: customerId, storeId } = customer
  const clerkId = call.clerk.id
  const time = momentText()
  call.collection('audits').insert({ ...step, customerId, clerkId, time, result: 'waiting' })
  const waiting = call.collection('customers').patch(customerId, { updateTime: time })!
  noteFollowUp(call, { customerId, clerkId, action: '提交审核', details: auditNames[step.kind] })
  const text = `${call.clerk.name}提交了客资${calledOf(waiting)}的${auditNames[step.kind]}，等待您审核`
  remind(call, 'audit', othersOf(call, whoMay(call, storeId, 'audit')), text, waiting)
}

interface Decision {
  customerId?: number
  checkId?: number
  checkStatus?: string | number
  checkResult?: string
}

function find(call: Call<Decision>) {
  const customer = customerInCare(call, call.body.customerId)
  const audit = customer && pendingAuditOf(call, customer.id)
  return customer && audit?.id === Number(call.body.checkId) ? { customer, audit } : undefined
}
const gone = () => refuse('该审核已被处理或撤销')

const actions = { passed: '审核通过', sentBack: '审核打回', repealed: '撤销审核' }

function end(call: Call<Decision>, audit: Readonly<Audit>, result: keyof typeof actions) {
  const { customerId } = audit
  const text = call.body.checkResult ?? ''
  call.collection('audits').patch(audit.id, { result })
  noteFollowUp(call, {
    customerId,
    clerkId: call.clerk.id,
    action: actions[result],
    details: auditNames[audit.kind],
    text,
  })
  const now = momentText()
  return call.collection('customers').patch(customerId, {
    ...(result === 'passed' && { ...audit.change, ...(audit.kind === 'highSeas' && { seasTime: now }) }),
    isSentBack: result === 'sentBack' ? 1 : 0,
    updateTime: now,
  })!
}

export const auditEndpoints = [
  route<Decision>('post', 'customer/check', 'clientResourceManage_audit', (call) => {
    const found = find(call)
    if (!found) return gone()
    // whoever has a customer of another store asks the managers there
    if (found.customer.storeId !== call.store.id) return notAllowed()
    const { audit } = found
    const { checkStatus, checkResult } = call.body
    const result = ([undefined, 'passed', 'sentBack'] as const)[Number(checkStatus)]
    if (!result) return refuse('请选择审核结果')
    const reserves = result === 'passed' && audit.kind === 'reserveOrder'
    const obstacle = reserves && obstacleToReserving(call, found.customer)
    if (obstacle) return refuse(obstacle)
    const customer = end(call, audit, result)
    if (reserves) reserveOrder(call, customer, audit.clerkId)
    const verdict = result === 'passed' ? '已通过' : '被打回'
    const text = `客资${calledOf(customer)}的${auditNames[audit.kind]}${verdict}${checkResult ? `：${checkResult}` : ''}`
    remind(call, result, othersOf(call, [audit.clerkId]), text, call.collection('customers').find(customer.id))
    return ok()
  }),
  route<Decision>('post', 'customer/cancelCheck', customersPage, (call) => {
    const found = find(call)
    if (!found) return gone()
    if (found.audit.clerkId !== call.clerk.id) return refuse('只有发起人可以撤销审核')
    end(call, found.audit, 'repealed')
    return ok()
  }),
]
