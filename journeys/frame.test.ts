import { mkdirSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { settingsOf } from '../peers/common/organisation/storeSettings'
import type { Records } from '../peers/kernel/records'
import { openClient } from './harness'
import { addToMenu } from './menu'

const dist = '.cache/pages/frame'

const addStandIns = (records: Records) =>
  addToMenu(records, '演示', { 订单管理: '/standInOrders', 取件管理: '/standInPickUp', 营业日报: '/standInReport' })

/** In the store of the demo manager. */
function importInOwnWindow(records: Records) {
  const { id } = settingsOf(records, 1)
  records.collection('storeSettings').patch(id, { isLocalCompress: 1 })
}

/** Checks until it is so. */
const soon = <T>(read: () => T) => expect.poll(read, { timeout: 20_000 })

test('a day between screens: tabs, a reload and the narrow menu', async () => {
  const { page } = await openClient({ as: '店长', route: '#/home', dist, prepare: addStandIns })
  const menu = page.getByRole('navigation', { name: '菜单' })
  const tabs = page.getByRole('tab')
  const marked = menu.locator('[aria-current=page]')
  const search = page.getByPlaceholder('订单号、姓名、手机号')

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

  await page.reload()
  await soon(() => tabs.allInnerTexts()).toEqual(['订单管理'])
  await menu.getByRole('button', { name: '演示' }).click()
  expect(await marked.allInnerTexts()).toEqual(['订单管理'])

  const width = async () => (await page.getByRole('main').boundingBox())!.width
  const wide = await width()
  await page.getByRole('button', { name: '收起菜单' }).click()
  expect(await width()).toBeGreaterThan(wide)
  await menu.getByRole('button', { name: '演示' }).focus()
  await page.keyboard.press('Enter')
  await page.getByRole('menuitem', { name: '取件管理' }).press('Enter')
  await soon(() => tabs.allInnerTexts()).toEqual(['订单管理', '取件管理'])

  // "back" closes a dialog first and leaves the screen only then
  const dialog = page.getByRole('dialog', { name: '操作日志' })
  const active = page.getByRole('tab', { selected: true })
  await page.getByRole('button', { name: '账户菜单' }).click()
  await page.getByRole('menuitem', { name: '操作日志' }).click()
  await dialog.waitFor()
  await page.evaluate(() => history.back())
  await dialog.waitFor({ state: 'hidden' })
  expect(await active.innerText()).toBe('取件管理')
  await page.evaluate(() => history.back())
  await soon(() => active.innerText()).toBe('订单管理')

  await tabs.getByText('取件管理').locator('.is-icon-close').click()
  await tabs.getByText('订单管理').locator('.is-icon-close').click()
  await soon(() => page.url()).toMatch(/#\/home$/)
})

test('the import window opens once and keeps the main window while it works', async () => {
  const { page, context, user } = await openClient({
    as: '店长',
    route: '#/standInOrders',
    prepare: importInOwnWindow,
    dist,
  })
  const importWindows = () => context.pages().filter((window) => window.url().endsWith('#/import'))
  await soon(() => importWindows().length).toBe(1)
  const importWindow = importWindows()[0]!
  await importWindow.getByText('导入').waitFor()
  const running = `${user!.storeId}_${user!.clerkId}-import`
  await importWindow.evaluate((key) => localStorage.setItem(key, '1'), running)
  const busy = page.getByTitle('正在导入')
  await busy.waitFor()

  const search = page.getByPlaceholder('订单号、姓名、手机号')
  await search.fill('留下') // a page that nobody has touched may not refuse
  await page.evaluate(() => location.reload())
  await page.waitForTimeout(500)
  expect(await search.inputValue()).toBe('留下')

  await importWindow.evaluate((key) => localStorage.removeItem(key), running)
  await soon(() => busy.count()).toBe(0)
  await page.reload()
  await soon(() => search.inputValue()).toBe('')
  expect(importWindows()).toHaveLength(1)
})

test('the export page lies over the content and takes a folder that can be written to', async () => {
  const { page, folder } = await openClient({
    as: '店长',
    route: '#/derivedRecord',
    prepare: importInOwnWindow,
    dist,
  })
  const photos = join(folder, 'photos')
  mkdirSync(photos)
  const exportPage = page.frameLocator('#wb')
  await exportPage.getByRole('button', { name: '修改下载目录' }).click()
  await page.getByRole('textbox', { name: '路径' }).fill(photos)
  await page.getByRole('button', { name: '确定' }).click()
  await soon(() => exportPage.getByRole('status').innerText()).toBe(photos)
  expect(readdirSync(photos)).toEqual([])

  await page.getByRole('link', { name: '首页' }).click()
  await soon(() => page.locator('#wb').isVisible()).toBe(false)
})
