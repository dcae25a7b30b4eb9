import { logOperation } from '../../common/operationLog'
import { allowed, inGroup, notAllowed, outOfReach } from '../../common/organisation/access'
import { ok, refuse, type Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { noteFollowUp } from '../addCustomer'
import { assign, stageTitles } from '../allot'
import { crmStaffOf } from '../choiceEndpoints'
import { obstacleTo } from '../duplicates'
import { crmRights } from '../menu'
import { calledOf, othersOf, remind } from '../remind'
import { stageFields } from '../statuses'
import { keeperOf } from '../withStatus'
import { inHighSeas, objection, onTicked, whileAudited, type Kept } from './ticked'

interface HandOver {
  storeId?: number
  isCompletelyTransfer?: string
  transferId?: number
  allotId?: number
  allotType?: string
}

export const worksAt = (studio: Studio, storeId: number, stage: number, clerkId: number) =>
  stage in stageFields && crmStaffOf(studio, storeId, stage + 1).some((staff) => staff.clerkId === clerkId)

/**
 * Each store has choices of its own: the customer takes along those that it knows by the same name. She begins there at the
 * stage for which somebody gets her: whoever had her at another one stays behind.
 */
function moveToStore({ collection }: Studio, customer: Kept, storeId: number, stage: number) {
  const entryLike = (id: number) => {
    const { type, dictName } = collection('crmDicts').find(id) ?? {}
    return collection('crmDicts').where({ storeId, type, dictName })[0]?.id ?? id
  }
  const channelName = collection('channels').find(customer.channelId)?.channelName
  const channel = collection('channels')
    .where({ storeId, channelName })
    .find(({ parentId }) => parentId)
  return collection('customers').patch(customer.id, {
    storeId,
    shotType: entryLike(customer.shotType),
    level: entryLike(customer.level),
    channelId: channel?.id ?? customer.channelId,
    stage,
  })!
}

function transfer(call: Call<HandOver>, customer: Kept, stage: number, clerkId: number) {
  const { clerk, since } = stageFields[stage]!
  if (stage === customer.stage && !keeperOf(call, customer)) return assign(call, customer, stage, clerkId)
  const now = momentText()
  const moved = call.collection('customers').patch(customer.id, { [clerk]: clerkId, [since]: now, updateTime: now })!
  const [from, to] = [customer[clerk], clerkId].map((id) => call.collection('clerks').find(id)?.name ?? '无')
  const details = `${stageTitles[stage]}：${from} → ${to}`
  noteFollowUp(call, { customerId: customer.id, clerkId: call.clerk.id, action: '转移客资', details })
  remind(call, 'transfer', othersOf(call, [clerkId]), `${call.clerk.name}把客资${calledOf(moved)}转移给了您`, moved)
  return moved
}

const handOver = (path: string, kind: 'allot' | 'transfer') =>
  onTicked<HandOver>(path, `clientResourceManage_${kind}`, (call, customers) => {
    const { storeId, isCompletelyTransfer, transferId, allotId, allotType } = call.body
    const store = inGroup(call, storeId)
    if (!store) return outOfReach()
    const isElsewhere = store.id !== call.store.id
    const right = kind === 'allot' ? crmRights.acrossStoreAllot : crmRights.acrossStoreTransfer
    if (isElsewhere && !allowed(call, right)) return notAllowed()
    const clerk = call.collection('clerks').find(transferId ?? allotId)
    if (!clerk) return refuse('请选择员工')

    const changesStore = isElsewhere && String(isCompletelyTransfer) === '1'
    const stageOf = (customer: Kept) => Number(allotType ?? customer.stage)
    const fittingStages = [...new Set(customers.map(stageOf))].filter((stage) =>
      worksAt(call, store.id, stage, clerk.id),
    )
    const refusal = objection(customers, (customer) => {
      const stage = stageOf(customer)
      if (!fittingStages.includes(stage)) return `需要${stageTitles[stage] ?? ''}人员，${clerk.name}不在该岗位`
      if (kind === 'allot' && stage < customer.stage) return `已到${stageTitles[customer.stage]}阶段，请分开分配`
      const obstacle = changesStore && obstacleTo(call, store.id, customer, customer.id)
      return obstacle ? `无法转入${store.name}，${obstacle}` : whileAudited(customer) || inHighSeas(customer)
    })
    if (refusal) return refusal

    const give = kind === 'allot' ? assign : transfer
    for (const customer of customers) {
      const stage = stageOf(customer)
      const about = { customerId: customer.id, storeId: call.store.id }
      if (kind === 'transfer') logOperation(call, about, { actionId: 211, content: `客资转移给${clerk.name}` })
      give(call, changesStore ? moveToStore(call, customer, store.id, stage) : customer, stage, clerk.id)
    }
    return ok()
  })

export const handOverEndpoints = [
  handOver('customer/allot', 'allot'),
  handOver('customer/transfer', 'transfer'),
  handOver('customer/orderedTransfer', 'transfer'),
]
