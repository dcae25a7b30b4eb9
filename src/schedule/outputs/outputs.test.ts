import { read, utils } from '@e965/xlsx'
import { expect, onTestFinished, test, vi } from 'vitest'
import { press } from '@test/page'
import { openScreen } from '@test/screen'
import { today } from '@/core/helpers/dates'
import TakenControl from '../taken-control/TakenControl.vue'

test('the spreadsheet is named by kind and day, and holds the words of the grid and amounts as numbers', async () => {
  const saved = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:export')
  const link = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  onTestFinished(() => void vi.restoreAllMocks())
  await openScreen(TakenControl, { route: '/takenControl', as: '前台' })

  await press('导出列表')
  await vi.waitFor(() => expect(saved.mock.calls).toHaveLength(1), 10_000)
  expect(link.mock.contexts).toMatchObject([{ download: `拍照-${today()}客人详情.xlsx` }])
  const book = read(await (saved.mock.calls[0]![0] as Blob).arrayBuffer())
  const [first] = utils.sheet_to_json<object>(book.Sheets.Sheet1!)
  expect(first).toMatchObject({
    拍摄预约时间: expect.stringMatching(/09:00-10:30\(星期.\)$/),
    拍摄状态: '已拍摄',
    欠款总额: expect.any(Number),
  })
  expect(first).not.toHaveProperty('操作')
})
