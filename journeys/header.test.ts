import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'

async function choose(page: Page, entry: string) {
  await page.getByRole('button', { name: '账户菜单' }).click()
  await page.getByRole('menuitem', { name: entry }).click()
}

test('a manager moves to the other store and signs out', async () => {
  const { page } = await openClient({ as: '店长', in: 'browser', route: '#/home' })
  await choose(page, '切换门店')
  await page.getByText('晨光婚纱摄影城西店').click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '账户菜单' }).getByText('晨光婚纱摄影城西店').waitFor()

  await choose(page, '退出登录')
  await page.getByRole('button', { name: '确定' }).click()
  await page.waitForURL('**/#/login')
  expect(await page.evaluate(() => localStorage.getItem('userinfo'))).toBeNull()
})

test('the receptionist has no store settings; a refused password change keeps what was typed', async () => {
  const { page, told } = await openClient({ as: '前台', in: 'browser', route: '#/home' })
  await page.getByRole('button', { name: '账户菜单' }).click()
  await page.getByRole('menuitem', { name: '操作日志' }).waitFor()
  expect(await page.getByRole('menuitem', { name: '门店设置' }).count()).toBe(0)

  await page.getByRole('menuitem', { name: '修改密码' }).click()
  await page.getByLabel('原密码').fill('mistyped')
  await page.getByLabel('新密码', { exact: true }).fill('studio-2027')
  await page.getByLabel('确认新密码').fill('studio-2027')
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect.poll(() => told.join()).toContain('短信验证码')
  await page.getByLabel('短信验证码').fill(/：(\d{6})/.exec(told.at(-1)!)![1]!)
  const confirm = page.getByRole('button', { name: '确定' })
  await confirm.click()
  await page.getByText('原密码错误').waitFor()
  expect(await page.getByLabel('确认新密码').inputValue()).toBe('studio-2027')

  await page.getByLabel('原密码').fill('demo2026')
  await confirm.click()
  await page.getByText('修改成功,请重新登录').waitFor()
  await page.waitForURL('**/#/login')
})

test('reminders arrive again after the connection was lost', async () => {
  const { page, remind, withoutServers } = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/home',
    expectedErrors: /502|Network Error|ERR_(CONNECTION|SOCKET)_/,
  })
  await page.getByRole('button', { name: '提醒', exact: true }).waitFor()
  await withoutServers(() => page.getByRole('button', { name: '提醒，连接已断开' }).waitFor())
  await page.getByRole('button', { name: '提醒', exact: true }).waitFor()
  remind()
  const notice = page.getByRole('alert').filter({ hasText: '备注提醒' })
  await notice.getByRole('button', { name: '已读' }).click()
  await notice.waitFor({ state: 'detached' })
})

test('who did what: the operation log by a colleague, without a mouse', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/productList' })
  const entries = records.collection('operationLog').where({ storeId: 1 })
  await page.getByRole('button', { name: '账户菜单' }).press('Enter')
  await page.getByRole('menuitem', { name: '操作日志' }).press('Enter')
  const log = page.getByRole('dialog', { name: '操作日志' })
  await log.getByText(`共 ${entries.length} 条`).waitFor()
  expect(await log.evaluate((dialog) => dialog.contains(document.activeElement)), 'focus in the dialog').toBe(true)

  await log.getByPlaceholder('操作人').press('Enter')
  const search = page.getByPlaceholder('搜索')
  await expect.poll(() => search.evaluate((field) => field === document.activeElement)).toBe(true)
  await page.keyboard.type('何嘉树')
  await page.getByRole('button', { name: '何嘉树' }).press('Enter')
  await page.getByRole('button', { name: '确定' }).press('Enter')
  await log.getByRole('button', { name: '查询' }).press('Enter')
  const own = entries.filter(({ clerkName }) => clerkName === '何嘉树')
  await log.getByText(`共 ${own.length} 条`).waitFor()
  await page.keyboard.press('Escape')
  await log.waitFor({ state: 'hidden' })
})
