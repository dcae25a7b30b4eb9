import { expect, test } from 'vitest'
import { h } from 'vue'
import { DataGrid, type Chosen, type ColumnFilter } from '@/core/grid'
import { choose, press, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { groupStaffFilter, organisationFilter } from './staffFilters'

/** A list that has forgotten its filters, as after a reload: only the panels remember. */
async function openList(filter: ColumnFilter) {
  const asked: Chosen[] = []
  const headers = { chosen: {}, filter: (_field: string, chosen: Chosen) => asked.push(chosen) }
  const columns = [
    { field: 'photographer', title: '摄影师', filter },
    { field: 'dresser', title: '化妆师', filter },
  ]
  const screen = { render: () => h(DataGrid<object, string>, { list: { rows: [] }, columns, headers }) }
  return { ...(await openScreen(screen, { route: '/shootings' })), asked }
}

const panel = () => document.querySelector('.grid-filter')!

async function filterBy(title: string, name: string) {
  await press(`筛选${title}`)
  await expect.poll(() => panel().textContent).toContain(name)
  const option = [...panel().querySelectorAll('[role=option]')].find(({ textContent }) => textContent!.includes(name))
  await choose('请输入或选择', option!.textContent!)
  await press('筛选')
}

async function shownIn(title: string) {
  await press(`筛选${title}`)
  return panel().querySelector('.el-tag')?.textContent?.trim()
}

test.each([
  [{}, [6], undefined],
  [{ byName: true }, ['何嘉树'], undefined],
  [{ perColumn: true }, [6], '何嘉树'],
])("the group's staff with %o are chosen, shown again and forgotten", async (options, chosen, keptInFirst) => {
  const filter = groupStaffFilter(options)
  const { asked, sent } = await openList(filter)
  await filterBy('摄影师', '何嘉树')
  const loads = sent('StoreClerk/list').length
  await filterBy('化妆师', '叶清欢')
  expect(asked[0]).toEqual(chosen)
  expect(sent('StoreClerk/list')).toHaveLength(loads) // known until the next sign-in

  expect(await shownIn('摄影师')).toBe(keptInFirst)
  await press('重置')
  expect(asked.at(-1)).toEqual([])
  expect(await shownIn('化妆师')).toBe('叶清欢')
  expect(await shownIn('摄影师')).toBeUndefined()

  filter.forget!('/shootings', 'dresser')
  expect(await shownIn('化妆师')).toBeUndefined()
})

test('a store whose staff the service doesn’t tell takes nobody of the other stores away', async () => {
  const odd = ({ data }: { data: object }) =>
    'storeId' in data && data.storeId === 2 ? Response.json({ code: 1, data: {} }) : undefined
  openStudio().answer('StoreClerk/list', odd)
  const { asked } = await openList(groupStaffFilter())
  await filterBy('摄影师', '何嘉树')
  expect(asked).toEqual([[6]])
})

test('without a choice 筛选 asks for one', async () => {
  const { asked } = await openList(groupStaffFilter())
  await press('筛选摄影师')
  panel().querySelector<HTMLElement>('.buttons > span')!.click()
  await expect.poll(toasts).toEqual(['请输入或选择'])
  expect(asked).toEqual([])
})

test('the organisation tree filters on 确定 only', async () => {
  const { asked } = await openList(organisationFilter())
  for (const button of ['取消', '确定']) {
    await press('筛选化妆师')
    await press(button)
    expect(panel()).toBeNull()
  }
  expect(asked).toEqual([[]])
})
