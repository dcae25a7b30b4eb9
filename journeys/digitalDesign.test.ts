import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('retouches that wait are given to a designer together, and one of them gets a day of its own', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser' })
  const { openFromMenu, choose, column, tick, press, type, field, dialog, sees } = await userOf(page)
  await openFromMenu('流程', '数码设计')
  await choose('工作状态', '已拍摄未初修（未约选片）')
  await expect.poll(async () => (await column('订单状态')).every((state) => state?.includes('初修'))).toBe(true)
  const numbers = (await column('订单号')).slice(0, 2) as string[]
  const plans = () =>
    numbers.map((number) => records.collection('rounds').where({ arrangeNum: `${number}-1` })[0]!.stages)
  await tick(...numbers)
  await press('批量安排')

  const rows = dialog('安排工作').locator('.grid-row', { has: page.locator('input') })
  for (const place of [0, 1]) await rows.nth(place).locator('.tick-cell').click()
  await press('安排')
  await field('设计师', dialog('批量安排工作')).click()
  const picker = page.locator('.el-popover').filter({ visible: true })
  await type('搜索', '顾南乔', picker)
  await picker.locator('.result').first().click()
  await press('确定', picker)
  await press('确定', dialog('批量安排工作'))
  await sees('安排成功')
  expect(plans().map(({ designer }) => designer.clerks[0]?.clerkName)).toEqual(['顾南乔', '顾南乔'])

  await rows.first().locator('[data-field=refinerDate] input').click()
  const calendar = page.locator('.el-picker-panel').filter({ visible: true })
  await calendar.locator('td.available', { hasText: '28' }).click()
  await press('确定', calendar)
  await sees('保存成功')
  expect(plans().map(({ refiner }) => refiner.planned.slice(8))).toEqual(['28 12:00:00', ''])
  expect(plans()[0]!.designer.clerks).toHaveLength(1)
})
