import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

const store = '晨光婚纱摄影城西店'

test('a store has one income: on the operator’s map, in the reports, in its data and in its own statement', async () => {
  const { page } = await openClient({ as: '平台运营', in: 'browser', route: '#/operatorDashboard' })
  const { press, rowOf, cellsOf, openFromMenu, type, dialog } = await userOf(page)
  await press('浙江')
  await page.getByRole('heading', { name: '浙江门店业绩排行' }).waitFor()
  const income = (await cellsOf(store))!['总业绩']!
  expect(Number(income)).toBeGreaterThan(0)

  await openFromMenu('平台运营', '门店服务报表')
  await expect.poll(async () => (await cellsOf(store))?.['总业绩（元）']).toBe(income)

  await press('查看更多')
  await expect.poll(async () => (await cellsOf(store))?.总业绩).toBe(income)
  await press('详情', rowOf(store))
  const tile = (label: string) =>
    page.locator('.summary-tiles dl > div', { hasText: label }).filter({ visible: true }).locator('dd')
  await expect.poll(() => tile('订单总收入').textContent()).toContain(income)

  await openFromMenu('平台运营', '销售分析')
  await press('详情', rowOf(store))
  await press('ERP')
  await expect.poll(() => page.locator('.list-figure', { hasText: '订单收入总计' }).textContent()).toContain(income)

  await openFromMenu('平台运营', '销售分析')
  const contacts = Number(await tile('跟进次数').textContent())
  await press('跟进', rowOf(store))
  await type('备注内容', '想开第二家店')
  await press('确定', dialog())
  await expect.poll(async () => Number(await tile('跟进次数').textContent())).toBe(contacts + 1)
})
