import { auditStates } from '../../../facts/money'
import { shareEditors } from '../../common/callers'
import { reach } from '../../common/organisation/access'
import { askedStaff } from '../../common/organisation/sight'
import { settingsOf } from '../../common/organisation/storeSettings'
import { signOf, type Flow } from '../../common/payments/records'
import { refundsOf } from '../../common/payments/returns'
import { moneyKindOf } from '../../figures/money'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { faultOfShares, sharesGivenBack, storedShares, type SentShare } from '../../payments/shares'
import { withoutShares } from './findShared'

/** Shares what a flow has brought in another way, and so its refunds; who has got something keeps the time of it. */
function share(call: Call<{ flowId?: unknown }>, sharesFor: (flow: Readonly<Flow>) => SentShare[] | undefined): Answer {
  const flow = call.collection('flows').find(call.body.flowId)
  const isAsked = askedStaff(call, 'performance')
  const isSeen =
    flow && reach(call, flow.storeId) && (isAsked() || flow.achievements.some(({ clerkId }) => isAsked(clerkId)))
  if (!isSeen) return refuse('该收款记录不存在或已删除')
  if (withoutShares.includes(moneyKindOf(flow, call.collection('orders').find(flow.orderId))))
    return refuse('该笔款项不计业绩')
  const isLocked = ({ auditStatus, storeId }: Readonly<Flow>) =>
    auditStatus !== auditStates.open && settingsOf(call, storeId).allowEditAuditPass !== 1
  if (isLocked(flow)) return refuse('该收款已审核，不能修改业绩')
  const shares = sharesFor(flow)
  const fault = shares ? faultOfShares(call, shares) : '该产品不存在或已删除'
  if (fault) return refuse(fault)

  // whoever never earned on a payment loses nothing by its refund
  // of earlier refunds nobody knows any more whether somebody has decided it
  const refunds = refundsOf(call, flow).filter(({ hasOwnShares }) => hasOwnShares === false)
  if (refunds.some(isLocked)) return refuse('该收款的退款已审核，不能修改业绩')
  const flows = call.collection('flows')
  flows.patch(flow.id, { achievements: storedShares(call, shares!, flow, flow), hasOwnShares: signOf(flow) === -1 })
  for (const { id, returned = [], paymentTime } of refunds)
    flows.patch(id, { achievements: sharesGivenBack(call, returned, paymentTime) })
  return ok(null, '修改成功')
}

interface SentLine {
  serviceId?: unknown
  achievements?: SentShare[]
}

const path = 'achievement/updateAchievementsByFlowId'

export const correctionEndpoints = [
  route<{ flowId?: unknown; achievements?: SentShare[] }>('post', path, shareEditors, (call) =>
    share(call, () => call.body.achievements ?? []),
  ),
  route<{ flowId?: unknown; tDravelAchievementServiceParamVoList?: SentLine[] }>(
    'post',
    `${path}/service`,
    shareEditors,
    (call) =>
      share(call, ({ orderServices }) => {
        const lines = call.body.tDravelAchievementServiceParamVoList ?? []
        const isPaid = ({ serviceId }: SentLine) => orderServices.some((one) => one.serviceId === Number(serviceId))
        if (!lines.every(isPaid)) return undefined
        return lines.flatMap(({ serviceId, achievements = [] }) =>
          achievements.map((one) => ({ ...one, serviceId: Number(serviceId) })),
        )
      }),
  ),
]
