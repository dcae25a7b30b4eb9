import { customerStages, validities } from '../../facts/customers'
import { uselessTypes, type Customer, type CustomerStatus } from '../common/customers/customer'
import { today } from '../kernel/days'

const { purify, invite, store } = customerStages

type Line = [CustomerStatus, code: string, name: string, fields?: Partial<Customer>]
const lines: Line[] = [
  ['FOLLOW', 'PURIFYING', '提纯中', { stage: purify }],
  ['FOLLOW', 'INVITING', '邀约中', { stage: invite }],
  ['FOLLOW', 'SELLING', '门市跟进中', { stage: store }],
  ['ALLOT', 'ALLOT_PURIFY', '待分配提纯', { stage: purify }],
  ['ALLOT', 'ALLOT_INVITE', '待分配邀约', { stage: invite }],
  ['ALLOT', 'ALLOT_STORE', '待分配门市', { stage: store }],
  ['AUDIT', 'AUDITING', '待审核'],
  ['RESERVED', 'BOOKED', '已预约'],
  ['ARRIVAL', 'ARRIVED', '已到店'],
  ['UNCERTAIN', 'UNDECIDED', '进店未定'],
  ['ORDER', 'ORDERED', '已订单', { isOrderReserved: 0 }],
  ['ORDER', 'ORDER_RESERVED', '保留订单', { isOrderReserved: 1 }],
  ['USELESS', 'INVALID', '无效客资', { uselessType: uselessTypes.invalid }],
  ['USELESS', 'LOST', '流失客资', { uselessType: uselessTypes.lost }],
]

/** The finer states within each tab; `fields` is what a customer in that state has. */
export const secondStatuses = lines.map(([firstStatusCode, statusCode, statusName, fields], index) => ({
  id: index + 1,
  statusCode,
  statusName,
  firstStatusCode,
  fields: { ...fields, firstStatusCode } as Partial<Customer>,
}))

export function secondStatusOf(customer: Readonly<Customer>) {
  const possible = secondStatuses.filter(({ firstStatusCode }) => firstStatusCode === customer.firstStatusCode)
  const fits = ({ fields }: (typeof possible)[number]) =>
    (Object.keys(fields) as (keyof Customer)[]).every((name) => customer[name] === fields[name])
  return possible.find(fits) ?? possible[0]!
}

/** The steps that a customer can wait for, beside the three stages. */
export const operations = { AUDIT: 0, ORDER: 4, USELESS: 5, RESERVED: 6, ARRIVAL: 7, UNCERTAIN: 8 } as const

export const operationOf = ({ firstStatusCode, stage }: Readonly<Customer>): number =>
  firstStatusCode in operations ? operations[firstStatusCode as keyof typeof operations] : stage

/** What becomes of a customer who was given up, once somebody tries again. */
export const newTry = {
  firstStatusCode: 'FOLLOW',
  validStatus: validities.unknown,
  uselessType: uselessTypes.none,
  uselessReason: '',
} as const

export const isSettled = ({ firstStatusCode }: Readonly<Customer>) => ['ORDER', 'USELESS'].includes(firstStatusCode)

/** `isFollow`: 0 new, 1 being followed, 2 without a next time, 3 done. */
export function followStateOf(customer: Readonly<Customer>) {
  if (customer.followTime) return 1
  if (isSettled(customer)) return 3
  return customer.contactTime ? 2 : 0
}

export const isOverdue = ({ followTime }: Readonly<Customer>, day = today()) => followTime !== '' && followTime < day
export const isDueToday = ({ followTime }: Readonly<Customer>, day = today()) => followTime.startsWith(day)

/** Where each stage keeps who has the customer, and since when. */
export const stageFields = {
  [purify]: { clerk: 'purificationId', since: 'purificationTime' },
  [invite]: { clerk: 'netSalesId', since: 'netSalesTime' },
  [store]: { clerk: 'clerkId', since: 'clerkTime' },
} as Record<
  number,
  { clerk: 'purificationId' | 'netSalesId' | 'clerkId'; since: 'purificationTime' | 'netSalesTime' | 'clerkTime' }
>

/** Who has the customer now; 0 nobody. */
export const ownerOf = (customer: Readonly<Customer>) => customer[stageFields[customer.stage]!.clerk]
