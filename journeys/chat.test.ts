import { expect, test } from 'vitest'
import { openClient } from './harness'

test('staff and the customer service write to each other, through a lost connection and a reload', async () => {
  const { page, openFor, breakChats } = await openClient({ as: '店长', in: 'browser', route: '#/chatPage' })
  const agent = await openFor('平台运营')
  const own = page.getByRole('log')
  const say = async (text: string) => {
    await page.getByLabel('消息', { exact: true }).fill(text)
    await page.keyboard.press('Enter')
  }

  await expect.poll(() => page.getByText('正在连接').count(), { timeout: 20_000 }).toBe(0)
  await say('新来的摄影师怎么开权限？<b>急</b>')
  await agent.getByRole('button', { name: '在线客服，有新消息' }).click()
  await agent.getByRole('button', { name: '周慧敏' }).click()
  const theirs = agent.getByRole('log')
  await theirs.getByText('新来的摄影师怎么开权限？<b>急</b>').waitFor()
  await agent.getByRole('button', { name: '表情' }).click()
  await agent.getByRole('button', { name: '[微笑]' }).click()
  // a half-written answer waits where it was left
  const window = agent.getByRole('region', { name: '在线客服' })
  await window.getByRole('button', { name: '关闭' }).click()
  await agent.getByRole('button', { name: '在线客服' }).click()
  await agent.getByLabel('消息', { exact: true }).press('End')
  await agent.keyboard.type('在组织管理里加角色 a&b')
  await agent.keyboard.press('Shift+Enter')
  await agent.keyboard.type('再重新登录')
  await agent.keyboard.press('Enter')
  await theirs.getByText('🙂').waitFor()
  await own.getByText('[微笑]在组织管理里加角色 a&b 再重新登录').waitFor()

  breakChats()
  await page.getByText('连接已断开').waitFor()
  await expect.poll(() => page.getByText('连接已断开').count(), { timeout: 10_000 }).toBe(0)
  await say('好的，谢谢')
  await theirs.getByText('好的，谢谢').waitFor()
  expect(await own.getByText('好的，谢谢').count()).toBe(1)

  await page.reload()
  await page.getByRole('button', { name: '获取历史消息' }).click()
  await own.locator('.own').getByText('好的，谢谢').waitFor()
  expect(await own.getByText('[微笑]').count()).toBe(1)
  expect(await own.locator('.own').getByText('[微笑]').count()).toBe(0)
})

test('a customer service that is named after the client was opened gets what is written', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/chatPage' })
  await page.evaluate(() => {
    const { service: _, ...user } = JSON.parse(localStorage.getItem('userinfo')!) as Record<string, unknown>
    localStorage.setItem('userinfo', JSON.stringify(user))
  })
  await page.reload()
  await page.getByText('还没有为您安排专属客服').waitFor()
  await page.locator('iframe[title=在线客服]').waitFor({ state: 'attached' })
  await page.evaluate(() => (location.hash = '#/home')) // brings the user's record up to date
  await expect.poll(() => page.evaluate(() => localStorage.getItem('userinfo'))).toContain('serverId')
  await page.goBack()
  await page.getByLabel('消息', { exact: true }).fill('在吗')
  await page.keyboard.press('Enter')
  await expect.poll(() => records.collection('chatMessages').where({ text: '在吗' })).toMatchObject([{ to: 'service' }])
})
