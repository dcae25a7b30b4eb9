import { expect, test } from 'vitest'
import { askStudio } from '@test/askStudio'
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

test('a department brings what those below it bring', async () => {
  const { ask, records } = askStudio()
  const manager = 1
  const board = async (path: string, filter: object) => {
    const query = { dateType: 4, pageSize: 1000, ...filter }
    return ((await ask(manager, `post /kestrow_open_platform/renren-fast/data/${path}`, query)) as { data: unknown })
      .data
  }
  const people = (await board('table/clerk', {})) as { list: { id: number; visits: number }[] }
  const [best] = people.list.toSorted((one, other) => other.visits - one.visits)
  const { departmentId } = records.collection('clerks').find(best!.id)!
  const above = records.collection('departments').insert({
    ...records.collection('departments').find(departmentId)!,
    id: undefined,
    departmentName: '营销中心',
  } as never)
  records.collection('departments').patch(departmentId, { parentId: above.id })
  const below = await board('recentData', { departmentId })
  expect(await board('recentData', { departmentId: above.id })).toEqual(below)
  expect(below).not.toMatchObject({ visits: 0 })
})
