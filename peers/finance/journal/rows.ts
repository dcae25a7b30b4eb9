import { flowStatus } from '../../../facts/money'
import { businessTypes } from '../../common/catalogue/serviceTypes'
import { namesOf } from '../../common/orders/records'
import type { Caller } from '../../common/organisation/access'
import { phoneFor } from '../../common/organisation/phones'
import { moneyKinds, payerOf, type MoneyKind, type MoneyLine } from '../../figures/money'
import { yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { categoriesOf } from '../categories'

/** The kinds of collection that pages search for; other money has its flow's own status. */
const statuses: Partial<Record<MoneyKind, number>> = {
  whole: flowStatus.whole,
  earnest: flowStatus.earnest,
  rest: flowStatus.rest,
  addOn: flowStatus.late,
  earlyRecharge: flowStatus.recharge,
  addOnRecharge: flowStatus.recharge,
  cardPayment: 5,
  cardRefund: flowStatus.cardRefund,
  service: flowStatus.middle,
}
export const statusOf = ({ kind, flow }: MoneyLine) => statuses[kind] ?? flow.status

const directions = { in: '收入', card: '收入', out: '支出' }
/** What a card paid is taken in by the order, and what goes back to it given back. */
export const directionOf = (kind: MoneyKind) => (kind === 'cardReturn' ? '支出' : directions[moneyKinds[kind].way])

/** Whose customer it was: the order's clerks, else those who sold the card. */
export const clerksOf = ({ collection }: Studio, { order, flow }: MoneyLine) =>
  order?.orderClerks ?? collection('memberCards').find(flow.memberId)?.memberClerks ?? []

export function journalRow(call: Caller, line: MoneyLine) {
  const { collection } = call
  const { flow, order, kind } = line
  const payer = payerOf(call, line)
  const { categoryName, categoryName2, categoryName3 } = categoriesOf(line)
  const text = moneyKinds[kind].text
  return {
    id: flow.id,
    tradId: flow.serialNumber,
    orderId: flow.orderId || '',
    orderNum: order?.orderNum ?? '',
    growNum: flow.growNum,
    storeId: flow.storeId,
    storeName: collection('stores').find(flow.storeId)?.name ?? '',
    clerkName: namesOf(clerksOf(call, line)),
    customerName: payer.name,
    customerMobile: phoneFor(call, payer.mobile),
    amountCollected: yuan(line.amount),
    seryName: order?.seryName ?? '',
    serviceTypeName: collection('serviceTypes').find(order?.serviceTypeId)?.serviceName ?? '',
    businessName: businessTypes.find(({ serviceType }) => serviceType === order?.serviceType)?.serviceName ?? '',
    categoryName,
    categoryName2,
    categoryName3,
    typeAmount: directionOf(kind),
    collectedTime: line.time,
    payMethod: flow.payMethod,
    payee: flow.payee,
    auditStatus: flow.auditStatus,
    remark: flow.remark,
    status: statusOf(line),
    chargeType: statusOf(line) === flowStatus.recharge ? text : '',
    collectedType: text,
    imgUrl: flow.imgUrl.replaceAll(',', ';'),
  }
}
export type JournalRow = ReturnType<typeof journalRow>
