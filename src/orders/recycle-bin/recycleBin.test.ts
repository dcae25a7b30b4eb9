import { read, utils } from '@e965/xlsx'
import { expect, onTestFinished, test, vi } from 'vitest'
import { choose, press } from '@test/page'
import { openScreen } from '@test/screen'
import RecycleBin from './RecycleBin.vue'

test('the export holds what was searched for, in the words of the grid', async () => {
  const saved = vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:export')
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  onTestFinished(() => void vi.restoreAllMocks())
  const { records } = await openScreen(RecycleBin)
  const rounds = records.collection('rounds')
  rounds.patch(rounds.where({ delType: 1 })[0]!.id, { delType: 3, delReason: '全额退款' })

  await choose('回收类型', '删除')
  await press('查询')
  await press('导出报表')
  await vi.waitFor(() => expect(saved.mock.calls).toHaveLength(1), 10_000)
  const book = read(await (saved.mock.calls[0]![0] as Blob).arrayBuffer())
  expect(utils.sheet_to_json(book.Sheets.Sheet1!)).toMatchObject([
    { 回收类型: '删除', 备注: '全额退款', 第几次拍摄: '1/1', 欠款总额: expect.any(Number) },
    { 回收类型: '删除' },
  ])
})
