import { crmApi } from '@/common/apis'
import type { Customer } from '../../customer'

const isEmpty = (value: unknown) => !value || (typeof value === 'object' && !Object.keys(value).length)

/** Whoever was entered last; of equal times, the first. */
export const latestOf = (customers: Customer[]) =>
  customers.reduce((latest, customer) => (customer.createTime > latest.createTime ? customer : latest))

/** Fields that mean something only together: they come from the record that gives the first. */
const together: (keyof Customer)[][] = [
  ['marryDate', 'marryDateLunar', 'marryIsLeapMonth'],
  ['province', 'provinceName', 'city', 'cityName', 'country', 'countryName'],
]

/** The main record, with what it lacks from the others; the last that has it gives it. */
export function completed(main: Customer, customers: Customer[]): Customer {
  const fields = (Object.keys(main) as (keyof Customer)[]).map((field) => {
    const leading = together.find((group) => group.includes(field))?.[0] ?? field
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
