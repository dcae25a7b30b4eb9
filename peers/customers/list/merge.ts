import { validities } from '../../../facts/customers'
import {
  blankCustomer,
  isEnquiryStatus,
  uselessTypes,
  type Customer,
  type StoredCustomer,
} from '../../common/customers/customer'
import { notAllowed, own } from '../../common/organisation/access'
import type { Collection } from '../../kernel/documents'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { noteFollowUp } from '../addCustomer'
import { viewerOf } from '../customerRow'
import { duplicateOf } from '../duplicates'
import { faultIn } from '../entry'
import { calledOf } from '../remind'
import { secondStatuses } from '../statuses'
import { roundsOfCustomer, withStatus } from '../withStatus'
import { inHighSeas, objection, whileAudited } from './ticked'

type Field = keyof typeof blankCustomer
type Stored = Readonly<StoredCustomer>

/** What the dialog sends of the result. */
const formFields: Field[] = [
  ...(['name', 'wechatNumber', 'birthday', 'province', 'city', 'country', 'address', 'siteId', 'channelId'] as const),
  ...(['marryDate', 'marryDateLunar', 'marryIsLeapMonth', 'isPregnancy', 'expectedDay', 'intentionDegree'] as const),
  ...(['budget', 'predictTransactionTime', 'spouseName', 'spousePhone', 'spouseBirthday'] as const),
  ...(['promoterName', 'promoterPhone', 'promoterWeixin', 'promoterRemark'] as const),
  ...(['exploiterId', 'purificationId', 'netSalesId', 'clerkId'] as const),
]

/** What the main record takes from the other by itself, where it lacks the first of a group. */
const inherited: Field[][] = [
  ['mobile', 'mobileStatus'],
  ['wechatNumber', 'wechatStatus'],
  ['birthday', 'isLunar', 'isLeapMonth'],
  ['spouseBirthday', 'isLunar2', 'isLeapMonth2'],
  ['activityOrderId'],
  ...(['occupation', 'shotType', 'level', 'remark', 'followTime', 'contactTime'] as const).map((field) => [field]),
  ...(['appointmentTime', 'arrivalTime', 'firstArrivalTime'] as const).map((field) => [field]),
  ...(['purificationTime', 'netSalesTime', 'clerkTime'] as const).map((field) => [field]),
]

function mergedFields(main: Stored, other: Stored, sent: Fields): StoredCustomer {
  const taken = inherited.filter(([leading]) => !main[leading!] && other[leading!]).flat()
  const typed = (field: Field) => {
    const value = sent[field] ?? blankCustomer[field]
    return typeof blankCustomer[field] === 'number' || (field === 'budget' && value) ? Number(value) : String(value)
  }
  const otherBabies = other.customerBabyList.filter(({ babyName, babyBirthday }) =>
    main.customerBabyList.every((baby) => baby.babyName !== babyName || baby.babyBirthday !== babyBirthday),
  )
  return {
    ...main,
    ...Object.fromEntries(taken.map((field) => [field, other[field]])),
    ...Object.fromEntries(formFields.map((field) => [field, typed(field)])),
    customerBabyList: [...main.customerBabyList, ...otherBabies],
    updateTime: momentText(),
  }
}

/** How far the enquiry has come: as was chosen, but whoever has ordered keeps the way that led there. */
function wayOf(merged: Stored, chosen: Partial<Customer>, buyer: Stored | undefined): Partial<StoredCustomer> {
  if (buyer) {
    const { firstStatusCode, stage, validStatus, uselessType, uselessReason } = buyer
    return { firstStatusCode, stage, validStatus, uselessType, uselessReason }
  }
  const { firstStatusCode = merged.firstStatusCode, stage = merged.stage, uselessType = merged.uselessType } = chosen
  if (firstStatusCode === 'USELESS') {
    return { firstStatusCode, stage, uselessType, validStatus: validities.useless, followTime: '' }
  }
  return {
    firstStatusCode: isEnquiryStatus(firstStatusCode) ? firstStatusCode : 'FOLLOW',
    stage,
    uselessType: uselessTypes.none,
    uselessReason: '',
    validStatus: merged.validStatus === validities.useless ? validities.unknown : merged.validStatus,
  }
}

/** Every record of whatever kind that names one customer names the other from now on. */
function redirect({ collection, services }: Call, from: number, to: number) {
  const tags = collection('customerTags')
  for (const { labelId } of tags.where({ customerId: to })) tags.removeWhere({ customerId: from, labelId })
  for (const { id } of collection('customers').where({ promoterId: from })) {
    collection('customers').patch(id, { promoterId: id === to ? undefined : to })
  }
  for (const records of services.collections() as Collection<{ id: number; customerId?: number }>[]) {
    for (const { id } of records.where({ customerId: from })) records.patch(id, { customerId: to })
  }
}

function merge(call: Call) {
  const { customerId, mergeCustomerIdList = [] } = call.body as { customerId?: number; mergeCustomerIdList?: number[] }
  if (viewerOf(call).hidesPhones) return notAllowed() // masked phones would be saved
  const [main, other] = [customerId, ...mergeCustomerIdList].map((id) => own(call, 'customers', id))
  if (mergeCustomerIdList.length !== 1 || (main && main === other)) return refuse('请选择两条不同的客资')
  if (!main || !other) return refuse('所选客资已被删除或不属于本店，请重新查询')
  const both = [main, other].map((customer) => withStatus(call, customer))
  const refusal = objection(both, (customer) => whileAudited(customer) || inHighSeas(customer))
  if (refusal) return refusal

  const merged = mergedFields(main, other, call.body)
  const corrected = formFields.filter((field) => ![main[field], other[field]].includes(merged[field]))
  const fault = faultIn(call, Object.fromEntries(corrected.map((field) => [field, merged[field]])))
  if (fault) return refuse(fault)
  const buyer = [main, other].find(({ id }) => roundsOfCustomer(call, id).length)
  const chosen = secondStatuses.find(({ id }) => id === Number(call.body.secondStatus))?.fields ?? {}
  if (chosen.firstStatusCode === 'AUDIT') return refuse('状态不能选择待审核')
  if (chosen.firstStatusCode === 'ORDER' && !buyer) return refuse('两条客资都没有订单，请选择其他状态')
  if (!merged.mobile && !merged.wechatNumber) return refuse('电话和微信至少保留一项')
  const third = duplicateOf(call, main.storeId, { wechatNumber: merged.wechatNumber }, main.id)
  if (third && third !== other) return refuse(`该微信号已存在：客资${calledOf(third)}`)

  redirect(call, other.id, main.id)
  // codes for a card go to the phone that its holder keeps
  const cards = call.collection('memberCards')
  for (const { id } of cards.where({ customerId: main.id, mobile: other.mobile })) {
    cards.patch(id, { mobile: merged.mobile })
  }
  call.collection('customers').remove(other.id)
  call.collection('customers').patch(main.id, { ...merged, ...wayOf(merged, chosen, buyer) })
  const lost = [other.mobile, other.wechatNumber].filter((one) => ![merged.mobile, merged.wechatNumber].includes(one))
  const details = ['并入', other.customerNumber, other.name, ...lost].filter(Boolean).join(' ')
  noteFollowUp(call, { customerId: main.id, clerkId: call.clerk.id, action: '合并客资', details })
  return ok(null, '合并成功')
}

export const mergeEndpoint = route('post', 'customer/merge/save', 'clientResourceManage_merge', merge)
