import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { openClient } from './harness'

/** The sign-in of a fresh client, with the words that a user has for it. */
async function openSignIn({ expectedErrors }: { expectedErrors?: RegExp } = {}) {
  const { page, context, told, host } = await openClient({ route: '#/login', expectedErrors })
  const field = (label: string) => page.getByLabel(label, { exact: true })
  const press = (name: string | RegExp) => page.getByRole('button', { name }).click()
  const sees = (text: string) => page.getByText(text).last().waitFor()

  async function codeFor(phone: string) {
    await press('获取验证码')
    await sees('发送成功')
    return told.findLast((line) => line.includes(phone))!.match(/：(\d{6})/)![1]!
  }
  return { page, context, host, field, press, sees, codeFor }
}

const arrivesAt = (page: Page, route: string) => page.waitForURL(`**/#${route}`)

test('a morning: a slip, a lost connection, the choice of a store, and the same store the next day', async () => {
  const { page, host, field, press, sees } = await openSignIn({ expectedErrors: /ERR_INTERNET_DISCONNECTED/ })
  await field('账号').fill('13800000001')
  await field('密码').fill('demo2025')
  await page.keyboard.press('Enter')
  await sees('账号或密码错误')
  await field('密码').fill('demo2026')
  await page.route('**/user/login', (route) => route.abort('internetdisconnected'))
  await page.keyboard.press('Enter')
  await sees('网络连接失败，请检查网络后重试')
  await page.unroute('**/user/login')
  await page.keyboard.press('Enter')
  await arrivesAt(page, '/storeChoice')
  await press('晨光婚纱摄影城西店')
  await arrivesAt(page, '/home')

  await page.goto(`${host.address}#/login`)
  await field('账号').fill('13800000001')
  await field('密码').fill('demo2026')
  await page.getByText('进入上次门店：晨光婚纱摄影城西店').click()
  await press(/^登录$/)
  await arrivesAt(page, '/home')
  await sees('晨光婚纱摄影城西店')
})

test('a code by text message', async () => {
  const { page, field, press, codeFor } = await openSignIn()
  await page.getByRole('tab', { name: '验证码登录' }).click()
  await field('手机号').fill('13800000002')
  await field('短信验证码').fill(await codeFor('13800000002'))
  await press(/^登录$/)
  await arrivesAt(page, '/home')
})

test.each(['微信扫码', '钉钉扫码'])('%s, first with a phone that has no account', async (method) => {
  const { page, press, sees } = await openSignIn()
  await press(method)
  const service = page.frameLocator(`iframe[title=${method}]`)
  await service.getByRole('link', { name: '未绑定账号' }).click()
  await sees('暂无绑定账号，请先注册')
  await service.getByRole('link', { name: '慧敏' }).click()
  await arrivesAt(page, '/home')
})

test('a free sign-up, and a new password for the account it made', async () => {
  const { page, field, press, sees, codeFor } = await openSignIn()
  const phone = '13911112222'
  await press('免费注册')
  await field('企业/账号名称').fill('小满摄影')
  await field('手机号').fill(phone)
  await field('短信验证码').fill(await codeFor(phone))
  await page.getByRole('combobox', { name: '经营行业' }).click()
  await page.getByRole('option', { name: '儿童' }).click()
  await page.getByPlaceholder('请选择省 / 市 / 区县').click()
  for (const region of ['浙江省', '杭州市', '西湖区']) await page.getByRole('menuitem', { name: region }).click()
  await page.getByText('我已阅读并同意').click()
  await press(/^注册$/)
  await press('确定')

  await press('忘记密码')
  await field('手机号').fill(phone)
  await field('短信验证码').fill(await codeFor(phone))
  await field('新密码').fill('xiaoman1')
  await field('再次输入新密码').fill('xiaoman1')
  await press('重置密码')
  await sees('重置成功，请重新登录')

  await field('账号').fill(phone)
  await field('密码').fill('xiaoman1')
  await press(/^登录$/)
  await arrivesAt(page, '/storeChoice')
  await press(/小满摄影.*门店/)
  await arrivesAt(page, '/home')
})

test('an account of the early-access client is led there, in a window of its own', async () => {
  const { page, context, field, press, sees } = await openSignIn()
  await field('账号').fill('13800000099')
  await field('密码').fill('demo2026')
  const opened = context.waitForEvent('page')
  await press(/^登录$/)
  await sees('请至抢先版页面登录')
  const beside = await opened
  await beside.waitForURL('**/sorvane_manage_micro/#/login')
  await beside.getByText('抢先版网页客户端').waitFor()
  await page.getByText('请至抢先版页面登录').waitFor({ state: 'hidden' })
})
