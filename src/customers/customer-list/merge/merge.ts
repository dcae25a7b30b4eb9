import { crmApi } from '@/common/apis'
import { regionFields } from '@/common/regions'
import { isMaskedPhone } from '@/core/helpers/texts'
import type { Customer } from '../../customer'

const isEmpty = (value: unknown) => !value || (typeof value === 'object' && !Object.keys(value).length)

/** Whoever was entered last; of equal times, the first. */
export const latestOf = (customers: Customer[]) =>
  customers.reduce((latest, customer) => (customer.createTime > latest.createTime ? customer : latest))

/** Fields that mean something only together: they come from the record that gives the first. */
export const together: Record<string, (keyof Customer)[]> = {
  wedding: ['marryDate', 'marryDateLunar', 'marryIsLeapMonth'],
  region: [...regionFields],
}

/** The main record, with what it lacks from the others, even where empty fields are left out; the last that has it gives it. */
export function completed(main: Customer, customers: Customer[]): Customer {
  const told = new Set([main, ...customers].flatMap((customer) => Object.keys(customer) as (keyof Customer)[]))
  const fields = [...told].map((field) => {
    const leading = Object.values(together).find((group) => group.includes(field))?.[0] ?? field
    const giver = isEmpty(main[leading]) ? customers.findLast((other) => !isEmpty(other[leading])) : main
    return [field, (giver ?? main)[field]]
  })
  return Object.fromEntries(fields) as Customer
}

export const roles = [
  { title: '开发', id: 'exploiterId', name: 'exploiterName' },
  { title: '提纯', id: 'purificationId', name: 'purificationName' },
  { title: '邀约', id: 'netSalesId', name: 'netSalesName' },
  { title: '门市', id: 'clerkId', name: 'clerkName' },
] as const
export type Role = (typeof roles)[number]

/** What an appointment or a visit adds to a customer besides the state is not among what is sent. */
const statesWithTime = ['已预约', '已到店']

/** What would be lost by a merge into this record, and who can do without. */
export function lossBy(main: Customer, result: Customer): string | undefined {
  const { secondStatus, secondStatusName } = result
  if (String(secondStatus) !== String(main.secondStatus) && statesWithTime.includes(secondStatusName ?? '')) {
    return `“${secondStatusName}”的时间不会一起合并，请把处于该状态的客资设为主客资，或选择其他状态`
  }
  const isForeign = (field: 'spousePhone' | 'promoterPhone') =>
    isMaskedPhone(result[field]) && result[field] !== main[field]
  if (isForeign('spousePhone') || isForeign('promoterPhone')) {
    return '您看不到完整的电话，合并后会丢失，请由可以查看电话的同事合并'
  }
}

const sentFields = [
  ...(['name', 'wechatNumber', 'birthday'] as const),
  ...(['province', 'provinceName', 'city', 'cityName', 'country', 'countryName', 'address'] as const),
  ...(['marryDate', 'marryDateLunar', 'marryIsLeapMonth', 'isPregnancy', 'expectedDay'] as const),
  ...(['intentionDegree', 'budget', 'predictTransactionTime', 'spouseName', 'spousePhone', 'spouseBirthday'] as const),
  ...(['promoterName', 'promoterPhone', 'promoterWeixin', 'promoterRemark', 'siteId', 'createTime'] as const),
  ...roles.map(({ id }) => id),
  ...(['secondStatus', 'channelId', 'channelName', 'secondStatusName'] as const),
]

export const saveMerge = (customerId: number, mergeCustomerIdList: number[], result: Customer) =>
  crmApi.post('/customer/merge/save', {
    customerId,
    mergeCustomerIdList,
    ...Object.fromEntries(sentFields.map((field) => [field, result[field]])),
  })
