import type { Audit, Customer } from '../common/customers/customer'
import { allowed, reach, type Caller } from '../common/organisation/access'
import { masked } from '../common/organisation/phones'
import { regionOf } from '../common/organisation/regions'
import { orderBalance } from '../common/payments/balances'
import { today } from '../kernel/days'
import { refuse } from '../kernel/endpoint'
import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { hidesPhonesFrom, type CrmColor } from './choices'
import { crmSetupOf } from './crmSetup'
import { crmRights } from './menu'
import { followStateOf, isDueToday, isOverdue, operationOf, operations, ownerOf, secondStatusOf } from './statuses'
import { pendingAuditOf, roundsOfCustomer, withStatus } from './withStatus'

export const auditNames: Record<Audit['kind'], string> = {
  useless: '客资无效审核',
  reserveOrder: '保留订单审核',
  postpone: '客资跟进时间后延审核',
  highSeas: '移入公海审核',
}

/** One of the present store, or one whom another store has given into the user's care. */
export const isSeenBy = ({ store, clerk }: Caller, customer: Readonly<Customer>) =>
  customer.storeId === store.id || (clerk.storeId === store.id && ownerOf(customer) === clerk.id)

/** A customer whom the user may follow up, edit and tag. */
export function customerInCare(call: Caller, id: unknown) {
  const customer = call.collection('customers').find(id)
  return customer && isSeenBy(call, customer) ? withStatus(call, customer) : undefined
}

/** A customer to look at: leaders find those of the whole group, and change only the present store's. */
export function findCustomer(call: Caller, id: unknown) {
  const customer = call.collection('customers').find(id)
  return customer && (isSeenBy(call, customer) || reach(call, customer.storeId))
    ? withStatus(call, customer)
    : undefined
}
export const customerGone = () => refuse('该客资不存在，可能已被删除、合并或转到别的门店')

/** What is the same for all rows of one answer. */
export function viewerOf(call: Caller) {
  const setup = crmSetupOf(call, call.store.id)
  const hidesPhones = hidesPhonesFrom(call, call.clerk, call.store.id)
  const colors = call.collection('crmColors').where({ storeId: call.store.id, status: 1 })
  return {
    hidesPhones,
    mayEdit: !hidesPhones && allowed(call, 'clientResourceManage_edit'),
    mayAudit: allowed(call, 'clientResourceManage_audit'),
    followsAll: setup.followProcess || allowed(call, crmRights.followOthers),
    colors: colors.toSorted((one, other) => one.sort - other.sort),
    day: today(),
  }
}

export const staffIdsOf = ({ exploiterId, purificationId, netSalesId, clerkId }: Readonly<Customer>) =>
  [exploiterId, purificationId, netSalesId, clerkId].filter(Boolean)

/** The step that this user may take; null where there is none. */
export function offeredOperation(call: Caller, customer: Readonly<Customer>, viewer = viewerOf(call)) {
  const operation = operationOf(customer)
  if (operation === operations.AUDIT) return operation
  const isTheirs = viewer.followsAll || staffIdsOf(customer).includes(call.clerk.id)
  return viewer.mayEdit && isTheirs && !customer.seasTime ? operation : null
}

export function orderFiguresOf(studio: Studio, customerId: number) {
  const rounds = roundsOfCustomer(studio, customerId)
  const orderIds = [...new Set(rounds.map(({ order }) => order.id))]
  const growNumsOf = (orderId: number) =>
    rounds.filter(({ order }) => order.id === orderId).map(({ round }) => round.growNum)
  const totals = orderIds.map((orderId) => orderBalance(studio, orderId, growNumsOf(orderId)))
  const sum = (name: 'due' | 'received' | 'arrears') => yuan(sumOf(totals, (total) => cents(total[name])))
  const times = rounds.map(({ order }) => order.createTime)
  return {
    orderCount: orderIds.length,
    lastOrderTime: times.toSorted().at(-1) ?? '',
    orderAmount: sum('due'),
    payAmount: sum('received'),
    arrears: sum('arrears'),
  }
}

const isOfClass =
  (degree: number) =>
  ({ intentionDegree }: Readonly<Customer>) =>
    intentionDegree === degree
const colorApplies: Record<CrmColor['useType'], (customer: Readonly<Customer>, day: string) => boolean> = {
  sentBack: ({ isSentBack }) => isSentBack === 1,
  overdue: isOverdue,
  today: isDueToday,
  new: (customer) => followStateOf(customer) === 0,
  A: isOfClass(1),
  B: isOfClass(2),
  C: isOfClass(3),
  D: isOfClass(4),
  E: isOfClass(5),
  F: isOfClass(6),
}

/** The page writes a missing id as an empty text, and a baby's codes as texts. */
const idOf = (id: number) => id || ('' as const)

/** A customer as list and detail give it. For many rows, pass one `viewerOf(call)`. */
export function customerRow(call: Caller, customer: Readonly<Customer>, viewer = viewerOf(call)) {
  const { collection } = call
  const { id: customerId, customerBabyList, stage, ...fields } = customer
  const nameOf = (id: number) => collection('clerks').find(id)?.name ?? ''
  const entry = (id: number) => collection('crmDicts').find(id)
  const phone = viewer.hidesPhones ? masked : (number: string) => number
  const channel = collection('channels').find(customer.channelId)
  const [mobileState, wechatState] = [customer.mobileStatus, customer.wechatStatus].map((id) =>
    collection('communicateStates').find(id),
  )
  const { shotType, intentionDegree } = customer
  const second = secondStatusOf(customer)
  const color = viewer.colors.find(({ useType }) => colorApplies[useType](customer, viewer.day))
  const audit = customer.firstStatusCode === 'AUDIT' ? pendingAuditOf(call, customerId) : undefined
  const figures = orderFiguresOf(call, customerId)
  const signUp = collection('signUps').find(customer.activityOrderId)
  const { provinceName, cityName, countryName } = regionOf(customer.country || customer.city || customer.province)
  return {
    ...fields,
    ...figures,
    customerId,
    customerName: customer.name,
    mobile: phone(customer.mobile),
    spousePhone: phone(customer.spousePhone),
    promoterPhone: phone(customer.promoterPhone),
    provinceName,
    cityName,
    countryName,
    babyList: customerBabyList.map((baby) => ({
      ...baby,
      babySex: String(baby.babySex),
      isBorn: String(baby.isBorn),
      isLunar: String(baby.isLunar),
      isLeapMonth: String(baby.isLeapMonth),
    })),
    shotType: idOf(shotType),
    shotTypeCode: entry(shotType)?.dictCode ?? '',
    shotTypeName: entry(shotType)?.dictName ?? '',
    intentionDegree: idOf(intentionDegree),
    intentionDegreeDescribe: collection('intentions').where({ shotType, intentionDegree })[0]?.intentionDescribe ?? '',
    level: idOf(customer.level),
    levelName: entry(customer.level)?.dictName ?? '',
    siteId: idOf(customer.siteId),
    siteName: entry(customer.siteId)?.dictName ?? '',
    channelId: idOf(customer.channelId),
    channelParentId: channel?.parentId ?? ('' as const),
    channelName: channel?.channelName ?? '',
    exploiterId: idOf(customer.exploiterId),
    exploiterName: nameOf(customer.exploiterId),
    purificationId: idOf(customer.purificationId),
    purificationName: nameOf(customer.purificationId),
    netSalesId: idOf(customer.netSalesId),
    netSalesName: nameOf(customer.netSalesId),
    clerkId: idOf(customer.clerkId),
    clerkName: nameOf(customer.clerkId),
    labelName: collection('customerTags')
      .where({ customerId })
      .flatMap(({ labelId }) => collection('labels').find(labelId)?.labelName ?? [])
      .join(','),
    remarkContent:
      collection('followUps')
        .where({ customerId })
        .findLast(({ text }) => text)?.text ?? '',
    customerStatus: stage,
    secondStatus: second.id,
    secondStatusCode: second.statusCode,
    secondStatusName: second.statusName,
    operation: offeredOperation(call, customer, viewer),
    notEdit: !viewer.mayEdit || !isSeenBy(call, customer),
    isFollow: followStateOf(customer),
    isArrival: customer.arrivalTime ? 1 : 0,
    mobileStatusColor: mobileState?.backgroundColor ?? null,
    wechatStatusColor: wechatState?.backgroundColor ?? null,
    fontColor: color?.fontColor ?? null,
    backdropColor: color?.backdropColor ?? null,
    isMobile: customer.mobile && figures.orderCount ? 1 : 0,
    isMember: collection('memberCards').where({ customerId, isDel: 0 }).length ? 1 : 0,
    activityOrderId: idOf(customer.activityOrderId),
    auditStatus: signUp?.auditStatus ?? 0,
    isEdit: viewer.mayEdit && !signUp?.isEdit ? 0 : 1,
    checkInfo: audit
      ? {
          checkId: audit.id,
          checkTypeName: auditNames[audit.kind],
          applyUserName: nameOf(audit.clerkId),
          applyTime: audit.time,
          applyReason:
            audit.change.uselessReason || (audit.kind === 'postpone' ? `后延至 ${audit.change.followTime}` : ''),
          remark: audit.remark,
          remarkImgList: audit.imgs ?? [],
          canCheck: viewer.mayAudit && customer.storeId === call.store.id,
          canCancel: audit.clerkId === call.clerk.id,
        }
      : null,
  }
}
export type CustomerRow = ReturnType<typeof customerRow>
