import { customerStages, validities } from '../../facts/customers'
import {
  uselessTypes,
  type Audit,
  type Customer,
  type FollowUp,
  type StoredCustomer,
} from '../common/customers/customer'
import { auditSignUp } from '../common/marketing/auditSignUp'
import { dayAfter, dayOf, momentOf, today } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { noteFollowUp } from './addCustomer'
import { allot, assign } from './allot'
import { requestAudit } from './audits'
import { crmSetupOf, type CrmSetup } from './crmSetup'
import { customerInCare, customerGone, offeredOperation } from './customerRow'
import { dropCarriedRemark } from './history'
import { customersPage } from './menu'
import { obstacleToReserving, reserveOrder } from './reserveOrder'
import { newTry, operations } from './statuses'
import { keeperOf, withStatus } from './withStatus'

interface Step {
  customerId?: number
  operator?: number | string
  operationType?: string
  wdType?: string
  uselessType?: number
  uselessReason?: string
  uncertainCause?: string
  followTime?: string
  appointmentTime?: string
  isArrival?: string
  arrivalTime?: string
  activityAuditStatus?: string
  remarkImgList?: string[]
  validStatus?: number
  remark?: string
}

const actions = {
  none: '更新跟进信息',
  follow: '继续跟进',
  useless: '标记无用',
  toInvite: '转邀约',
  toStore: '转门市',
  backToInvite: '转回邀约',
  book: '预约到店',
  undecided: '到店未定',
  reserve: '保留订单',
  resume: '恢复跟进',
}
type Outcome = keyof typeof actions

const inStore: Record<number, Outcome> = { 1: 'follow', 2: 'book', 3: 'useless', 4: 'undecided', 6: 'reserve' }
/** By `operator` and `operationType`. */
const outcomes: Record<number, Record<number, Outcome>> = {
  [customerStages.purify]: { 1: 'useless', 2: 'follow', 3: 'toInvite' },
  [customerStages.invite]: { 1: 'useless', 2: 'follow', 3: 'book', 4: 'toStore' },
  [customerStages.store]: { ...inStore, 5: 'backToInvite' },
  [operations.ORDER]: { 1: 'follow' },
  [operations.USELESS]: { 1: 'resume' },
  [operations.RESERVED]: inStore,
  [operations.ARRIVAL]: inStore,
  [operations.UNCERTAIN]: inStore,
}

function faultOf(outcome: Outcome, step: Step, setup: CrmSetup) {
  const isUseless = outcome === 'useless'
  const isBack = outcome === 'backToInvite'
  if (isUseless && !step.uselessReason) return '无用原因为必填项'
  if (!step.remark && ((isUseless && setup.uselessNeedsRemark) || (isBack && setup.returnNeedsRemark)))
    return '备注为必填项'
  if (
    !step.remarkImgList?.length &&
    ((isUseless && setup.uselessNeedsPicture) || (isBack && setup.returnNeedsPicture))
  ) {
    return '图片为必填项'
  }
  if (step.followTime && momentOf(step.followTime) < today()) return '下次跟进时间不能早于今天'
  return outcome === 'book' && !momentOf(step.appointmentTime) ? '请选择预约时间' : undefined
}

/** Of those who haven't decided: others didn't come, or are to be called first. */
const wasInStore = ({ wdType }: Step) => wdType === '1'

/** The visit as the step tells it; a step that says nothing of it changes nothing, and one noted by mistake is taken back. */
function visitOf(customer: Readonly<Customer>, step: Step, outcome: Outcome) {
  const { isArrival, arrivalTime } = step
  const hasCome = isArrival === '1' || (outcome === 'undecided' && wasInStore(step))
  if (!hasCome && isArrival !== '0') return {}
  if (!hasCome) {
    const isOnlyOne = customer.firstArrivalTime === customer.arrivalTime
    return { arrivalTime: '', ...(isOnlyOne && { firstArrivalTime: '' }) }
  }
  const time = momentOf(arrivalTime) || momentText()
  return { arrivalTime: time, firstArrivalTime: customer.firstArrivalTime || time }
}

/** What a visit that is noted or taken back makes of a customer whom nothing else moves on. */
function visitedOf(before: Readonly<Customer>, visit: Partial<Customer>): Partial<StoredCustomer> {
  if (['ORDER', 'USELESS'].includes(before.firstStatusCode)) return {}
  if (visit.arrivalTime && visit.arrivalTime !== before.arrivalTime) return { firstStatusCode: 'ARRIVAL' }
  const isTakenBack = visit.arrivalTime === '' && before.firstStatusCode === 'ARRIVAL'
  return isTakenBack ? { firstStatusCode: before.appointmentTime ? 'RESERVED' : 'FOLLOW' } : {}
}

function changeOf(outcome: Outcome, step: Step, visited: Partial<StoredCustomer>): Partial<StoredCustomer> {
  const { uselessReason = '', uncertainCause = '' } = step
  const followTime = momentOf(step.followTime)
  const following = { followTime, firstStatusCode: 'FOLLOW' as const }
  const uselessType = Number(step.uselessType) === uselessTypes.invalid ? uselessTypes.invalid : uselessTypes.lost
  const changes: Record<Outcome, Partial<StoredCustomer>> = {
    none: { ...visited, ...(followTime && { followTime }) },
    follow: { ...visited, followTime },
    useless: {
      firstStatusCode: 'USELESS',
      validStatus: validities.useless,
      uselessType,
      uselessReason,
      followTime: '',
    },
    toInvite: following,
    toStore: following,
    backToInvite: { ...following, appointmentTime: '' },
    book: { followTime, firstStatusCode: 'RESERVED', appointmentTime: momentOf(step.appointmentTime) },
    undecided: { ...following, uncertainCause, ...(wasInStore(step) && { firstStatusCode: 'UNCERTAIN' as const }) },
    reserve: {},
    resume: { ...following, ...newTry },
  }
  return changes[outcome]
}

function auditOf(outcome: Outcome, { followTime }: Customer, change: Partial<StoredCustomer>, setup: CrmSetup) {
  // a call that is due may name the next one; putting off one that isn't due yet is what managers want to see
  const putsOff = dayOf(followTime) > today() && (change.followTime ?? '') > followTime
  const needed: [Audit['kind'], unknown][] = [
    ['useless', outcome === 'useless' && setup.auditsUseless],
    ['reserveOrder', outcome === 'reserve' && setup.auditsReservedOrders],
    ['postpone', (outcome === 'follow' || outcome === 'none') && putsOff && setup.auditsPostponing],
  ]
  return needed.find(([, isNeeded]) => isNeeded)?.[0]
}

function stageAfter(outcome: Outcome, { stage, firstStatusCode }: Readonly<Customer>) {
  if (outcome === 'toInvite' || outcome === 'backToInvite') return customerStages.invite
  const isInStore = outcome === 'toStore' || ['RESERVED', 'ARRIVAL'].includes(firstStatusCode)
  return isInStore ? customerStages.store : stage
}

function reasonOf(step: Step, outcome: Outcome, change: Partial<StoredCustomer>): FollowUp['reason'] {
  const { uselessType, uselessReason = '', uncertainCause } = change
  if (outcome === 'useless')
    return { kind: uselessType === uselessTypes.invalid ? 'invalid' : 'lost', name: uselessReason }
  // the other kinds were no visits
  return outcome === 'undecided' && wasInStore(step)
    ? { kind: 'undecided', name: uncertainCause || '未填写' }
    : undefined
}

function note(call: Call<Step>, before: Readonly<Customer>, outcome: Outcome, change: Partial<StoredCustomer>) {
  const { remark: text = '', remarkImgList: imgs = [], operator, operationType, isArrival } = call.body
  const isTakenBack = before.arrivalTime !== '' && isArrival === '0'
  const details = [
    change.uselessReason,
    change.uncertainCause,
    change.firstStatusCode === 'ARRIVAL' && '客户已到店',
    isTakenBack && '撤回到店记录',
    change.appointmentTime && `预约 ${change.appointmentTime.slice(0, 16)}`,
    change.followTime && `下次跟进 ${change.followTime.slice(0, 16)}`,
  ]
    .filter(Boolean)
    .join('，')
  if (outcome === 'none' && !details && !text && !imgs.length) return
  const codes = { operator: Number(operator), operationType: Number(operationType) || 0 }
  const reason = reasonOf(call.body, outcome, change)
  const step = { ...codes, ...(reason && { reason }), details, text, imgs }
  noteFollowUp(call, { customerId: before.id, clerkId: call.clerk.id, action: actions[outcome], ...step })
}

function takeStep(call: Call<Step>, before: Readonly<Customer>, outcome: Outcome, setup: CrmSetup) {
  const customers = call.collection('customers')
  const { body: step } = call
  const signUp = call.collection('signUps').find(before.activityOrderId)
  if (signUp && !signUp.isEdit && Number(step.activityAuditStatus))
    auditSignUp(call, signUp, Number(step.activityAuditStatus))
  const visit = visitOf(before, step, outcome)
  const change = changeOf(outcome, step, visitedOf(before, visit))
  dropCarriedRemark(call, before.id, step.remark)
  note(call, before, outcome, change)

  const now = momentText()
  let customer = customers.patch(before.id, {
    ...visit,
    updateTime: now,
    ...(outcome !== 'none' && { contactTime: now, isSentBack: 0 }),
    ...(outcome !== 'useless' &&
      Object.values<unknown>(validities).includes(step.validStatus) && { validStatus: step.validStatus }),
  })!
  // whoever works on a customer that nobody has, has it
  if (outcome !== 'none' && !keeperOf(call, customer)) customer = assign(call, customer, customer.stage, call.clerk.id)

  const kind = auditOf(outcome, before, change, setup)
  if (kind)
    return void requestAudit(call, customer, { kind, change, remark: step.remark ?? '', imgs: step.remarkImgList })
  customer = customers.patch(customer.id, change)!
  if (outcome === 'reserve') return { orderId: reserveOrder(call, customer, call.clerk.id) }
  const stage = stageAfter(outcome, withStatus(call, customer))
  if (stage !== customer.stage) allot(call, customer, stage)
}

const followChoices = { 明天: 1, 后天: 2, 三天后: 3, 一周后: 7, 半月后: 15, 一月后: 30 }

export const stepEndpoints = [
  route('get', 'customer/follow/scope', customersPage, () =>
    ok(Object.entries(followChoices).map(([name, days]) => ({ id: days, name, value: `${dayAfter(days)} 10:00:00` }))),
  ),
  route<Step>('post', 'customer/operation', 'clientResourceManage_edit', (call) => {
    const { customerId, operator, operationType } = call.body
    const customer = customerInCare(call, customerId)
    if (!customer) return customerGone()
    const offered = offeredOperation(call, customer)
    if (offered === null) return refuse('该客资不由您跟进')
    if (offered !== Number(operator)) return refuse('该客资的状态刚被同事改变，请核对后再保存')
    const outcome = operationType ? outcomes[offered]?.[Number(operationType)] : 'none'
    if (!outcome || offered === operations.AUDIT) return refuse('该客资当前不能进行此操作')
    const setup = crmSetupOf(call, customer.storeId)
    const fault = faultOf(outcome, call.body, setup) ?? (outcome === 'reserve' && obstacleToReserving(call, customer))
    return fault ? refuse(fault) : ok(takeStep(call, customer, outcome, setup))
  }),
]
