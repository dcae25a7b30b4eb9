import { countedActivities } from '../../common/marketing/activities'
import type { Clerk, Store } from '../../common/organisation/records'
import { heldOnCards } from '../../common/payments/balances'
import { leadLines, ownLeads } from '../../figures/leads'
import { incomeOf, moneyLines, sumsByKind, type MoneyLine } from '../../figures/money'
import { isDayIn, isIn, type Period } from '../../figures/query'
import { dayOf } from '../../kernel/days'
import { groupBy } from '../../kernel/lists'
import { cents, sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { remember } from '../../kernel/remember'
import { activityFigures, totalOf } from '../../marketing/figures'
import { promotionLines, type PromotionLine } from '../../marketing/promotion'
import { studyOf } from '../../university/courses/studies'
import { coursesIn, secondsOf } from '../../university/statistics/studied'
import { paceOf, type Pace } from './pace'

/** They add up over stores. Amounts are in cents. */
type Figures = Record<string, number>

interface Product<F extends Figures> {
  /** From the records: of a store, or of one of its staff. */
  count: (studio: Studio, storeId: number, period: Period, clerkId?: number) => F
  /** What comes on top of that in the stores without records of it. */
  assume?: (pace: Pace) => Partial<F>
}
const product = <F extends Figures>(definition: Product<F>) => definition

/** Those who have left, too: what they did stays with the store. */
const everOnStaff = ({ collection }: Studio, storeId: number) => collection('clerks').where({ storeId })

const sellerOf = ({ orderClerks }: MoneyLine['order'] & object) => orderClerks[0]?.clerkId
/** Whoever sold what is paid; of other money, who took it. */
const earnerOf = ({ order, flow }: MoneyLine) => (order ? sellerOf(order) : flow.payeeId)

/** What stores do with the products that the operator gives them. */
const products = {
  erp: product({
    count(studio, storeId, period, clerkId) {
      const stores = new Set([storeId])
      const lines = moneyLines(studio, stores, period).filter((line) => !clerkId || earnerOf(line) === clerkId)
      const sums = sumsByKind(lines)
      const orders = leadLines(studio, stores)
        .flatMap((lead) => lead.orders)
        .filter((order) => !clerkId || sellerOf(order) === clerkId)
      const customers = ownLeads(studio, stores).filter(({ customer }) => !clerkId || customer.exploiterId === clerkId)
      const cameIn = (time: Period) => customers.filter(({ customer }) => isIn(time, customer.createTime)).length
      return {
        income: incomeOf(studio, lines),
        earnest: sums.earnest,
        rest: sums.rest,
        early: sums.whole + sums.earnest + sums.rest + sums.service,
        addOn: sums.addOn,
        recharges: sums.earlyRecharge + sums.addOnRecharge,
        balance: clerkId ? 0 : cents(heldOnCards(studio, storeId)),
        orders: orders.filter(({ createTime }) => isIn(period, createTime)).length,
        newCustomers: cameIn(period),
        customers: cameIn({ from: '', until: period.until }),
      }
    },
  }),

  /** The store's own site. */
  front: product({
    count(studio, storeId, period) {
      const { collection } = studio
      const isOnline = (order: MoneyLine['order']) => order?.isSorvaneStore === 1
      const stores = new Set([storeId])
      const visits = ownLeads(studio, stores)
        .flatMap(({ customer }) => collection('browsings').where({ customerId: customer.id }))
        .filter(({ time }) => isIn(period, time))
      const stays = [...groupBy(visits, ({ customerId, time }) => `${customerId} ${dayOf(time)}`).values()]
      const lines = moneyLines(studio, stores, period).filter(({ order }) => isOnline(order))
      return {
        visits: visits.length,
        /** What somebody looks at on one day. */
        stays: stays.length,
        shortStays: stays.filter((looks) => looks.length === 1).length,
        seconds: sumOf(visits, ({ browDuration }) => browDuration),
        visitors: new Set(visits.map(({ customerId }) => customerId)).size,
        packageViews: visits.filter(({ behaviorDescription }) => behaviorDescription.includes('套系')).length,
        orders: leadLines(studio, stores)
          .flatMap(({ orders }) => orders)
          .filter((one) => isOnline(one) && isIn(period, one.createTime)).length,
        income: incomeOf(studio, lines),
        packages: collection('packages').where({ storeId, status: 1 }).length,
      }
    },
    assume: ({ grown }) => ({
      visits: grown(21),
      stays: grown(9),
      shortStays: grown(3.4),
      seconds: grown(9, 140),
      visitors: grown(7.5),
      packageViews: grown(34),
    }),
  }),

  university: product({
    count(studio, storeId, period, clerkId) {
      const { collection } = studio
      const people = new Set(clerkId ? [clerkId] : everOnStaff(studio, storeId).map(({ id }) => id))
      const studies = studyOf(studio, { people, period })
      const plans = collection('studyPlans')
        .all()
        .filter(({ createTime }) => isIn(period, createTime))
      const ofEach = <T>(rows: (userId: number) => readonly T[]) => [...people].flatMap(rows)
      return {
        users: new Set(studies.map(({ userId }) => userId)).size,
        courses: coursesIn(studio, studies).length,
        seconds: secondsOf(studies),
        plans: sumOf(plans, ({ userIds }) => userIds.filter((id) => people.has(id)).length),
        exercises: ofEach((userId) => collection('exerciseAnswers').where({ userId })).filter(
          ({ yzNum, exerciseId }) => yzNum && isIn(period, collection('exercises').find(exerciseId)?.createTime ?? ''),
        ).length,
        exams: ofEach((userId) => collection('examUsers').where({ userId })).filter(({ userStartTime }) =>
          isIn(period, userStartTime),
        ).length,
      }
    },
    assume: ({ grown, ofStaff }) => ({
      users: ofStaff(0.8),
      courses: grown(0.5),
      seconds: grown(1.8, 600),
      plans: grown(0.05),
      exercises: grown(0.4),
      exams: grown(0.04),
    }),
  }),

  /** The app with which staff share what the store offers. */
  app: product({
    count(studio, storeId, period, clerkId) {
      const lines = promotionLines(studio, storeId).filter(
        (line) => isDayIn(period, line.date) && (!clerkId || line.clerkId === clerkId),
      )
      const sum = (measure: keyof PromotionLine['counts']) => sumOf(lines, ({ counts }) => counts[measure] ?? 0)
      return {
        users: new Set(lines.map((line) => line.clerkId)).size,
        shares: sum('shares'),
        visits: sum('visits'),
        leads: sum('leads'),
        customers: sum('customers'),
        chances: sum('chances'),
        signed: sumOf(lines, ({ counts }) => cents(counts.signed)),
      }
    },
    assume: ({ grown, ofStaff }) => ({
      users: ofStaff(0.7),
      shares: grown(9),
      visits: grown(75),
      leads: grown(2.4),
    }),
  }),

  marketing: product({
    count(studio, storeId, period) {
      // what came in stays when an activity is deleted
      const all = studio.collection('activities').where({ storeId, isStatistics: 1 })
      const total = totalOf(activityFigures(studio, all).filter(({ date }) => isDayIn(period, date)))
      return {
        activities: countedActivities(studio, storeId).filter(({ createTime }) => isIn(period, createTime)).length,
        visits: total.visits,
        shares: total.shares,
        signUps: total.signUps,
        income: cents(total.money),
      }
    },
  }),
}

export type ProductName = keyof typeof products
export type FiguresOf<Name extends ProductName> = ReturnType<(typeof products)[Name]['count']>
const definitionOf = <Name extends ProductName>(name: Name) => products[name] as unknown as Product<FiguresOf<Name>>

/** Of several stores as of one. */
export const addUp = <F extends Figures>([first, ...others]: readonly F[]): F =>
  Object.fromEntries(
    Object.entries(first ?? {}).map(([name, figure]) => [name, figure + sumOf(others, (one) => one[name]!)]),
  ) as F

/** What was counted, with what is assumed beside it. */
const joined = <F extends Figures>(counted: F, assumed: object = {}): F => ({
  ...counted,
  ...Object.fromEntries(Object.entries<number>(assumed as Figures).map(([name, sum]) => [name, counted[name]! + sum])),
})

/**
 * What a store did with a product in a period: `storeFigures(studio, store, period, 'erp').income`. All that the operator
 * reads of stores comes from here.
 */
export function storeFigures<Name extends ProductName>(
  studio: Studio,
  store: Readonly<Store>,
  period: Period,
  name: Name,
): FiguresOf<Name> {
  const { count, assume } = definitionOf(name)
  const pace = assume && paceOf(studio, store, period)
  const counted = remember(studio, JSON.stringify(['figures', name, store.id, period]), () =>
    count(studio, store.id, period),
  )
  return joined(counted, pace && assume(pace))
}

/** One person's part of what all did together; the parts add up to it. */
const partOf = (figures: object, place: number, people: number) =>
  Object.fromEntries(
    Object.entries<number>(figures as Figures).map(([name, sum]) => {
      // whoever came first does a little more
      const until = (count: number) => Math.floor(sum * (count / people) ** 0.8)
      return [name, until(place + 1) - until(place)]
    }),
  )

/** The same of each of the people who work there, and of those who have left and did something in the period. */
export function staffFigures<Name extends ProductName>(
  studio: Studio,
  store: Readonly<Store>,
  period: Period,
  name: Name,
): { clerk: Readonly<Clerk>; figures: FiguresOf<Name> }[] {
  const { count, assume } = definitionOf(name)
  const pace = assume && paceOf(studio, store, period)
  const assumed = pace && assume(pace)
  const staff = everOnStaff(studio, store.id)
  const atWork = staff.filter(({ status }) => status)
  return staff
    .map((clerk) => {
      const counted = count(studio, store.id, period, clerk.id)
      const share = assumed && clerk.status ? partOf(assumed, atWork.indexOf(clerk), atWork.length) : {}
      return { clerk, figures: joined(counted, share) }
    })
    .filter(({ clerk, figures }) => clerk.status || Object.values<number>(figures).some(Boolean))
}
