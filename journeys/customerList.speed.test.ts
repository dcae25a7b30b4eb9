import { expect, test } from 'vitest'
import { addDemoCustomer, inTurn, momentAt } from '../peers/customers/demoPeople'
import type { Records } from '../peers/kernel/records'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { openClient } from './harness'
import { medianOf } from './measure'
import { userOf } from './user'

const statuses = ['FOLLOW', 'FOLLOW', 'USELESS', 'FOLLOW', 'FOLLOW', 'RESERVED', 'UNCERTAIN'] as const

function addYears(records: Records) {
  records.writeMany(() => {
    for (let made = 0; made < 2000; made++) addDemoOrder(records, { storeId: 1, sery: '初见满月纪念', rounds: [[1]] })
    for (let turn = records.collection('customers').all().length; turn < 20_100; turn++) {
      const time = momentAt(-((turn * 37) % 1000), '10:00')
      const fields = { firstStatusCode: inTurn(statuses, turn), createTime: time, updateTime: time }
      addDemoCustomer(records, 1, turn, 0, fields)
    }
  })
}

/** Runs in the page: milliseconds from 查询 until rows, counts and totals have come and are drawn. */
async function timeSearch() {
  const awaited = new Set(['customer/list', 'customer/tab/count', 'customer/count'])
  const answered = new Promise<void>((resolve) => {
    const observer = new PerformanceObserver((entries) => {
      for (const { name } of entries.getEntries()) awaited.delete(name.split('crmApi/')[1] ?? '')
      if (!awaited.size) resolve(observer.disconnect())
    })
    observer.observe({ type: 'resource' })
  })
  const start = performance.now()
  document.querySelector<HTMLElement>('[role=search] [type=submit]')!.click()
  await answered
  do await new Promise(requestAnimationFrame)
  while (document.querySelector('[role=grid][aria-busy=true]'))
  await new Promise(requestAnimationFrame)
  return performance.now() - start
}

test('a search among 20,000 customers, 2,000 with orders, shows rows and counts within half a second', async () => {
  const { page } = await openClient({ as: '店长', route: '#/clientResourceManage', prepare: addYears })
  const { press, type, column } = await userOf(page)
  await page.getByRole('tab', { name: '全部' }).click()
  await press('重置')
  await page.getByRole('tab', { name: /全部 2\d{4}/ }).waitFor()

  for (const keyword of ['', '137', '雨欣', '13720000000']) {
    await type('姓名、电话、微信', keyword)
    const times = []
    for (let round = 0; round < 5; round++) times.push(await page.evaluate(timeSearch))
    const median = medianOf(times)
    console.log(`Search for "${keyword}" among 20,000 customers: ${Math.round(median)} ms`)
    expect.soft(median).toBeLessThan(500)
    expect(await column('客户姓名')).not.toEqual([])
  }
})
