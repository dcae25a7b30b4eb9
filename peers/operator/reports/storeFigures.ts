import { isAtWork } from '../../common/organisation/presence'
import type { Clerk, Store } from '../../common/organisation/records'
import type { Period } from '../../figures/query'
import { sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { remember } from '../../kernel/remember'
import { paceOf } from './assumedPace'
import { everOnStaff, products, type Figures, type FiguresOf, type Product, type ProductName } from './products'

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

/** What each person did with a product: all who work in the store, and who has left and did something in the period. */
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
  const atWork = staff.filter(isAtWork)
  return staff
    .map((clerk) => {
      const counted = count(studio, store.id, period, clerk.id)
      const share = assumed && isAtWork(clerk) ? partOf(assumed, atWork.indexOf(clerk), atWork.length) : {}
      return { clerk, figures: joined(counted, share) }
    })
    .filter(({ clerk, figures }) => isAtWork(clerk) || Object.values<number>(figures).some(Boolean))
}

/** What an order brings on average. */
export const averagePrice = (income: number, orders: number) => (orders ? yuan(Math.round(income / orders)) : 0)
