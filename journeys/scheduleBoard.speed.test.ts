import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { guestColumns } from '../facts/columns/guests'
import { dayAfter, today } from '../peers/kernel/days'
import type { Records } from '../peers/kernel/records'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { daysOfMonth } from '../peers/schedule/boards/month'
import { openClient } from './harness'
import { medianTime, scrollWork, timeAfterAnswer } from './measure'

/** 1,500 shootings this month, of which 100 more today, and 46 columns for the manager to see them in. */
function fillMonth(records: Records) {
  const { collection } = records
  const days = daysOfMonth(today()).filter((day) => day !== today())
  const { id: orderId } = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[2, 0]] })
  const [order, [round], [spot]] = [
    collection('orders').find(orderId)!,
    collection('rounds').where({ orderId }),
    collection('arrangements').where({ orderId }),
  ]
  for (let turn = 0; turn < 1500; turn++) {
    const day = turn < 100 ? today() : days[turn % days.length]!
    const { id } = collection('orders').insert({ ...order, id: undefined, orderNum: `S${turn}` })
    collection('rounds').insert({ ...round!, id: undefined, orderId: id, arrangeNum: `S${turn}-1` })
    const times = { photographerStartDate: `${day} 09:00:00`, photographerEndDate: `${day} 10:30:00` }
    collection('arrangements').insert({ ...spot!, id: undefined, orderId: id, ...times })
  }
  const set = guestColumns[15]!
  const columns = Object.entries(typeof set === 'function' ? set(collection('stores').find(1)!) : set)
    .slice(0, 46)
    .map(([columnCode, column], sort) => ({ ...(column as { columnName: string }), columnCode, columnStatus: 1, sort }))
  expect(columns).toHaveLength(46)
  collection('columnSettings').insert({ clerkId: 1, list: 'order-15', columns })
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('a month of 1,500 guests and a day of 100 show at once, and scroll as the bare grid does', async () => {
  const { page } = await openClient({ as: '店长', in: 'browser', route: '#/takenControl', prepare: fillMonth })
  await page.locator('.grid-row').first().waitFor()
  expect(await page.locator('.guest-grid th').count()).toBeGreaterThan(46)
  const rows = await page.evaluate(() => Number(document.querySelector('.guest-grid table')!.ariaRowCount) - 1)

  const day = await medianTime(5, async () => {
    await button(page, '明天').click()
    await page
      .locator('.grid-row', { hasText: dayAfter(1) })
      .first()
      .waitFor()
    return timeAfterAnswer(page, 'getDetail', `.grid-row`, today(), () => button(page, '今天').click())
  })
  const scrolling = await scrollWork(page, page.locator('.guest-grid table'))

  await page.getByText('月历', { exact: true }).click()
  const month = await medianTime(5, async () => {
    await button(page, '下个月').click()
    await page.locator('.count-line').first().waitFor()
    const cell = `[data-day="${today()}"]`
    return timeAfterAnswer(page, 'photoControl/list', cell, '拍照客人', () => button(page, '本月').click())
  })

  const bare = await openClient({ as: '店长', in: 'browser', dist: '.cache/pages/widgets' })
  await bare.page.goto(`${bare.host.address}#/BigGrid`)
  await bare.page.getByText('甲1-3', { exact: true }).waitFor()
  const bareScrolling = await scrollWork(bare.page, bare.page.getByRole('grid'))

  console.log(`Board: the month ${month} ms and ${rows} guests ${day} ms after the answer`)
  console.log(`Scrolling: the board ${scrolling.text}; the bare grid ${bareScrolling.text}`)
  // with room for a busy computer: the goals are 300 ms, 500 ms and 20 ms
  expect(month).toBeLessThan(600)
  expect(day).toBeLessThan(1000)
  expect(scrolling.work).toBeLessThan(Math.max(20, 2 * bareScrolling.work))
})
