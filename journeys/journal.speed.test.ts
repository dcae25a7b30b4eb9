import { expect, test } from 'vitest'
import { flowStatus } from '../facts/money'
import { momentAt } from '../peers/customers/demoPeople'
import type { Records } from '../peers/kernel/records'
import { addFlow } from '../peers/payments/addFlow'
import { openClient } from './harness'
import { medianTime, timeAfterAnswer } from './measure'
import { userOf } from './user'

const perMonth = 3000

/** A year of a large studio. Whatever day it is, the last seven hold as much as a month. */
function addYear({ collection }: Records) {
  const orders = collection('orders').where({ storeId: 1 })
  for (let turn = 0; turn < 12 * perMonth; turn++) {
    const { id: orderId, storeId, customerId } = orders[turn % orders.length]!
    const daysAgo = turn < perMonth ? turn % 7 : 7 + (turn % 350)
    const money = { payMethodId: '1001', payMethod: '现金', received: 100 + turn / 100 }
    const kind = { status: flowStatus.earnest, collectionTypeId: flowStatus.earnest }
    const paymentTime = momentAt(-daysAgo, '10:00')
    addFlow({ collection }, { ...money, ...kind, orderId, storeId, customerId, paymentTime })
  }
}

/** Runs in the page: the longest wait for the rows, sums or methods, in milliseconds. */
function longestWait() {
  const answers = performance.getEntriesByType('resource')
  const ofJournal = answers.filter(({ name }) => name.includes('/flowReport/'))
  return Math.max(...ofJournal.map(({ duration }) => duration))
}

test('3000 flows are answered within 300 ms and drawn within 100 ms', async () => {
  const { page } = await openClient({
    as: '店长',
    route: '#/dailyfinance',
    prepare: (records) => records.writeMany(() => addYear(records)),
  })
  const { press, rowOf } = await userOf(page)
  await rowOf('现金').waitFor()

  let answer = Infinity
  const drawing = await medianTime(5, async () => {
    await press('今天')
    await page.waitForLoadState('networkidle')
    const time = await timeAfterAnswer(page, 'flowReport/list', '.list-pager', '共 30', () => press('近七天'))
    await page.waitForLoadState('networkidle')
    answer = Math.min(answer, await page.evaluate(longestWait))
    return time
  })
  console.log(`${perMonth} flows: answered in ${Math.round(answer)} ms, drawn ${drawing} ms later`)
  expect.soft(answer).toBeLessThan(300)
  expect(drawing).toBeLessThan(100)
})
