import type { Period } from '../../figures/query'
import { dayAfter, daysBetween, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import type { ProductName } from '../reports/products'
import { addUp, storeFigures } from '../reports/storeFigures'
import { franchiseStoresIn } from '../stores/franchiseStores'

/** What all stores together did with a product. */
export const figuresOfAll = <Name extends ProductName>(
  studio: Studio,
  period: Period,
  name: Name,
  stores = franchiseStoresIn(studio, period),
) => addUp(stores.map((store) => storeFigures(studio, store, period, name)))

export const lastDays = (count: number) =>
  daysBetween(dayAfter(1 - count), today()).map((day) => ({
    name: day,
    period: { from: `${day} 00:00:00`, until: `${day} 23:59:59` },
  }))
