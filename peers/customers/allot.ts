import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import type { Caller } from '../common/organisation/access'
import { noteFollowUp } from './addCustomer'
import { crmStaffOf } from './choiceEndpoints'
import { crmSetupOf } from './choices'
import { customerStages, type Customer } from '../common/customers/customer'
import { calledOf, othersOf, remind, whoMay } from './remind'
import { allotByRules } from './settings/allotByRules'
import { stageFields } from './statuses'

export const stageTitles: Record<number, string> = { 1: '提纯', 2: '邀约', 3: '门市' }

/** Where a store's new customers begin. */
export const firstStageOf = (studio: Studio, storeId: number) =>
  crmSetupOf(studio, storeId).zjkztchj === 1 ? customerStages.purify : customerStages.invite

/** From now on this staff member has the customer, at this stage. */
export function assign(call: Caller, customer: Readonly<Customer>, stage: number, clerkId: number) {
  const { clerk, since } = stageFields[stage]!
  const now = momentText()
  const assigned = call.collection('customers').patch(customer.id, {
    stage,
    [clerk]: clerkId,
    [since]: now,
    seasTime: '',
    updateTime: now,
    ...(customer.firstStatusCode === 'ALLOT' && { firstStatusCode: 'FOLLOW' }),
  })!
  const details = `${stageTitles[stage]}：${call.collection('clerks').find(clerkId)?.name}`
  noteFollowUp(call, { customerId: customer.id, clerkId: call.clerk.id, action: '分配客资', details })
  remind(call, 'new', othersOf(call, [clerkId]), `您有一条新客资${calledOf(assigned)}，请尽快联系`, assigned)
  return assigned
}

/** Who had the customer at that stage before; else whom the store's rules name; else the user, if that is their post. 0: nobody. */
function nextOwner(call: Caller, customer: Readonly<Customer>, stage: number) {
  const earlier = call.collection('clerks').find(customer[stageFields[stage]!.clerk])
  if (earlier?.status === 1) return earlier.id
  const ruled = allotByRules(call, customer, stage)
  if (ruled !== undefined) return ruled
  const isOwnPost = crmStaffOf(call, customer.storeId, stage + 1).some(({ clerkId }) => clerkId === call.clerk.id)
  return isOwnPost ? call.clerk.id : 0
}

/** Brings a customer to a stage and finds somebody for it; failing that, the customer waits for a manager to do so. */
export function allot(
  call: Caller,
  customer: Readonly<Customer>,
  stage: number = firstStageOf(call, customer.storeId),
) {
  const clerkId = nextOwner(call, customer, stage)
  if (clerkId) return assign(call, customer, stage, clerkId)
  // a booking or a visit stays in its tab, where it is allotted too
  const waiting = call.collection('customers').patch(customer.id, {
    stage,
    [stageFields[stage]!.clerk]: 0,
    ...(customer.firstStatusCode === 'FOLLOW' && { firstStatusCode: 'ALLOT' }),
  })!
  const managers = othersOf(call, whoMay(call, customer.storeId, 'allot'))
  remind(call, 'unallotted', managers, `客资${calledOf(waiting)}等待分配${stageTitles[stage]}`, waiting)
  return waiting
}
