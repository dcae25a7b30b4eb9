import { customerStages } from '../../../facts/customers'
import { ok, route } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { noteFollowUp } from '../addCustomer'
import { assign } from '../allot'
import { requestAudit } from '../audits'
import { crmSetupOf } from '../crmSetup'
import { customerRow, viewerOf } from '../customerRow'
import { crmRights, customersPage } from '../menu'
import { newTry, stageFields } from '../statuses'
import { customersNow } from '../withStatus'
import { worksAt } from './handOver'
import { inHighSeas, objection, onTicked, whileAudited } from './ticked'

export const highSeasEndpoints = [
  onTicked('customer/move/seas', 'clientResourceManage_highSeas', (call, customers) => {
    const refusal = objection(
      customers,
      (customer) =>
        whileAudited(customer) ||
        inHighSeas(customer) ||
        (customer.firstStatusCode === 'ORDER' && '已有订单，不能移入公海'),
    )
    if (refusal) return refusal
    const needsAudit = crmSetupOf(call, call.store.id).auditsHighSeas
    const now = momentText()
    for (const customer of customers) {
      const { clerk, since } = stageFields[customer.stage]!
      const change = { [clerk]: 0, [since]: '', followTime: '', seasTime: now, updateTime: now }
      if (needsAudit) requestAudit(call, customer, { kind: 'highSeas', change, remark: '' })
      else {
        call.collection('customers').patch(customer.id, change)
        noteFollowUp(call, { customerId: customer.id, clerkId: call.clerk.id, action: '移入公海' })
      }
    }
    return ok(null, needsAudit ? '已提交审核，通过后移入公海' : '已移入公海')
  }),

  route('post', 'customer/seas/list', customersPage, (call) => {
    const pool = customersNow(call)
      .filter(({ storeId, seasTime }) => storeId === call.store.id && seasTime)
      .toSorted((one, other) => other.seasTime.localeCompare(one.seasTime))
    const page = pageOf(pool, call.body)
    const viewer = viewerOf(call)
    const content = page.content.map((one) => ({ ...customerRow(call, one, viewer), updateTime: one.seasTime }))
    return ok({ ...page, content })
  }),

  onTicked('customer/fishBySeas', crmRights.fishCustomer, (call, customers) => {
    const refusal = objection(customers, ({ seasTime }) => !seasTime && '已被同事捞取')
    if (refusal) return refusal
    const { invite, store, purify } = customerStages
    const ownStages: number[] = [invite, store, purify].filter((at) => worksAt(call, call.store.id, at, call.clerk.id))
    for (const { id, stage, firstStatusCode } of customers) {
      const claimed = call.collection('customers').patch(id, firstStatusCode === 'USELESS' ? newTry : {})!
      noteFollowUp(call, { customerId: id, clerkId: call.clerk.id, action: '公海捞取' })
      assign(call, claimed, ownStages.includes(stage) ? stage : (ownStages[0] ?? stage), call.clerk.id)
    }
    return ok(null, '捞取成功')
  }),
]
