import type { Customer } from '../../common/customers/customer'
import type { Caller } from '../../common/organisation/access'
import { momentOf, today } from '../../kernel/days'
import type { Fields } from '../../kernel/endpoint'
import { filterRows, mentions, isAmong } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { isSeenBy, staffIdsOf } from '../customerRow'
import { followStateOf, isDueToday, isOverdue, secondStatusOf } from '../statuses'
import { customersNow, roundsOfCustomer } from '../withStatus'

type Kept = Readonly<Customer>
type Dates = (customer: Kept, studio: Studio) => string[]
type DateField = { [Name in keyof Customer]-?: Customer[Name] extends string ? Name : never }[keyof Customer]

const own =
  (...fields: DateField[]): Dates =>
  (customer) =>
    fields.map((field) => customer[field])
const babies =
  (isBorn: number): Dates =>
  ({ customerBabyList }) =>
    customerBabyList.filter((baby) => Number(baby.isBorn) === isBorn).map(({ babyBirthday }) => babyBirthday)
const dueDays: Dates = (customer, studio) => [customer.expectedDay, ...babies(0)(customer, studio)]

const lastOrderTime: Dates = ({ id }, studio) =>
  roundsOfCustomer(studio, id)
    .map(({ order }) => order.createTime)
    .toSorted()
    .slice(-1)

const shootingTimes: Dates = ({ id }, studio) =>
  roundsOfCustomer(studio, id)
    .flatMap(({ round: { orderId, growNum } }) => studio.collection('arrangements').where({ orderId, growNum }))
    .map(({ photographerStartDate }) => photographerStartDate)

const datesByType: Partial<Record<string, Dates>> = {
  1: own('createTime'),
  2: own('followTime'),
  3: own('updateTime'),
  5: dueDays,
  6: own('appointmentTime'),
  7: own('arrivalTime'),
  8: own('predictTransactionTime'),
  9: lastOrderTime,
  10: shootingTimes,
  11: babies(1),
  13: own('contactTime'),
  14: own('firstArrivalTime'),
  15: own('purificationTime'),
  16: own('netSalesTime'),
  17: own('clerkTime'),
}

const datesByMonthType: Partial<Record<string, Dates>> = {
  1: own('birthday', 'spouseBirthday'),
  2: own('marryDate'),
  3: babies(1),
  4: dueDays,
}

/** `followStatus`: 1 never called, 2 overdue, 3 due today, 4 the rest. */
export function urgencyOf(customer: Kept, day: string) {
  if (followStateOf(customer) === 0) return 1
  if (isOverdue(customer, day)) return 2
  return isDueToday(customer, day) ? 3 : 4
}

const same = (read: (customer: Kept) => unknown) => (customer: Kept, wanted: unknown) =>
  String(read(customer)) === String(wanted)
const atLeast = ({ budget }: Kept, amount: unknown) => budget !== '' && budget >= Number(amount)
const atMost = ({ budget }: Kept, amount: unknown) => budget !== '' && budget <= Number(amount)

/** These choices belong to one tab, and leave the counts of the others alone. */
const within =
  (status: Customer['firstStatusCode'], read: (customer: Kept) => number) => (customer: Kept, wanted: unknown) =>
    customer.firstStatusCode !== status || read(customer) === Number(wanted)

const searchedFields = ['name', 'mobile', 'wechatNumber', 'customerNumber', 'spouseName', 'spousePhone'] as const
const isAbout = (customer: Kept, text: string) =>
  mentions(
    text,
    ...searchedFields.map((field) => customer[field]),
    ...customer.customerBabyList.map(({ babyName }) => babyName),
  )

function conditionsOf(studio: Studio, query: Fields) {
  const day = today()
  const [from, until] = [query.startDate, query.endDate].map((end) => momentOf(end).slice(0, 10))
  const months = String(query.month ?? '')
    .split(',')
    .filter(Boolean)
  const year = String(query.year ?? '')
  const dates = datesByType[String(query.dateType ?? 1)]
  const yearlyDates = datesByMonthType[String(query.monthType ?? 1)]

  const isInRange = (date: string) => date !== '' && date >= from! && (!until || date.slice(0, 10) <= until)
  const inRange = (customer: Kept) => dates?.(customer, studio).some(isInRange) ?? false
  const isInMonths = (date: string) => date.startsWith(year) && (!months.length || months.includes(date.slice(5, 7)))
  const inMonths = (customer: Kept) => yearlyDates?.(customer, studio).some(isInMonths) ?? false
  const tagsOf = ({ id }: Kept) => studio.collection('customerTags').where({ customerId: id })

  return {
    keyWords: isAbout,
    clerkIdList: (customer: Kept, ids: unknown[]) => isAmong(ids, ...staffIdsOf(customer)),
    channelIdList: 'channelId' as const,
    province: same(({ province }) => province),
    city: same(({ city }) => city),
    country: same(({ country }) => country),
    intentionDegreeList: 'intentionDegree' as const,
    shotTypeList: 'shotType' as const,
    levelIdList: 'level' as const,
    exploiterIdList: 'exploiterId' as const,
    purificationIdList: 'purificationId' as const,
    netSalesIdList: 'netSalesId' as const,
    salesIdList: 'clerkId' as const,
    minMoney: atLeast,
    minBudget: atLeast,
    maxMoney: atMost,
    maxBudget: atMost,
    isFollow: same(followStateOf),
    isPregnancy: same(({ isPregnancy }) => isPregnancy),
    validStatus: same(({ validStatus }) => validStatus),
    isArrival: same(({ arrivalTime }) => Number(arrivalTime !== '')),
    mobileStatus: same(({ mobileStatus }) => mobileStatus),
    wechatStatus: same(({ wechatStatus }) => wechatStatus),
    promoterName: true as const,
    customerStatus: within('FOLLOW', ({ stage }) => stage),
    followStatus: within('FOLLOW', (customer) => urgencyOf(customer, day)),
    allotType: within('ALLOT', ({ stage }) => stage),
    secondStatusCodeList: (customer: Kept, codes: unknown) => isAmong(codes, secondStatusOf(customer).statusCode),
    [from ? 'startDate' : 'endDate']: inRange,
    [months.length ? 'month' : 'year']: inMonths,
    labelIdList: (customer: Kept, ids: unknown) => isAmong(ids, ...tagsOf(customer).map(({ labelId }) => labelId)),
    labelName: (customer: Kept, text: string) =>
      mentions(text, ...tagsOf(customer).map(({ labelId }) => studio.collection('labels').find(labelId)?.labelName)),
  }
}

/** The records that a query of the list finds; rows are made only of those that are shown. */
export function findCustomers(call: Caller, query: Fields) {
  const tab = query.firstStatusCode === 'ALL' ? undefined : query.firstStatusCode
  const customers = customersNow(call).filter(
    (customer) => !customer.seasTime && (!tab || customer.firstStatusCode === tab) && isSeenBy(call, customer),
  )
  return filterRows(customers, query, conditionsOf(call, query))
}
