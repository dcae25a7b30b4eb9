import { expect, test } from 'vitest'
import { storedUser } from '@/common/session'
import { click, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import type { ListedPackage } from './packageList.api'
import PackageList from './PackageList.vue'

let screen: Awaited<ReturnType<typeof openScreen>>
const open = async () => (screen = await openScreen(PackageList, { route: '/priceManage' }))
const rows = () => screen.page.findComponent({ name: 'DataGrid' }).props('list').rows as ListedPackage[]
const names = () => rows().map(({ seryName }) => seryName)

const button = (text: string) => screen.page.findAll('button').find((found) => found.text().startsWith(text))!
async function search(name: string) {
  await type('模糊查询', name)
  await press('查询')
}
const canMove = () => screen.page.get<HTMLButtonElement>('[aria-label="上移"]').element.disabled === false

test('searches and kinds come back with the page', async () => {
  await open()
  expect(canMove()).toBe(true)
  await press('赠送套系(2)')
  expect(names()).toEqual(['生日到店礼', '老友回馈全家合影'])

  await search(' 全家，合影。')
  expect(screen.sent('list').at(-1)).toMatchObject({ seryName: '全家合影', seryLabelId: 2, pageNumber: 1, status: '0' })
  expect(names()).toEqual(['老友回馈全家合影'])
  expect(canMove()).toBe(false)

  screen.close()
  await open()
  expect(names()).toEqual(['老友回馈全家合影'])
  expect(button('赠送套系').classes()).not.toContain('el-button--primary')
  await press('重置')
  expect(names()).toHaveLength(10)
  expect(canMove()).toBe(true)
})

test('a search of another store is not taken over', async () => {
  await open()
  await search('周岁')
  screen.close()
  const user = storedUser.get()!
  storedUser.set({ ...user, storeId: 2 })
  await open()
  expect(screen.sent('list').at(-1)).not.toHaveProperty('seryName')
})

test('shelf and store front change one state each and ask before they take something away', async () => {
  await open()
  const first = () => rows()[0]!
  const front = () => click(document.querySelector('.store-front input'))
  const { id } = first()

  await press('下架', rowOf(first().seryName))
  await pressInBox('取消')
  expect(toasts()).toContain('已取消')
  await front()
  await pressInBox('确定')
  expect(first()).toMatchObject({ id, isOnlineBook: 0 })
  await front()
  expect(first()).toMatchObject({ isOnlineBook: 1 })
  await press('下架', rowOf(first().seryName))
  await pressInBox('确定')
  expect(first()).toMatchObject({ status: 0 })
  expect(screen.sent('updateSeryStatus')).toEqual([
    { type: 1, id, status: 1, isOnlineBook: 0 },
    { type: 1, id, status: 1, isOnlineBook: 1 },
    { type: 0, id, status: 0, isOnlineBook: 1 },
  ])

  screen.records.collection('packages').remove(id)
  await press('上架', rowOf(first().seryName))
  expect(toasts().at(-1)).toContain('已不在当前列表中')
})
