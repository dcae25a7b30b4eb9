import { own } from '../common/organisation/access'
import { maskPhones } from '../common/organisation/phones'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, flagOf, mentions, pageOf, saveForm } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { blankTiming, channels, timeUnits, triggers, type ChannelName, type PushRule, type Timing } from './records'
import { sendDue } from './sendDue'
import { findStep, stepGroups, type Step } from './steps'

const rulesPage = '/serviceNotice'
const recordsPage = '/noticeRecord'
const gone = refuse('该规则不存在或已删除')

/** Text messages that each store has bought. */
const boughtTexts = 2000

const catalogue = () =>
  ok(
    stepGroups.map(({ steps, ...group }) => ({
      ...group,
      steps: steps.map(({ id, stepName }) => ({ id, stepName, steps: [] })),
    })),
  )

const templateOf = (channel: ChannelName, { message, text }: Step) => {
  if (channel === channels.textMessage) return text === undefined ? null : { templateParams: text }
  if (!message) return null
  const [first, keyword2] = message
  const parts = { first, keyword1: '系统自动填写', keyword2, keyword3: '系统自动填写', remark: '如有疑问请联系门店' }
  return { templateParams: JSON.stringify(parts) }
}

const templateField = { wx: 'wxPushTemplate', sms: 'smsPushTemplate' } as const

function ruleRow({ collection }: Call, { templateParams, channel, ...rule }: Readonly<PushRule>) {
  const group = findStep(rule.stepId)?.group
  return {
    ...rule,
    storeName: collection('stores').find(rule.storeId)?.name ?? '',
    stepParentId: group?.id,
    stepParentName: group?.stepName ?? '',
    [templateField[channel]]: { templateParams },
  }
}

const find = (call: Call, channel: ChannelName, id: unknown) => {
  const rule = own(call, 'pushRules', id)
  return rule?.channel === channel ? rule : undefined
}

const rulesOf = (channel: ChannelName) => (call: Call) =>
  ok(
    call
      .collection('pushRules')
      .where({ storeId: call.store.id, channel })
      .toReversed()
      .map((rule) => ruleRow(call, rule)),
  )

const ruleOf = (channel: ChannelName, idOf: (call: Call) => unknown) => (call: Call) => {
  const rule = find(call, channel, idOf(call))
  return rule ? ok(ruleRow(call, rule)) : gone
}

const stepTemplate = (channel: ChannelName, idOf: (call: Call) => unknown) => (call: Call) => {
  const found = findStep(idOf(call))
  return found ? ok(templateOf(channel, found.step)) : refuse('该推送环节不存在')
}

/** Stores word their template messages themselves; a text message is the one that its step had when it was chosen. */
function messageFor(channel: ChannelName, step: Step, sent: unknown, stored?: Readonly<PushRule>) {
  const offered = templateOf(channel, step)?.templateParams
  if (!offered || channel === channels.officialAccount) return offered && (sent as string | undefined)
  return stored?.stepId === step.id ? stored.templateParams : offered
}

/** At once, or so long before or after the step; of days also at an hour at which nobody sleeps. */
const isTiming = ({ triggerStatus, timeCount, timeUnit, time }: Timing) =>
  Number(triggerStatus) === triggers.atOnce ||
  (/^[12] \d{1,4} [0-3]$/.test(`${triggerStatus} ${timeCount} ${timeUnit}`) && /^$| (0[89]|1\d|20):00:00$/.test(time))

/** Before something, text messages go out some days before it, and not otherwise. */
const isTextTiming = ({ stepName }: Step, { triggerStatus, timeUnit }: Timing) =>
  !stepName.endsWith('前') || (Number(triggerStatus) === triggers.before && Number(timeUnit) === timeUnits.days)

const save = (channel: ChannelName) => (call: Call) => {
  const { collection, clerk, store, body } = call
  const step = findStep(body.stepId)?.step
  if (!step) return refuse('请选择推送环节')
  const stored = find(call, channel, body.id)
  if (body.id && !stored) return gone
  const sent = body[templateField[channel]] as { templateParams?: string } | undefined
  const templateParams = messageFor(channel, step, sent?.templateParams, stored)
  if (!templateParams) return refuse('请填写推送内容')
  const rule = saveForm(body, { ...blankTiming, ruleName: '', stepId: 0 })
  if (!isTiming(rule) || (channel === channels.textMessage && !isTextTiming(step, rule)))
    return refuse('推送时间不正确')
  sendDue(call) // as the rules were until now
  const now = momentText()
  const changed = { updateTime: now, updaterName: clerk.name }
  const form = { ...rule, templateParams, ...changed }
  if (body.id) collection('pushRules').patch(body.id, form)
  else {
    const made = { createTime: now, createrName: clerk.name, updateTime: '', updaterName: '' }
    collection('pushRules').insert({ ...form, ...made, storeId: store.id, channel, status: 1 })
  }
  return ok(null, '保存成功')
}

const turn = (channel: ChannelName) => (call: Call) => {
  const rule = find(call, channel, call.body.id)
  if (!rule) return gone
  sendDue(call)
  const changed = { updateTime: momentText(), updaterName: call.clerk.name }
  call.collection('pushRules').patch(rule.id, { status: flagOf(call.body.status), ...changed })
  return ok()
}

const remove = (channel: ChannelName, idOf: (call: Call) => unknown) => (call: Call) => {
  const rule = find(call, channel, idOf(call))
  if (!rule) return gone
  sendDue(call)
  call.collection('pushRules').remove(rule.id)
  return ok(null, '删除成功')
}

const records = (channel: ChannelName) => (call: Call) => {
  sendDue(call)
  const { collection, store, body } = call
  const rows = collection('pushRecords')
    .where({ storeId: store.id, channel })
    .map((record) => {
      const order = collection('orders').find(record.orderId)!
      const customer = collection('customers').find(order.customerId)
      return {
        id: record.id,
        orderTime: order.createTime,
        storeName: store.name,
        orderNum: order.orderNum,
        customerName: customer?.name ?? '',
        customerMobile: customer?.mobile ?? '',
        serviceTypeName: collection('serviceTypes').find(order.serviceTypeId)?.serviceName ?? '',
        stepId: record.stepId,
        stepName: findStep(record.stepId)?.step.stepName ?? '',
        pushTime: record.pushTime,
        ...(channel === channels.officialAccount && { responseStatus: record.responseStatus }),
      }
    })
  const found = filterRows(rows, body, {
    keywords: (row, text: string) => mentions(text, row.orderNum, row.customerName, row.customerMobile),
    stepId: true,
    responseStatus: true,
  })
  found.sort((one, other) => other.orderTime.localeCompare(one.orderTime) || other.id - one.id)
  return ok(pageOf(maskPhones(call, found, 'customerMobile'), body))
}

const inBody = ({ body }: Call) => body.id
const inPath = ({ params }: Call) => params.id
const { officialAccount, textMessage } = channels

export const pushEndpoints = [
  route('post', 'wxPush/getPushSteps', [rulesPage, recordsPage], catalogue),
  route('get', 'wxPush/getPushSteps', [rulesPage, recordsPage], catalogue),

  route('post', 'wxPush/getPushRules', rulesPage, rulesOf(officialAccount)),
  route('post', 'wxPush/getPushRuleById', rulesPage, ruleOf(officialAccount, inBody)),
  route(
    'post',
    'wxPush/getPushTemplateByStepId',
    rulesPage,
    stepTemplate(officialAccount, ({ body }) => body.stepId),
  ),
  route('post', 'wxPush/savePushRule', rulesPage, save(officialAccount)),
  route('post', 'wxPush/updatePushRuleStatus', rulesPage, turn(officialAccount)),
  route('post', 'wxPush/deletePushRule', rulesPage, remove(officialAccount, inBody)),
  route('post', 'wxPush/getPushRecordList', recordsPage, records(officialAccount)),

  route('get', 'smsPush/getPushRules', rulesPage, rulesOf(textMessage)),
  route('get', 'smsPush/getPushRuleById/:id', rulesPage, ruleOf(textMessage, inPath)),
  route('get', 'smsPush/getPushTemplateByStepId/:id', rulesPage, stepTemplate(textMessage, inPath)),
  route('post', 'smsPush/savePushRule', rulesPage, save(textMessage)),
  route('post', 'smsPush/updatePushRuleStatus', rulesPage, turn(textMessage)),
  route('get', 'smsPush/deletePushRule/:id', rulesPage, remove(textMessage, inPath)),
  route('post', 'smsPush/getPushRecordList', recordsPage, records(textMessage)),
  route('get', 'smsPush/getStoreSmsInfo', rulesPage, (call) => {
    sendDue(call)
    const sent = call.collection('pushRecords').where({ storeId: call.store.id, channel: textMessage }).length
    return ok({ sendNum: sent, balanceNum: boughtTexts - sent })
  }),
]
