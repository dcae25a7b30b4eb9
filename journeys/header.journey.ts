import { afterAll, beforeAll, expect, test } from 'vitest'
import { startClient } from './client'

let client: Awaited<ReturnType<typeof startClient>>
beforeAll(async () => {
  client = await startClient({ port: 27_500 })
}, 60_000)
afterAll(() => client?.stop())

async function choose(entry: string) {
  await client.window.getByRole('button', { name: '账户菜单' }).click()
  await client.window.getByRole('menuitem', { name: entry }).click()
}

test('a manager moves to the other store and signs out', async () => {
  const { window } = client
  await client.enter('店长', '/home')
  await choose('切换门店')
  await window.getByText('晨光婚纱摄影城西店').click()
  await window.getByRole('button', { name: '确定' }).click()
  await window.getByRole('button', { name: '账户菜单' }).getByText('晨光婚纱摄影城西店').waitFor()

  await choose('退出登录')
  await window.getByRole('button', { name: '确定' }).click()
  await window.waitForURL('**/#/login')
  expect(await window.evaluate(() => localStorage.getItem('userinfo'))).toBeNull()
})

test('the receptionist has no store settings; a refused password change keeps what was typed', async () => {
  const { window, told } = client
  await client.enter('前台', '/home')
  await window.getByRole('button', { name: '账户菜单' }).click()
  await window.getByRole('menuitem', { name: '操作日志' }).waitFor()
  expect(await window.getByRole('menuitem', { name: '门店设置' }).count()).toBe(0)

  await window.getByRole('menuitem', { name: '修改密码' }).click()
  await window.getByLabel('原密码').fill('mistyped')
  await window.getByLabel('新密码', { exact: true }).fill('studio-2027')
  await window.getByLabel('确认新密码').fill('studio-2027')
  await window.getByRole('button', { name: '获取验证码' }).click()
  await expect.poll(() => told.join()).toContain('短信验证码')
  await window.getByLabel('短信验证码').fill(/：(\d{6})/.exec(told.at(-1)!)![1]!)
  const confirm = window.getByRole('button', { name: '确定' })
  await confirm.click()
  await window.getByText('原密码错误').waitFor()
  expect(await window.getByLabel('确认新密码').inputValue()).toBe('studio-2027')

  await window.getByLabel('原密码').fill('demo2026')
  await confirm.click()
  await window.getByText('修改成功,请重新登录').waitFor()
  await window.waitForURL('**/#/login')
})

test('reminders arrive again after the connection was lost', async () => {
  const { window } = client
  await client.enter('店长', '/home')
  await window.getByRole('button', { name: '提醒', exact: true }).waitFor()
  await client.withoutServers(() => window.getByRole('button', { name: '提醒，连接已断开' }).waitFor())
  await window.getByRole('button', { name: '提醒', exact: true }).waitFor()
  client.remind()
  const notice = window.getByRole('alert').filter({ hasText: '备注提醒' })
  await notice.getByRole('button', { name: '已读' }).click()
  await notice.waitFor({ state: 'detached' })
})
