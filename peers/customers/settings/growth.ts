import type { Customer } from '../../common/customers/customer'
import { own } from '../../common/organisation/access'
import { dayAfter, today } from '../../kernel/days'
import { ok, refuse, route } from '../../kernel/endpoint'
import { flagOf, saveForm } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { noteFollowUp } from '../addCustomer'
import { crmDictTypes, type CrmDict } from '../choices'
import { roundsOfCustomer, withStatus } from '../withStatus'
import { gone, removing } from './common'
import { settingsPage } from './menu'
import type { GrowRule } from './records'

/** The kinds of service into which each kind grows. */
const laterKinds: Partial<Record<number, number[]>> = { 1: [2, 5, 0, 4], 2: [5, 0], 5: [0], 3: [1, 4], 4: [1, 2, 5, 0] }
const growsInto = (source: Readonly<CrmDict>, target: Readonly<CrmDict>) =>
  laterKinds[source.serviceType ?? -1]?.includes(target.serviceType ?? -1)

export const noConditions: Pick<GrowRule, `${'order' | 'marry' | 'expected' | 'birth'}Days`> = {
  orderDays: null,
  marryDays: null,
  expectedDays: null,
  birthDays: null,
}

function isDue(studio: Studio, rule: Readonly<GrowRule>, customer: Readonly<Customer>) {
  const born = customer.customerBabyList.filter(({ isBorn }) => isBorn).map(({ babyBirthday }) => babyBirthday)
  const conditions = [
    [rule.orderDays, roundsOfCustomer(studio, customer.id).at(-1)?.order.createTime],
    [rule.marryDays, customer.marryDate],
    [rule.expectedDays, customer.expectedDay],
    [rule.birthDays, born.sort().at(-1)],
  ] as const
  return conditions.some(([days, from]) => days !== null && from && dayAfter(days, from) <= today())
}

/** Applies the store's rules, each once a day. */
export function growCustomers(studio: Studio, storeId: number) {
  const { collection } = studio
  for (const rule of collection('growRules').where({ storeId, status: 1 })) {
    if (rule.appliedOn === today()) continue
    collection('growRules').patch(rule.id, { appliedOn: today() })
    const text = [rule.originalType, rule.targetType]
      .map((id) => collection('crmDicts').find(id)?.dictName)
      .join('转为')
    for (const customer of collection('customers').where({ storeId, shotType: rule.originalType })) {
      if (withStatus(studio, customer).firstStatusCode === 'USELESS' || !isDue(studio, rule, customer)) continue
      collection('customers').patch(customer.id, { shotType: rule.targetType })
      noteFollowUp(studio, { customerId: customer.id, clerkId: 0, action: '客资成长', text })
    }
  }
}

export const growthEndpoints = [
  route('get', 'stage/grow/rule/serviceType', settingsPage, ({ collection, store }) => {
    const shotTypes = collection('crmDicts').where({ storeId: store.id, type: crmDictTypes.shotType })
    const sources = shotTypes.map((source) => ({
      id: source.id,
      originalType: source.serviceType,
      originalName: source.dictName,
      targetList: shotTypes
        .filter((target) => growsInto(source, target))
        .map(({ id, serviceType, dictName }) => ({ id, targetType: serviceType, targetName: dictName })),
    }))
    return ok(sources.filter(({ targetList }) => targetList.length))
  }),

  route('get', 'stage/grow/rule/list', settingsPage, ({ collection, store }) =>
    ok(
      collection('growRules')
        .where({ storeId: store.id })
        .map((rule) => {
          const [source, target] = [rule.originalType, rule.targetType].map((id) => collection('crmDicts').find(id))
          return {
            ...rule,
            originalTypeCode: source?.serviceType,
            originalTypeName: source?.dictName,
            targetTypeCode: target?.serviceType,
            targetTypeName: target?.dictName,
          }
        }),
    ),
  ),

  route<Partial<GrowRule>>('post', 'stage/grow/rule/save', settingsPage, (call) => {
    const { collection, store, body } = call
    const stored = own(call, 'growRules', body.id)
    if (body.id && !stored) return gone()
    const [source, target] = [body.originalType, body.targetType].map((id) => own(call, 'crmDicts', id))
    if (!source || !target || !growsInto(source, target)) return refuse('原服务类型不能成长为该目标服务类型')
    const conditions = saveForm(body, noConditions)
    if (Number(conditions.orderDays) < 0) return refuse('订单后转化不能小于0')
    const pair = { storeId: store.id, originalType: source.id, targetType: target.id }
    const rules = collection('growRules')
    if (rules.where(pair).some(({ id }) => id !== stored?.id)) return refuse('这两个服务类型之间已有成长规则')
    rules.save({ ...pair, ...conditions, id: stored?.id, status: flagOf(body.status), appliedOn: '' })
    growCustomers(call, store.id)
    return ok()
  }),

  route('get', 'stage/grow/rule/delete/:id', settingsPage, removing('growRules')),
]
