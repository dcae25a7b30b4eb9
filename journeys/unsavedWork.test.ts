import { expect, test } from 'vitest'
import { demoAccounts, demoPassword } from '../peers/common/organisation/records'
import { openClient } from './harness'
import { userOf } from './user'

const editing = '#/productLine/modificationProduct/1'
const typed = '还没有保存的名字'
const question = '修改尚未保存, 确定离开?'
const soon = <T>(read: () => T) => expect.poll(read, { timeout: 20_000 })

async function typeIntoPackage(route: string, place?: 'browser') {
  const client = await openClient({ as: '店长', route, in: place })
  const { page, records } = client
  const user = await userOf(page)
  const name = user.field('套系名称')
  await name.waitFor()
  await page.locator('.editor-page .el-loading-mask').first().waitFor({ state: 'hidden' })
  await name.click() // only a page that was touched may hold its window
  await name.fill(typed)

  return {
    ...client,
    ...user,
    name,
    async answer(button: string) {
      await page.getByText(question).waitFor()
      await user.pressInBox(button)
      await page.getByText(question).waitFor({ state: 'hidden' })
    },
    async fromAccountMenu(item: string) {
      await user.press('账户菜单')
      await page.getByRole('menuitem', { name: item }).click()
    },
    endSessions() {
      for (const { id } of records.collection('sessions').all()) records.collection('sessions').remove(id)
    },
    async signIn(role: string) {
      await user.type('账号', demoAccounts.find((demo) => demo.role === role)!.account)
      await user.type('密码', demoPassword)
      await user.press('登录')
    },
  }
}

test('every way out of a changed package asks first, and whoever stays finds it as it was', async () => {
  const { page, records, name, answer, fromAccountMenu, press, pressInBox, dialog } = await typeIntoPackage(editing)
  const closeWindow = () => page.evaluate(() => void window.desktopHost!.closeWindow())
  const sessions = records.collection('sessions').all().length

  for (const leave of [() => press('返回'), () => page.keyboard.press('F5'), closeWindow]) {
    await leave()
    await answer('取消')
  }
  await fromAccountMenu('切换门店')
  await dialog('切换门店').getByText('城西店').click()
  await press('确定')
  await answer('取消')
  await press('取消', dialog('切换门店'))
  expect(records.collection('sessions').all()).toHaveLength(sessions)

  await fromAccountMenu('门店设置')
  await press('保存', dialog('门店设置'))
  await answer('取消')
  await page.keyboard.press('Escape')

  await fromAccountMenu('退出登录')
  await pressInBox('确定')
  await answer('取消')
  expect(await name.inputValue()).toBe(typed)

  // as from the browser's own menu; by script, because the browser driver waits for the page that was refused
  const reloaded = page.waitForEvent('load')
  await page.evaluate(() => {
    setInterval(() => document.querySelector<HTMLElement>('.el-message-box .el-button--primary')?.click(), 1000)
    location.reload()
  })
  await reloaded
  await soon(() => name.inputValue()).not.toMatch(new RegExp(`^(${typed})?$`))

  await name.click()
  await name.fill(typed)
  await closeWindow()
  await Promise.all([page.waitForEvent('close'), pressInBox('确定').catch(() => 'the window has gone')])
})

test('"back" answers a question once, and the next order finds its form free', async () => {
  const { page } = await openClient({ as: '店长', route: '#/orderManage' })
  const { press, pressInBox, field } = await userOf(page)
  const orderNum = () => page.locator('main h1, main h2').filter({ hasText: '订单' }).first().innerText()
  const asked = page.getByText(question)
  async function edit(row: number) {
    await page.locator('main tbody tr').filter({ visible: true }).nth(row).click({ button: 'right' })
    await page.getByText('编辑订单', { exact: true }).last().click()
  }
  await edit(0)
  await field('客户姓名').fill('改过的名字')
  const first = await orderNum()
  await press('订单管理', page.locator('header'))
  await press('重置')
  await edit(1)
  for (const back of [1, 2]) {
    if (back === 1) await asked.waitFor()
    await page.evaluate(() => history.back())
    await asked.waitFor({ state: 'hidden' })
  }
  await page.waitForURL(/orderManage/)

  await press('重置')
  await edit(2)
  await asked.waitFor()
  await pressInBox('确定')
  await soon(orderNum).not.toBe(first)
})

test('an ordinary browser asks in its own words', async () => {
  const { page, name } = await typeIntoPackage(editing, 'browser')
  const [asked] = await Promise.all([page.waitForEvent('dialog'), page.close({ runBeforeUnload: true })])
  await asked.dismiss()
  expect(await name.inputValue()).toBe(typed)
})

test('the draft of a new package goes to the store in which it was typed', async () => {
  const { page, records, fromAccountMenu, press, dialog } = await typeIntoPackage('#/productLine/addProduct')
  await fromAccountMenu('切换门店')
  await dialog('切换门店').getByText('城西店').click()
  await Promise.all([page.waitForEvent('load'), press('确定')])
  const drafts = records.collection('packageDrafts').all()
  expect(drafts.filter((draft) => JSON.stringify(draft).includes(typed))).toMatchObject([{ storeId: 1 }])
})

test('after an ended session the user signs in and saves what was typed', async () => {
  const { page, records, name, endSessions, signIn, press, sees } = await typeIntoPackage(editing)
  endSessions()
  await press('保存')
  await sees('登录已失效')
  await page.evaluate(() => history.back())
  await signIn('店长')
  await soon(() => name.inputValue()).toBe(typed)
  await press('保存')
  await sees('修改成功')
  expect(records.collection('packages').find(1)).toMatchObject({ seryName: typed })
})

test('whoever signs in after somebody else’s ended session inherits no work, no tab and no right', async () => {
  const { page, name, endSessions, signIn, press, sees, type, answer } = await typeIntoPackage(editing)
  await press('返回')
  await answer('确定')
  await page.getByRole('tab', { name: '套系管理' }).waitFor()
  await page.evaluate((hash) => (location.hash = hash), editing)
  await soon(() => name.inputValue()).not.toBe('')
  await type('套系名称', typed)
  endSessions()
  await press('保存')
  await sees('未保存的内容还在')
  await signIn('前台')
  await page.waitForURL(/storeChoice/)
  await page.evaluate(() => (location.hash = '#/editionManage'))
  await soon(() => page.locator('header').getByRole('tab').allInnerTexts()).toEqual(['版本更新'])
  await press('账户菜单')
  await page.getByRole('menuitem', { name: '退出登录' }).waitFor()
  expect(await page.getByRole('menuitem', { name: '门店设置' }).count()).toBe(0)
})
