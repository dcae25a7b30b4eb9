import { countedActivities } from '../common/marketing/activities'
import { staffAtWork } from '../common/organisation/presence'
import { earlyPrice } from '../common/payments/balances'
import { livingOrders } from '../figures/consumption'
import { dayAfter, dayOf, momentOf, today } from '../kernel/days'
import { ok, route, type Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'
import { activityFigures, isInDepartment } from './figures'

const promotionPage = '/staffPromotion'

/** What is counted of staff, in the order in which the page numbers it, from 1. */
const measures = ['shares', 'visits', 'leads', 'customers', 'chances', 'followUps', 'orders', 'signed'] as const
type Measure = (typeof measures)[number]
/** Money isn't added to the rest. */
const countable = measures.filter((measure) => measure !== 'signed')

export interface PromotionLine {
  clerkId: number
  date: string
  counts: Partial<Record<Measure, number>>
}

/** All that a store's people did to bring customers, in lines to choose from and add up. */
export const promotionLines = (studio: Studio, storeId: number): readonly PromotionLine[] =>
  remember(studio, `promotion ${storeId}`, () => linesOf(studio, storeId))

function linesOf(studio: Studio, storeId: number): PromotionLine[] {
  const { collection } = studio
  const ownCustomers = collection('customers').where({ storeId })
  return [
    ...activityFigures(studio, countedActivities(studio, storeId)).map(
      ({ clerkId, date, shares, visits, signUps }) => ({
        clerkId,
        date,
        counts: { shares, visits, leads: signUps },
      }),
    ),
    ...ownCustomers.map(({ exploiterId: clerkId, createTime, intentionDegree }) => ({
      clerkId,
      date: dayOf(createTime),
      counts: { customers: 1, chances: intentionDegree ? 1 : 0 },
    })),
    ...ownCustomers
      .flatMap(({ id: customerId }) => collection('followUps').where({ customerId }))
      .map(({ clerkId, time }) => ({ clerkId, date: dayOf(time), counts: { followUps: 1 } })),
    ...livingOrders(studio, storeId).map((order) => ({
      clerkId: order.orderClerks[0]?.clerkId ?? 0,
      date: dayOf(order.createTime),
      counts: { orders: 1, signed: earlyPrice(studio, order.id) },
    })),
  ]
}

/** By a measure, or with none all that can be counted. */
const countOf = ({ counts }: PromotionLine, measure?: Measure) =>
  measure ? (counts[measure] ?? 0) : countable.reduce((sum, one) => sum + (counts[one] ?? 0), 0)

type Query = Partial<{
  dateType: string
  startDate: string
  endDate: string
  departmentId: number | null
  reportType: number
}>

function byPerson(call: Call<Query>) {
  const { dateType, startDate, endDate, departmentId, reportType } = call.body
  const to = dayOf(momentOf(endDate)) || today()
  const from = dayOf(momentOf(startDate)) || dayAfter(1 - (Number(dateType) || 7), to)
  const lines = promotionLines(call, call.store.id).filter(({ date }) => date >= from && date <= to)
  const people = staffAtWork(call, { storeId: call.store.id }).filter(
    (clerk) => !departmentId || isInDepartment(call, clerk.departmentId, Number(departmentId)),
  )
  return ok(
    people
      .map(({ id, name: userName }) => ({
        userName,
        totalNum: Number(
          lines
            .filter(({ clerkId }) => clerkId === id)
            .reduce((sum, line) => sum + countOf(line, measures[Number(reportType) - 1]), 0)
            .toFixed(2),
        ),
      }))
      .toSorted((one, other) => other.totalNum - one.totalNum),
  )
}

/** How much a count has changed since the day before, in whole percents: the first after none are all new. */
function changeInPercent(now: number, before: number) {
  if (before) return Math.round((Math.abs(now - before) / before) * 100)
  return now ? 100 : 0
}

function todayFigures(call: Call) {
  const lines = promotionLines(call, call.store.id)
  const sumOn = (date: string, measure: Measure) =>
    lines.filter((line) => line.date === date).reduce((sum, line) => sum + countOf(line, measure), 0)
  const figures = { Share: 'shares', Brows: 'visits', Customer: 'customers', Return: 'followUps' } as const
  return ok(
    Object.fromEntries(
      Object.entries(figures).flatMap(([name, measure]) => {
        const now = sumOn(today(), measure)
        const before = sumOn(dayAfter(-1), measure)
        const key = name.toLowerCase()
        return [
          [`today${name}Num`, now],
          [`${key}GrowthRate`, `${changeInPercent(now, before)}%`],
          [`${key}GrowthType`, Math.sign(now - before)],
        ]
      }),
    ),
  )
}

export const promotionEndpoints = [
  route<Query>('post', 'studio/report/emp/info', promotionPage, byPerson),
  route('post', 'studio/report/link', promotionPage, todayFigures),
]
