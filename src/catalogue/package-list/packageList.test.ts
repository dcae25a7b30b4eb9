import { flushPromises, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pressInBox, toasts } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { showScreens } from '@test/screens'
import { storedUser } from '@/core/session'
import type { ListedPackage } from './packageList.api'
import PackageList from './PackageList.vue'

let sent: { path: string; body: Record<string, unknown> }[]
let studio: ReturnType<typeof usePeers>
let page: VueWrapper
beforeEach(() => {
  sent = []
  studio = usePeers(async (request) => {
    const path = new URL(request.url).pathname.split('/').at(-1)!
    if (request.method === 'POST') sent.push({ path, body: JSON.parse(await request.text()) })
    return undefined
  })
  signIn(studio.records)
})
afterEach(() => {
  page.unmount()
  document.body.innerHTML = ''
})

async function open() {
  ;({ page } = await showScreens({ '/priceManage': PackageList }))
  await vi.waitFor(() => expect(rows()).not.toEqual([]))
}
const rows = () => page.findComponent({ name: 'DataGrid' }).props('list').rows as ListedPackage[]
const names = () => rows().map(({ seryName }) => seryName)
const bodies = (path: string) => sent.filter((request) => request.path === path).map(({ body }) => body)

const button = (text: string) => page.findAll('button').find((found) => found.text().startsWith(text))!
async function press(text: string) {
  await button(text).trigger('click')
  await flushPromises()
}
async function search(name: string) {
  await page.find('[placeholder="套系名称"]').setValue(name)
  await page.find('form').trigger('submit')
  await flushPromises()
}
const canMove = () => page.get<HTMLButtonElement>('[aria-label="上移"]').element.disabled === false

test('searches stay on their page, kinds begin on the first; both come back with the page', async () => {
  await open()
  expect(canMove()).toBe(true)
  await press('赠送套系(2)')
  expect(names()).toEqual(['生日到店礼', '老友回馈全家合影'])

  await search(' 全家，合影。')
  expect(bodies('list').at(-1)).toMatchObject({ seryName: '全家合影', seryLabelId: 2, pageNumber: 1, status: '0' })
  expect(names()).toEqual(['老友回馈全家合影'])
  expect(canMove()).toBe(false)

  page.unmount()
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
  page.unmount()
  const user = storedUser.get()!
  storedUser.set({ ...user, storeId: 2 })
  await open()
  expect(bodies('list').at(-1)).not.toHaveProperty('seryName')
})

test('shelf and store front change one state each and ask before they take something away', async () => {
  await open()
  const first = () => rows()[0]!
  const front = () => page.get('.store-front input').trigger('click')
  const { id } = first()

  await press('下架')
  await pressInBox('取消')
  expect(toasts()).toContain('已取消')
  await front()
  await pressInBox('确定')
  expect(first()).toMatchObject({ id, isOnlineBook: 0 })
  await front()
  await vi.waitFor(() => expect(first()).toMatchObject({ isOnlineBook: 1 }))
  await press('下架')
  await pressInBox('确定')
  expect(first()).toMatchObject({ status: 0 })
  expect(bodies('updateSeryStatus')).toEqual([
    { type: 1, id, status: 1, isOnlineBook: 0 },
    { type: 1, id, status: 1, isOnlineBook: 1 },
    { type: 0, id, status: 0, isOnlineBook: 1 },
  ])

  studio.records.collection('packages').remove(id)
  await press('上架')
  expect(toasts()).toContain('该套系不存在或已删除')
})
