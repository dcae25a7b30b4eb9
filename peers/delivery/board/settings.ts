import { own } from '../../common/organisation/access'
import { ok, refuse, route, type Call, type Endpoint } from '../../kernel/endpoint'
import { processKeepers } from './menu'
import { defaultPlanId, directions, warningKinds, warningsOf } from './records'
import { endTypes, startTypes, stepNumbered } from './steps'

const defaultName = '默认方案'
const planGone = refuse('该方案不存在或已删除')
const mostDays = 999
const wrongDays = refuse(`天数应为0到${mostDays}的整数`)
const isDays = (sent: unknown) => /^\d+$/.test(String(sent)) && Number(sent) <= mostDays

const plansOf = ({ collection, store }: Call) =>
  [
    { id: defaultPlanId, storeId: store.id, planName: defaultName },
    ...collection('processPlans').where({ storeId: store.id }),
  ].map((plan) => ({ ...plan, planId: plan.id }))

/** For the calls that are about the plan which their body names. */
const inPlan =
  (answer: (call: Call, place: { storeId: number; planId: number }) => ReturnType<Endpoint['handler']>) =>
  (call: Call) => {
    const plan = plansOf(call).find(({ id }) => id === Number(call.body.planId))
    return plan ? answer(call, { storeId: plan.storeId, planId: plan.id }) : planGone
  }

function saveName(call: Call, id?: number) {
  const planName = String(call.body.planName ?? '').trim()
  if (!planName) return refuse('请输入方案名称！')
  if (plansOf(call).some((plan) => plan.planName === planName && plan.id !== id)) return refuse('已有同名的方案')
  call.collection('processPlans').save({ id, storeId: call.store.id, planName })
  return ok()
}

const deletePlan = inPlan(({ collection }, place) => {
  if (place.planId === defaultPlanId) return refuse('默认方案禁止删除!')
  collection('processPlans').remove(place.planId)
  collection('planBindings').removeWhere(place)
  collection('processRules').removeWhere(place)
  return ok()
})

/** A service type that another plan had moves to this one. */
const bindServiceTypes = inPlan((call, place) => {
  const serviceIds = ((call.body.serviceIds ?? []) as unknown[]).map(Number)
  if (!serviceIds.every((id) => own(call, 'serviceTypes', id))) return refuse('该服务类型不存在或已删除')
  call.collection('planBindings').removeWhere(place)
  for (const serviceId of serviceIds) {
    call.collection('planBindings').upsert({ storeId: place.storeId, serviceId }, { planId: place.planId })
  }
  return ok()
})

const saveRule = inPlan(({ collection, body }, place) => {
  const rules = collection('processRules').where(place)
  const id = body.id ? Number(body.id) : undefined
  const start = stepNumbered(body.stepId1)
  const end = stepNumbered(body.stepId2)
  const timeType = Number(body.timeType)
  const day = (body.day ?? '') === '' ? '' : Number(body.day)
  if (id && !rules.some((rule) => rule.id === id)) return refuse('该规则不存在或已删除')
  if (!start || !end || !Object.values<number>(directions).includes(timeType)) return refuse('规则不完整')
  if (start === end) return refuse('阶段1和阶段2不能相同')
  const isBefore = timeType === directions.before
  if (isBefore !== end.step < start.step) return refuse(`${end.name}不能排在${start.name}之${isBefore ? '前' : '后'}`)
  if (day !== '' && !isDays(day)) return wrongDays
  if (day !== '' && rules.some((rule) => rule.id !== id && rule.day !== '' && rule.stepId2 === end.step))
    return refuse(`${end.name}已经选过了`)
  collection('processRules').save({ id, ...place, stepId1: start.step, timeType, day, stepId2: end.step })
  return ok(null, '保存成功')
})

function saveWarning({ collection, store, body }: Call) {
  const kind = warningKinds.find(({ id }) => id === Number(body.id))
  if (!kind) return refuse('没有这项预警')
  if (!isDays(body.day)) return wrongDays
  const setting = { status: Number(body.status) ? 1 : 0, day: Number(body.day) }
  collection('processWarnings').upsert({ storeId: store.id, kind: kind.id }, setting)
  return ok()
}

const setting = (method: 'get' | 'post', name: string, handler: Endpoint['handler']) =>
  route(method, `process/${name}`, processKeepers, handler)

export const processSettingEndpoints = [
  setting('get', 'getProcessPlan', (call) => ok(plansOf(call))),
  setting('post', 'addProcessPlan', (call) => saveName(call)),
  setting(
    'post',
    'updateProcessPlan',
    inPlan((call, { planId }) => (planId === defaultPlanId ? refuse('默认方案禁止修改!') : saveName(call, planId))),
  ),
  setting('post', 'deleteProcessPlan', deletePlan),
  setting('post', 'getServiceTypeByPlan', ({ collection, store }) =>
    ok(collection('planBindings').where({ storeId: store.id })),
  ),
  setting('post', 'updateServiceTypePlan', bindServiceTypes),
  setting('get', 'getProcessSteps', () => ok({ startTypes, endTypes })),
  setting(
    'post',
    'getNewProcessControlRules',
    inPlan(({ collection }, place) => ok(collection('processRules').where(place))),
  ),
  setting('post', 'saveProcessRule', saveRule),
  setting('post', 'getWarnSettings', (call) =>
    ok(warningsOf(call, call.store.id).map(({ id, remark, status, day }) => ({ id, remark, status, day }))),
  ),
  setting('post', 'updateWarnSetting', saveWarning),
]
