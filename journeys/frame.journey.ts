import { mkdirSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startWithStandIns } from './frame/client'

let client: Awaited<ReturnType<typeof startWithStandIns>>
beforeAll(async () => {
  client = await startWithStandIns(27450)
}, 120_000)
afterAll(() => client?.stop())

/** Checks until it is so. */
const soon = <T>(read: () => T) => expect.poll(read, { timeout: 20_000 })

test('a day between screens: tabs, a reload and the narrow menu', async () => {
  const { window } = client
  const menu = window.getByRole('navigation', { name: '菜单' })
  const tabs = window.getByRole('tab')
  const marked = menu.locator('[aria-current=page]')
  const search = window.getByPlaceholder('订单号、姓名、手机号')

  await client.enter('店长', '/home')
  await menu.getByRole('button', { name: '演示' }).click()
  expect(await tabs.count()).toBe(0)
  await menu.getByRole('button', { name: '订单管理' }).click()
  await search.fill('林晓棠')
  await menu.getByRole('button', { name: '取件管理' }).click()
  await soon(() => search.inputValue()).toBe('')
  await menu.getByRole('button', { name: '营业日报' }).click()
  await soon(() => tabs.allInnerTexts()).toEqual(['订单管理', '取件管理', '营业日报'])

  await tabs.getByText('订单管理').click()
  await soon(() => search.inputValue()).toBe('林晓棠')
  expect(await marked.allInnerTexts()).toEqual(['订单管理'])

  await window.reload()
  await soon(() => tabs.allInnerTexts()).toEqual(['订单管理'])
  await menu.getByRole('button', { name: '演示' }).click()
  expect(await marked.allInnerTexts()).toEqual(['订单管理'])

  const width = async () => (await window.getByRole('main').boundingBox())!.width
  const wide = await width()
  await window.getByRole('button', { name: '收起菜单' }).click()
  expect(await width()).toBeGreaterThan(wide)
  await menu.getByRole('button', { name: '演示' }).focus()
  await window.keyboard.press('Enter')
  await window.getByRole('menuitem', { name: '取件管理' }).press('Enter')
  await soon(() => tabs.allInnerTexts()).toEqual(['订单管理', '取件管理'])

  await tabs.getByText('取件管理').locator('.is-icon-close').click()
  await tabs.getByText('订单管理').locator('.is-icon-close').click()
  await soon(() => window.url()).toMatch(/#\/home$/)
})

test('the import window opens once and keeps the main window while it works', async () => {
  const { window, windows } = client
  client.importsInOwnWindow()
  const { storeId, clerkId } = await client.enter('店长', '/standInOrders')
  await soon(windows).toContain('#/import')
  const importWindow = client.windowAt('#/import')
  await importWindow.getByText('导入').waitFor()
  const running = `${storeId}_${clerkId}-import`
  await importWindow.evaluate((key) => localStorage.setItem(key, '1'), running)
  const busy = window.getByTitle('正在导入')
  await busy.waitFor()

  const search = window.getByPlaceholder('订单号、姓名、手机号')
  await search.fill('留下') // a page that nobody has touched may not refuse
  await window.evaluate(() => location.reload())
  await window.waitForTimeout(500)
  expect(await search.inputValue()).toBe('留下')

  await importWindow.evaluate((key) => localStorage.removeItem(key), running)
  await soon(() => busy.count()).toBe(0)
  await window.reload()
  await soon(() => search.inputValue()).toBe('')
  expect(windows().filter((hash) => hash === '#/import')).toHaveLength(1)
})

test('the export page lies over the content and takes a folder that can be written to', async () => {
  const { window, folder } = client
  client.importsInOwnWindow()
  const photos = join(folder, 'photos')
  mkdirSync(photos)
  await client.enter('店长', '/derivedRecord')
  const exportPage = window.frameLocator('#wb')
  await exportPage.getByRole('button', { name: '修改下载目录' }).click()
  await window.getByRole('textbox', { name: '路径' }).fill(photos)
  await window.getByRole('button', { name: '确定' }).click()
  await soon(() => exportPage.getByRole('status').innerText()).toBe(photos)
  expect(readdirSync(photos)).toEqual([])

  await window.getByRole('link', { name: '首页' }).click()
  await soon(() => window.locator('#wb').isVisible()).toBe(false)
})
