import { expect, test } from 'vitest'
import { press } from '@test/page'
import { openScreen } from '@test/screen'
import MarketingBoard from './MarketingBoard.vue'

test('all blocks answer the same filter, and the sums are those of the activities', async () => {
  const { sent, refuse } = await openScreen(MarketingBoard)
  expect(sent('recentData')).toEqual([{ dateType: 3 }])
  await press('自定义')
  const allow = refuse(/table\/clerk$/, '稍后再试')
  await press('查询')
  expect(sent('table/activity').at(-1)).toMatchObject({ dateType: 4, pageNum: 1 })
  const rows = [...document.querySelectorAll('.wide .grid-row')]
  const signUps = rows.map((row) => Number(row.children[4]!.textContent))
  const tile = [...document.querySelectorAll('.count-tiles > div')].find(({ textContent }) =>
    textContent.startsWith('报名量'),
  )!
  expect(Number(tile.querySelector('dd')!.textContent)).toBe(signUps.reduce((sum, count) => sum + count, 0))
  allow()
})
