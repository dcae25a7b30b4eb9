import type { Collection } from '../../kernel/documents'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { notAllowed, own } from '../../common/organisation/access'
import { noteFollowUp } from '../addCustomer'
import { blankCustomer, type Customer } from '../../common/customers/customer'
import { roundsOfCustomer, viewerOf } from '../customerRow'
import { duplicateOf } from '../duplicates'
import { calledOf } from '../remind'
import { ownerOf, secondStatuses } from '../statuses'
import { inHighSeas, objection, whileAudited, type Kept } from './ticked'

type Field = keyof typeof blankCustomer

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

function mergedFields(main: Kept, other: Kept, sent: Fields): Customer {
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
    ...secondStatuses.find(({ id }) => id === Number(sent.secondStatus))?.fields,
    customerBabyList: [...main.customerBabyList, ...otherBabies],
    updateTime: momentText(),
  }
}

/** A status that fits the person as a whole: whoever has an order stands among the orders. */
function fittingStatus(merged: Customer, ordered: Kept | undefined): Partial<Customer> {
  const notUseless = { uselessType: 0, uselessReason: '' }
  if (ordered) {
    const { stage, isOrderReserved } = ordered
    return { ...notUseless, firstStatusCode: 'ORDER', validStatus: 1, stage, isOrderReserved }
  }
  if (merged.firstStatusCode === 'USELESS') return { validStatus: 3, followTime: '' }
  const isBeforeVisit = ['FOLLOW', 'ALLOT'].includes(merged.firstStatusCode)
  return {
    ...notUseless,
    ...(merged.validStatus === 3 && { validStatus: 2 }),
    ...(isBeforeVisit && { firstStatusCode: ownerOf(merged) ? 'FOLLOW' : 'ALLOT' }),
  }
}

/** Every record of whatever kind that names one customer names the other from now on. */
function redirect({ collection, services }: Call, from: number, to: number) {
  const tags = collection('customerTags')
  for (const { labelId } of tags.where({ customerId: to })) tags.removeWhere({ customerId: from, labelId })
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
  const refusal = objection([main, other], (customer) => whileAudited(customer) || inHighSeas(customer))
  if (refusal) return refusal

  const merged = mergedFields(main, other, call.body)
  const ordered = [main, other].find(({ id }) => roundsOfCustomer(call, id).length)
  if (merged.firstStatusCode === 'AUDIT') return refuse('状态不能选择待审核')
  if (merged.firstStatusCode === 'ORDER' && main.firstStatusCode !== 'ORDER' && !ordered) {
    return refuse('两条客资都没有订单，请选择其他状态')
  }
  if (!merged.mobile && !merged.wechatNumber) return refuse('电话和微信至少保留一项')
  const third = duplicateOf(call, main.storeId, { wechatNumber: merged.wechatNumber }, main.id)
  if (third && third !== other) return refuse(`该微信号已存在：客资${calledOf(third)}`)

  redirect(call, other.id, main.id)
  call.collection('customers').remove(other.id)
  call.collection('customers').patch(main.id, { ...merged, ...fittingStatus(merged, ordered) })
  const lost = [other.mobile, other.wechatNumber].filter((one) => ![merged.mobile, merged.wechatNumber].includes(one))
  const details = ['并入', other.customerNumber, other.name, ...lost].filter(Boolean).join(' ')
  noteFollowUp(call, { customerId: main.id, clerkId: call.clerk.id, action: '合并客资', details })
  return ok(null, '合并成功')
}

export const mergeEndpoint = route('post', 'customer/merge/save', 'clientResourceManage_merge', merge)
