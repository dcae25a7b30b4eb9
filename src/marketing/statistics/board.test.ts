import { expect, test } from 'vitest'
import { askStudio } from '@test/askStudio'
import { click, press } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import MarketingBoard from './MarketingBoard.vue'

test('all blocks answer the same filter, and the sums are those of the activities', async () => {
  const { sent, refuse } = await openScreen(MarketingBoard)
  expect(sent('recentData')).toEqual([{ dateType: 3 }])
  const allow = refuse(/table\/clerk$/, '稍后再试')
  await press('今天')
  expect(sent('recentData').at(-1)).toEqual({ dateType: 0 })
  expect(document.body.textContent).toContain('加载失败')
  await press('自定义')
  expect(sent('recentData')).toHaveLength(2)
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

test('a person isn’t taken for the department with the same number', async () => {
  const below = [
    { id: 5, name: '客服组', type: 1 },
    { id: 5, name: '林悦', type: 2 },
  ]
  openStudio().answer('select/clerk', { code: 0, data: [{ id: 1, name: '门市部', type: 1, subList: below }] })
  const { sent } = await openScreen(MarketingBoard)
  await click(document.querySelector('.el-cascader input'))
  const node = (name: string) =>
    [...document.querySelectorAll('.el-cascader-node')].find(({ textContent }) => textContent === name)
  await click(node('门市部'))
  await click(node('林悦')!.querySelector('input'))
  await press('查询')
  expect(sent('recentData').at(-1)).toEqual({ dateType: 3, clerkId: 5 })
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
