import { expect, test } from 'vitest'
import { today } from '@/core/helpers/dates'
import { openScreen } from '@test/screen'
import { exportedBy } from '@test/sheets'
import ControlBook from '../control-book/ControlBook.vue'

test('the spreadsheet is named by kind and day, and holds the words of the grid and amounts as numbers', async () => {
  await openScreen(ControlBook, { route: '/takenControl', as: '前台' })

  const { name, lines } = await exportedBy('导出列表')
  expect(name).toBe(`拍照-${today()}客人详情.xlsx`)
  const [first] = lines
  expect(first).toMatchObject({
    拍摄预约时间: expect.stringMatching(/09:00-10:30\(星期.\)$/),
    拍摄状态: '已拍摄',
    欠款总额: expect.any(Number),
  })
  expect(first).not.toHaveProperty('操作')
})
