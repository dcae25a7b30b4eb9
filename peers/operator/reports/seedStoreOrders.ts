import { storeTypes } from '../../../facts/organisation'
import { sharePackage } from '../../catalogue/packages/endpoints'
import { shareProduct } from '../../catalogue/products'
import { blankServiceType, businessTypes } from '../../common/catalogue/serviceTypes'
import type { Store } from '../../common/organisation/records'
import { inTurn } from '../../customers/demoPeople'
import { loseLeads } from '../../figures/lostLeads'
import { daysBetween, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { sellVouchers } from '../../marketing/sign-ups/seedSignUps'
import { addDemoOrder } from '../../orders/demoOrder'
import { payFor } from '../../payments/seed'

/** A store of size 1 has an order, and loses a customer, every so many days. */
const daysToAnOrder = 80
/** From the order to its shooting. */
const daysAhead = 9

/** How far an order has come so many days after its shooting. */
const ways: [days: number, status: number][] = [
  [28, 16],
  [20, 14],
  [16, 13],
  [10, 11],
  [5, 9],
  [2, 6],
  [0, 4],
  [-daysAhead, 2],
]

/**
 * The orders and activities of the stores all over the country, so that their own statements tell what the operator's
 * reports do. Too many for every test: the demo studio of `npm start` has them.
 */
export function addStoreOrders(studio: Studio) {
  const { collection } = studio
  for (const { storeId, size } of collection('storeProfiles').all()) {
    const store = collection('stores').find(storeId)!
    const age = daysBetween(store.createTime, today()).length - 1
    if (!size || !age) continue
    const step = Math.round(daysToAnOrder / size)
    const { packages, kind } = stock(studio, store)
    let turn = 0
    for (let ago = age - daysAhead; ago > -daysAhead; ago -= step) {
      const [, status] = ways.find(([days]) => ago >= days)!
      payFor(studio, addDemoOrder(studio, { storeId, sery: inTurn(packages, turn), kind, rounds: [[status, -ago]] }))
      turn++
    }
    loseLeads(studio, storeId, age, step)
    sellVouchers(studio, storeId, size)
  }
}

/** Gives a store what one of the same kind sells; answers the names of its packages and the kind of its orders. */
function stock(studio: Studio, store: Readonly<Store>) {
  const { collection } = studio
  const { id: storeId, storeType, createTime } = store
  const [model, kind] = storeType === storeTypes.child ? [1, 0] : [2, 1]
  const { serviceName } = collection('serviceTypes').where({ storeId: model, serviceType: kind })[0]!
  const type = { ...blankServiceType, ...businessTypes[kind]!, serviceName, status: 1 }
  collection('serviceTypes').insert({ ...type, storeId, sourceStoreId: storeId })
  for (const product of collection('products').where({ storeId: model, status: 0 })) {
    shareProduct(studio, product, storeId, 0)
  }
  for (const sold of collection('packages').where({ storeId: model })) {
    if (sold.shootings.length === 1 && Number(sold.seryPrice) > 1000) sharePackage(studio, sold, store, sold.status)
  }
  const packages = collection('packages').where({ storeId })
  for (const { id } of packages) collection('packages').patch(id, { createTime, sourceStoreId: storeId })
  return { packages: packages.map(({ seryName }) => seryName), kind }
}
