import { expect, test } from 'vitest'
import { flowStatus } from '../../../facts/money'
import { scheduleTypes } from '../../../facts/schedule'
import { dayAfter, daysBetween, today } from '../../kernel/days'
import { cents, sumOf } from '../../kernel/money'
import { addFlow } from '../../payments/addFlow'
import { openRecords } from '../../studio'
import { orderRow } from '../orders/orderRow'
import { blankOrderService } from '../orders/records'
import { slotsOn } from '../schedule/places'
import { balanceOf, cardBalance, itemBalances } from './balances'

test('the demo studio has orders in every status, and none of its figures is impossible', () => {
  const studio = openRecords()
  const rows = studio
    .collection('rounds')
    .all()
    .map((round) => orderRow(studio, round))
  expect(new Set(rows.map(({ status }) => status)).size).toBe(16)
  expect(rows.filter(({ arrears, received }) => arrears < 0 || received < 0)).toEqual([])

  const balances = studio
    .collection('memberCards')
    .all()
    .map(({ id }) => cardBalance(studio, id).balance)
  expect(Math.min(...balances)).toBe(0)

  const slots = daysBetween(dayAfter(-30), dayAfter(14)).flatMap((day) =>
    Object.values(scheduleTypes).flatMap((type) => slotsOn(studio, 1, type, day)),
  )
  expect(slots.filter((slot) => slot.useCapacity + slot.forbiddenCapacity > slot.maximumCapacity)).toEqual([])
  expect(slotsOn(studio, 1, scheduleTypes.photo, today()).map(({ remainCapacity }) => remainCapacity)).toEqual([
    0, 1, 1, 0, 2,
  ])
})

test('a refund opens the lines again whose payments it names, the newest first, and what the lines owe is always what their stage owes', () => {
  const studio = openRecords()
  const key = { orderId: 1, growNum: 1 }
  const [first, second] = [0.1, 200.2].map(
    (productPrice) =>
      studio
        .collection('orderServices')
        .insert({ ...blankOrderService, ...key, productId: 1, productPrice, productNum: 3, moneyAffiliation: 2 }).id,
  )
  function owedAfter(status: number, received: number, serviceId?: number) {
    const orderServices = serviceId ? [{ serviceId, received }] : []
    addFlow(studio, { ...key, storeId: 1, customerId: 1, status, collectionTypeId: status, received, orderServices })
    const owed = [...itemBalances(studio, 1, 1, 'middle').values()].map(({ arrears }) => arrears)
    expect(sumOf(owed, cents)).toBe(cents(balanceOf(studio, 1, 1).middle.arrears))
    return owed
  }
  expect(owedAfter(flowStatus.middle, 600.6, second)).toEqual([0.3, 0])
  expect(owedAfter(flowStatus.middle, 0.3, first)).toEqual([0, 0])
  expect(owedAfter(flowStatus.middleRefund, 600.7)).toEqual([0.3, 600.4])
  expect(owedAfter(flowStatus.middle, 100)).toEqual([0, 500.7])
})
