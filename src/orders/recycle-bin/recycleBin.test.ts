import { expect, test } from 'vitest'
import { choose, press } from '@test/page'
import { openScreen } from '@test/screen'
import { exportedBy } from '@test/sheets'
import RecycleBin from './RecycleBin.vue'

test('the export holds what was searched for, in the words of the grid', async () => {
  const { records } = await openScreen(RecycleBin)
  const rounds = records.collection('rounds')
  rounds.patch(rounds.where({ delType: 1 })[0]!.id, { delType: 3, delReason: '全额退款' })

  await choose('回收类型', '删除')
  await press('查询')
  expect((await exportedBy('导出报表')).lines).toMatchObject([
    { 回收类型: '删除', 备注: '全额退款', 第几次拍摄: '1/1', 欠款总额: expect.any(Number) },
    { 回收类型: '删除' },
  ])
})
