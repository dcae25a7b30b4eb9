import { expect } from 'vitest'
import { scheduleTypes } from '../facts/schedule'
import { dictTypes } from '../peers/catalogue/records'
import { keyOf } from '../peers/common/orders/records'
import { blankSlot } from '../peers/common/schedule/records'
import { dayAfter } from '../peers/kernel/days'
import type { Studio } from '../peers/kernel/records'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { click, press } from './page'

export { dayAfter }

/** Nobody is booked on it in the demo studio, and its deadline lies further ahead. */
export const freeDay = dayAfter(70)

/** Picks a day in the first calendar of the page. */
export async function pickDay(day: string) {
  await click(document.querySelector('.day-load-field input'))
  await expect.poll(() => document.querySelector('[data-day]')).toBeTruthy()
  while (!document.querySelector(`[data-day="${day}"]`)) await press('下个月')
  await click(document.querySelector(`[data-day="${day}"]`))
}

/** A new order of the children's store whose first round has two spots and no time yet. */
export function unbookedOrder(studio: Studio, kind?: number) {
  addDemoOrder(studio, { storeId: 1, sery: '城堡公主日记', rounds: [[1]], kind })
  const { id, orderNum, serviceType } = studio.collection('orders').all().at(-1)!
  const key = keyOf({ orderId: id })
  return { key, row: { ...key, orderNum, serviceType }, spots: () => studio.collection('arrangements').where(key) }
}

/** Gives `freeDay` a single slot from 09:00 to 10:30. */
export const offerPlaces = ({ collection }: Studio, maximumCapacity: number, type: number = scheduleTypes.photo) =>
  collection('dayControls').insert({
    ...blankSlot,
    storeId: 1,
    type,
    date: freeDay,
    serviceStartTime: '09:00',
    serviceEndTime: '10:30',
    maximumCapacity,
  })

export const morning = [`${freeDay} 09:00:00`, `${freeDay} 10:30:00`] as const

/** The spots of an order lie in another store of the group, which has no slots. Tells a studio that only that one has. */
export function shootElsewhere(studio: Studio, orderId: number, photoStoreId = 2) {
  const spots = studio.collection('arrangements')
  for (const { id } of spots.where({ orderId })) spots.patch(id, { photoStoreId, photographerStatus: 0 })
  return studio.collection('dictEntries').where({ storeId: photoStoreId, dictType: dictTypes.studio })[0]!.value
}
