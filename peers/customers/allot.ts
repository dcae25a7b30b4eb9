import { customerStages } from '../../facts/customers'
import type { Customer, StoredCustomer } from '../common/customers/customer'
import type { Caller } from '../common/organisation/access'
import { atWork } from '../common/organisation/presence'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { noteFollowUp } from './addCustomer'
import { crmStaffOf } from './choiceEndpoints'
import { crmSetupOf } from './crmSetup'
import { calledOf, othersOf, remind, whoMay } from './remind'
import { allotByRules } from './settings/allotByRules'
import { newTry, stageFields } from './statuses'
import { withStatus } from './withStatus'

export const stageTitles: Record<number, string> = { 1: '提纯', 2: '邀约', 3: '门市' }

/** Where a store's new customers begin. */
export const firstStageOf = (studio: Studio, storeId: number) =>
  crmSetupOf(studio, storeId).hasPurifying ? customerStages.purify : customerStages.invite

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
  })!
  const details = `${stageTitles[stage]}：${call.collection('clerks').find(clerkId)?.name}`
  noteFollowUp(call, { customerId: customer.id, clerkId: call.clerk.id, action: '分配客资', details })
  remind(call, 'new', othersOf(call, [clerkId]), `您有一条新客资${calledOf(assigned)}，请尽快联系`, assigned)
  return assigned
}

/** Who of the customer's store had her at that stage before; else whom its rules name; else the user, if that is their post. 0: nobody. */
function nextOwner(call: Caller, customer: Readonly<Customer>, stage: number) {
  const earlier = atWork(call, customer[stageFields[stage]!.clerk], customer.storeId)
  if (earlier) return earlier.id
  const ruled = allotByRules(call, customer, stage)
  if (ruled !== undefined) return ruled
  const isOwnPost = crmStaffOf(call, customer.storeId, stage + 1).some(({ clerkId }) => clerkId === call.clerk.id)
  return isOwnPost ? call.clerk.id : 0
}

/** Whoever buys is somebody's: a customer whom nobody has, or who was given up, is taken up again. */
export function takeUp(call: Caller, customer: Readonly<StoredCustomer>) {
  const { seasTime, firstStatusCode, stage } = withStatus(call, customer)
  if (!seasTime && !['ALLOT', 'USELESS'].includes(firstStatusCode)) return
  const revived = firstStatusCode === 'USELESS' ? call.collection('customers').patch(customer.id, newTry)! : customer
  allot(call, revived, stage)
}

/** Brings a customer to a stage and finds somebody for it; failing that, the customer waits for a manager to do so. */
export function allot(
  call: Caller,
  customer: Readonly<Customer>,
  stage: number = firstStageOf(call, customer.storeId),
) {
  const clerkId = nextOwner(call, customer, stage)
  if (clerkId) return assign(call, customer, stage, clerkId)
  const waiting = call
    .collection('customers')
    .patch(customer.id, { stage, [stageFields[stage]!.clerk]: 0, seasTime: '' })!
  const managers = othersOf(call, whoMay(call, customer.storeId, 'allot'))
  remind(call, 'unallotted', managers, `客资${calledOf(waiting)}等待分配${stageTitles[stage]}`, waiting)
  return waiting
}
