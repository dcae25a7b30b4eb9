import type { BrowserContext, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { demoAccounts, demoPassword } from '../peers/common/organisation/records'
import { openClient } from './harness'
import { userOf } from './user'

const soon = <T>(read: () => T) => expect.poll(read, { timeout: 20_000 })

/** Another window of the client. */
async function openWindow(context: BrowserContext, page: Page, route: string, name = 'second') {
  const opened = context.waitForEvent('page')
  await page.evaluate((order) => window.desktopHost!.openWindow(order), { route, name })
  return opened
}

async function signOut(page: Page) {
  const { press, pressInBox } = await userOf(page)
  await press('账户菜单')
  await page.getByRole('menuitem', { name: '退出登录' }).click()
  await pressInBox('确定')
  await page.waitForURL('**/#/login')
}

async function signIn(page: Page, role: string) {
  const { type, press } = await userOf(page)
  await type('账号', demoAccounts.find((demo) => demo.role === role)!.account)
  await type('密码', demoPassword)
  await press('登录')
  await page.getByRole('button', { name: '晨光儿童摄影湖滨店' }).click()
  await page.waitForURL('**/#/home')
}

const account = (page: Page) => page.getByRole('button', { name: '账户菜单' })

test('whoever signs out is signed out in every window, and nothing of them is there for the next one', async () => {
  const { page, context, user, records } = await openClient({
    as: '店长',
    route: '#/home',
    beyond: ['user/logout'],
  })
  const second = await openWindow(context, page, '#/administratorlist')
  await second.getByRole('main').getByText(user!.clerkName).first().waitFor()

  await signOut(page)
  await second.waitForURL('**/#/login')
  await second.getByText('账号登录').waitFor()
  expect(records.collection('sessions').where({ token: user!.erpToken })).toEqual([])

  await signIn(page, '前台')
  await second.waitForURL('**/#/home')
  await account(second).getByText('林晓棠').waitFor()
  await soon(() => second.getByRole('navigation', { name: '菜单' }).innerText()).not.toContain('组织')
  expect(await second.locator('body').innerText()).not.toContain(user!.clerkName)
  const rules = (window: Page) => window.evaluate(() => document.head.textContent)
  await soon(() => rules(second)).toContain(
    await page.evaluate(() => localStorage.getItem('permissionCss')!.slice(7, -8)),
  )

  // those of both steps, the sign-in and the choice of a store
  const tokens = () =>
    records
      .collection('sessions')
      .where({ clerkId: 2 })
      .map(({ token }) => token)
  const opened = tokens()
  expect(opened).toHaveLength(2)
  await signOut(page)
  await soon(() => tokens().filter((token) => opened.includes(token))).toEqual([])
})

test('another store is that of every window, also where the service goes on with the same token', async () => {
  const { page, context } = await openClient({ as: '店长', route: '#/home' })
  const second = await openWindow(context, page, '#/orderManage')
  await account(second).getByText('晨光儿童摄影湖滨店').waitFor()
  await context.route(/switchBusiness|refreshUserInfo/, async (route) => {
    const response = await route.fetch()
    const { data, ...reply } = (await response.json()) as { data: object }
    const there = { storeId: 2, storeName: '晨光婚纱摄影城西店', erpToken: undefined }
    await route.fulfill({ response, json: { ...reply, data: { ...data, ...there } } })
  })
  await account(page).click()
  await page.getByRole('menuitem', { name: '切换门店' }).click()
  await page.getByText('晨光婚纱摄影城西店').click()
  await page.getByRole('button', { name: '确定' }).click()
  await account(second).getByText('晨光婚纱摄影城西店').waitFor()
})

test('work that another window hasn’t saved waits for its owner, and for nobody else', async () => {
  const { page, context } = await openClient({ as: '店长', route: '#/home' })
  for (const next of ['店长', '前台']) {
    const second = await openWindow(context, page, '#/productLine/modificationProduct/1', next)
    const name = (await userOf(second)).field('套系名称')
    await soon(() => name.inputValue()).not.toBe('')
    await name.fill('还没有保存的名字')
    await signOut(page)
    await second.getByText('未保存的内容还在').waitFor()
    await signIn(page, next)
    if (next === '店长') await soon(() => name.inputValue()).toBe('还没有保存的名字')
    else await account(second).getByText('林晓棠').waitFor()
    expect(await name.count()).toBe(next === '店长' ? 1 : 0)
    await second.close()
  }
})

test('a browser that has lost its last minute brings nobody back', async () => {
  const { page } = await openClient({ as: '店长', route: '#/home' })
  await account(page).waitFor()
  const written = await page.evaluate(() => Object.fromEntries(Object.entries(localStorage)))
  await signOut(page)
  await page.evaluate((values) => {
    localStorage.clear()
    Object.assign(localStorage, values)
    location.hash = '#/home'
    location.reload()
  }, written)
  await page.waitForURL('**/#/login')
  await page.getByText('账号登录').waitFor()
  expect(await page.evaluate(() => localStorage.getItem('erpToken'))).toBeNull()
})
