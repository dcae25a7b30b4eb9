import { expect, test } from 'vitest'
import { openClient } from './harness'

test('WeChat and DingTalk are bound to the account, but not an identity of somebody else', async () => {
  const { page, records } = await openClient({ as: '前台', route: '#/home' })
  // a colleague gave her phone back
  const [old] = records.collection('identities').where({ clerkId: 2, service: 'wei' })
  records.collection('identities').patch(old!.id, { clerkId: 0 })

  await page.getByRole('button', { name: '账户菜单' }).click()
  await page.getByText('账号设置').click()
  const bind = async (service: string, phone: string) => {
    await page.locator('.line', { hasText: service }).getByText('去绑定').click()
    await page.frameLocator(`iframe[title=${service}扫码]`).getByRole('link', { name: phone, exact: true }).click()
  }
  // the messages are gone after a second
  const sees = (text: string) => page.getByText(text).waitFor()
  await Promise.all([sees('周慧敏已绑定其他账号'), bind('钉钉', '周慧敏')])
  await page.getByRole('button', { name: '关闭', exact: true }).click()
  await Promise.all([sees('绑定成功'), bind('钉钉', '新来的小伙伴（未绑定账号）')])
  await bind('微信', '晓棠不加班（未绑定账号）')
  await expect.poll(() => page.getByText('已绑定', { exact: true }).count()).toBe(2)

  await page.getByRole('button', { name: '保存', exact: true }).click()
  await page.waitForURL('**/#/home')
})

test('an account of the marketing service is bound, and the user is back where they were', async () => {
  const { page } = await openClient({ as: '前台', route: '#/editionManage' })
  await page.getByRole('button', { name: '系统' }).click()
  await page.getByText('营销账号').click()
  const field = (name: string) => page.getByRole('textbox', { name, exact: true })
  await field('账号').fill('13800000003')
  await field('密码').fill('demo2025')
  await page.keyboard.press('Enter')
  await page.getByText('账号或密码不正确').waitFor()
  await page.getByRole('button', { name: '确定' }).click()

  await field('密码').fill('demo2026')
  const kept = (key: string) => page.evaluate((name) => localStorage.getItem(name), key)
  const before = await kept('marketToken')
  await page.getByRole('button', { name: '提交' }).click()
  await page.waitForURL('**/#/editionManage')
  const token = await kept('marketToken')
  expect(token).not.toBe(before)
  expect([await kept('lb'), await kept('manage')]).toEqual([token, '1'])
  expect(await page.evaluate(() => document.cookie)).toContain(`token=${token}`)
})
