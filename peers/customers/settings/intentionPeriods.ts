import type { Customer } from '../../common/customers/customer'
import { dayAfter, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { noteFollowUp } from '../addCustomer'
import type { Intention } from '../choices'
import { withStatus } from '../withStatus'

type Classes = readonly Readonly<Intention>[]

const daysOfUnit: Partial<Record<number, number>> = { 1: 1, 2: 7, 3: 30, 4: 365 }
const daysOf = ({ changePeriod, unit }: Readonly<Intention>) => changePeriod * (daysOfUnit[unit] ?? 1)

/** The day to which the periods of a shot type count down. */
function awaitedDay(dictCode: string | undefined, customer: Readonly<Customer>) {
  if (dictCode === 'WEDDINGPHOTO' || dictCode === 'FORMALDRESS') {
    return Number(customer.marryDateLunar) ? '' : customer.marryDate
  }
  const unborn = customer.customerBabyList.find(({ isBorn, isLunar }) => !isBorn && !isLunar)
  return customer.expectedDay || unborn?.babyBirthday || ''
}

/** The class whose period has begun last; none before all periods, and none once the day has come. */
function classOn(day: string, awaited: string, classes: Classes) {
  if (!awaited || awaited < day) return undefined
  const begun = classes.filter((one) => !one.noDateIntention && daysOf(one) && dayAfter(-daysOf(one), awaited) <= day)
  return begun.toSorted((one, other) => daysOf(one) - daysOf(other))[0]
}

/** Customers for whom another period has begun since, or by other periods, join its class; nobody else's choice changes. */
function joinClasses(studio: Studio, storeId: number, before: { day: string; classes: Classes }) {
  const { collection } = studio
  const classes = collection('intentions').where({ storeId })
  for (const customer of collection('customers').where({ storeId })) {
    if (['ORDER', 'USELESS'].includes(withStatus(studio, customer).firstStatusCode)) continue
    const ofType = (all: Classes) => all.filter(({ shotType }) => shotType === customer.shotType)
    const awaited = awaitedDay(collection('crmDicts').find(customer.shotType)?.dictCode, customer)
    const joined = classOn(today(), awaited, ofType(classes))
    const earlier = classOn(before.day, awaited, ofType(before.classes))
    if (!joined || joined.id === earlier?.id || joined.intentionDegree === customer.intentionDegree) continue
    collection('customers').patch(customer.id, { intentionDegree: joined.intentionDegree })
    const text = `成为${joined.intentionDescribe[0]}类客资`
    noteFollowUp(studio, { customerId: customer.id, clerkId: 0, action: '意向度变化', text })
  }
}

/** Saves classes and gives their periods effect at once. */
export function changeClasses(studio: Studio, storeId: number, change: () => void) {
  const classes = studio.collection('intentions').where({ storeId })
  change()
  joinClasses(studio, storeId, { day: today(), classes })
}

/** Once a day. */
export function countDown(studio: Studio, storeId: number) {
  const classes = studio.collection('intentions').where({ storeId })
  const day = classes.find(({ countedOn }) => countedOn)?.countedOn
  if (day === today()) return
  for (const { id } of classes) studio.collection('intentions').patch(id, { countedOn: today() })
  if (day) joinClasses(studio, storeId, { day, classes })
}
