import { countedActivities } from '../../common/marketing/activities'
import { heldOnCards } from '../../common/payments/balances'
import { leadLines, ownLeads } from '../../figures/leads'
import { incomeOf, moneyLines, sumsByKind, type MoneyLine } from '../../figures/money'
import { isDayIn, isIn, type Period } from '../../figures/query'
import { dayOf } from '../../kernel/days'
import { groupBy } from '../../kernel/lists'
import { cents, sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { activityFigures, totalOf } from '../../marketing/figures'
import { promotionLines, type PromotionLine } from '../../marketing/promotion'
import { studyOf } from '../../university/courses/studies'
import { coursesIn, secondsOf } from '../../university/statistics/studied'
import type { Pace } from './assumedPace'

/** What is counted of a product adds up over stores. Amounts are in cents. */
export type Figures = Record<string, number>

export interface Product<F extends Figures> {
  /** From the records: of a store, or of one of its staff. */
  count: (studio: Studio, storeId: number, period: Period, clerkId?: number) => F
  /** What comes on top of that in the stores without records of it. */
  assume?: (pace: Pace) => Partial<F>
}
const product = <F extends Figures>(definition: Product<F>) => definition

/** Everybody who has ever worked in a store: what people did stays with it when they leave. */
export const everOnStaff = ({ collection }: Studio, storeId: number) => collection('clerks').where({ storeId })

const sellerOf = ({ orderClerks }: MoneyLine['order'] & object) => orderClerks[0]?.clerkId
/** Whoever sold what is paid; of other money, who took it. */
const earnerOf = ({ order, flow }: MoneyLine) => (order ? sellerOf(order) : flow.payeeId)

/** What stores do with the products that the operator gives them. */
export const products = {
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
