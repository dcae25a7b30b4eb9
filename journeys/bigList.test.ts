import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('a big list is narrowed by tab, conditions and headings; ticks last over pages; 重置 undoes the search', async () => {
  const { page, host } = await openClient({ as: '店长', in: 'browser', dist: '.cache/pages/widgets' })
  const { press, type, tick, column, sees } = await userOf(page)
  const heading = (title: string) => page.locator('.data-grid th', { hasText: title })
  const total = () => page.locator('.el-pagination__total').innerText()
  const ticks = () => page.locator('.list-figure', { hasText: '已选' }).innerText()
  await page.goto(`${host.address}#/BigList`)

  await tick('SO2026000001', 'SO2026000002')
  await page.getByRole('button', { name: '下一页' }).click()
  await tick('SO2026000011')
  expect(await ticks()).toBe('已选 3')

  await page.getByRole('tab', { name: '已拍摄 125' }).click()
  await expect.poll(total).toContain('125')
  expect(await ticks()).toBe('已选 0')

  await press('更多条件')
  await type('最小金额', '5000')
  await type('最大金额', '900')
  await press('查询')
  await sees('最小金额不能大于最大金额')
  await type('最大金额', '')
  await heading('套系名称').locator('.filter').click()
  await press('全家福套系', page.locator('.grid-filter'))
  await expect.poll(async () => new Set(await column('套系名称'))).toEqual(new Set(['全家福套系']))
  await heading('开单时间').getByText('开单时间').click()
  const isSorted = async () => (await column('开单时间')).every((time, place, all) => time! >= (all[place - 1] ?? ''))
  await expect.poll(isSorted).toBe(true)
  expect(await page.getByRole('tab', { selected: true }).innerText()).toContain(String((await column('订单号')).length))

  await press('重置')
  await expect.poll(total).toContain('125')
  expect(await page.locator('.data-grid :is(.filter.active, [aria-sort=ascending])').count()).toBe(0)
})
