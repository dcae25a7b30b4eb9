import { auditStates } from '../../../facts/money'
import type { AuditRecord } from '../../../src/finance/journal/audit/audit.api'
import { allowed, notAllowed, reach } from '../../common/organisation/access'
import { settingsOf } from '../../common/organisation/storeSettings'
import { isVoided, type Flow } from '../../common/payments/records'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { auditPage } from './menu'
import { auditsOf, noteAudit } from './records'

const flowGone = refuse('该流水不存在或已删除')

function flowFor(call: Call<unknown>, id: unknown) {
  const flow = call.collection('flows').find(id)
  return flow && !isVoided(flow) && reach(call, flow.storeId) ? flow : undefined
}

interface Verdict {
  auditStatus?: unknown
  auditRemark?: string
}

function audit(call: Call<Verdict>, flows: readonly Readonly<Flow>[]): Answer {
  const { clerk, body } = call
  const auditStatus = Number(body.auditStatus)
  if (!Object.values<number>(auditStates).includes(auditStatus)) return refuse('请选择审核结果')
  const isUndone = auditStatus === auditStates.open
  if (!allowed(call, `dailyfinance_${isUndone ? 'cancelAudit' : 'examine'}`)) return notAllowed()
  if (settingsOf(call, call.store.id).achievementAudit !== 1) return refuse('门店未开启审核')
  if (isUndone && flows.some((flow) => flow.auditStatus === auditStates.open)) return refuse('该流水还未审核')
  const word = { auditStatus, auditRemark: body.auditRemark ?? '', clerkId: clerk.id, clerkName: clerk.name }
  for (const { id: flowId } of flows) noteAudit(call, { flowId, ...word })
  return ok(null, '审核成功')
}

const path = 'sorvane/flowReport'
const auditors = ['dailyfinance_examine', 'dailyfinance_cancelAudit']

export const auditEndpoints = [
  route<Verdict & { id?: unknown }>('post', `${path}/auditFlow`, auditors, (call) => {
    const flow = flowFor(call, call.body.id)
    return flow ? audit(call, [flow]) : flowGone
  }),
  // all of them or none
  route<Verdict & { flowIds?: unknown[] }>('post', `${path}/auditFlows`, 'dailyfinance_examine', (call) => {
    const ids = [...new Set(call.body.flowIds)]
    const flows = ids.flatMap((id) => flowFor(call, id) ?? [])
    if (!ids.length) return refuse('请选择订单')
    return flows.length === ids.length ? audit(call, flows) : refuse('部分流水不存在或已删除，请刷新后重试')
  }),
  route('post', `${path}/getAuditList`, auditPage, (call) => {
    const flow = flowFor(call, call.body.flowId)
    return flow ? ok(auditsOf(call, flow.id) satisfies AuditRecord[]) : flowGone
  }),
]
