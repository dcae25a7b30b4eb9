import { daysBetween, dayAfter, today } from '../kernel/days'
import type { Studio } from '../kernel/records'
import { addDemoOrder } from '../orders/demoOrder'
import { payFor } from '../payments/seed'

const perMonth = 10
const daysToPickUp = 45

/**
 * The finished orders since January of last year, about ten a month and store. Too many for every test, so the demo studio
 * of `npm start` has them, and whoever tests figures over long periods.
 */
export function addHistory(studio: Studio) {
  const { collection } = studio
  const firstDay = `${Number(today().slice(0, 4)) - 1}-01-05`
  const days = daysBetween(firstDay, dayAfter(-daysToPickUp - 20)).filter(
    (_, place) => place % Math.floor(30 / perMonth) === 0,
  )
  for (const { id: storeId } of collection('stores').all()) {
    const packages = collection('packages')
      .where({ storeId })
      .filter(({ shootings }) => shootings.length === 1)
    if (!packages.length) continue
    days.forEach((day, turn) => {
      const ago = daysBetween(day, today()).length - 1
      const { seryName } = packages[turn % packages.length]!
      payFor(studio, addDemoOrder(studio, { storeId, sery: seryName, rounds: [[16, -ago, turn % 4]] }))
    })
  }
}
