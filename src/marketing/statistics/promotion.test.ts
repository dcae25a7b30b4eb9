import { expect, test } from 'vitest'
import { press } from '@test/page'
import { openScreen } from '@test/screen'
import StaffPromotion from './StaffPromotion.vue'

test('the chart follows the chosen measure and department, which name its axis', async () => {
  const { sent } = await openScreen(StaffPromotion)
  expect(sent('emp/info')).toEqual([{ dateType: '7', departmentId: null, reportType: 1 }])
  await press('签单金额')
  expect(sent('emp/info').at(-1)).toMatchObject({ reportType: 8 })
  await expect.poll(() => document.querySelector('.chart-box svg')?.textContent).toContain('签单金额')
  expect(document.querySelector('.chart-box svg')!.textContent).toContain('周')
  await press('全部类型')
  expect(sent('emp/info').at(-1)).not.toHaveProperty('reportType')
})
