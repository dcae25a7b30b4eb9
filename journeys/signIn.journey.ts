import { afterAll, beforeAll, beforeEach, test } from 'vitest'
import { startClient } from './client'

let client: Awaited<ReturnType<typeof startClient>>
beforeAll(async () => {
  client = await startClient({ port: 27_410 })
}, 60_000)
afterAll(() => client?.stop())

/** Starts as someone who sits down at a computer on which nobody is signed in. */
beforeEach(async () => {
  const { window, address } = client
  await window.evaluate(() => localStorage.clear())
  await window.goto(`${address}#/login`)
  await window.reload()
})

const field = (label: string) => client.window.getByLabel(label, { exact: true })
const press = (name: string) => client.window.getByRole('button', { name }).click()
const sees = (text: string) => client.window.getByText(text).last().waitFor()
const arrivesAt = (route: string) => client.window.waitForURL(`**/#${route}`)

async function codeFor(phone: string) {
  await press('获取验证码')
  await sees('发送成功')
  return client.told.findLast((line) => line.includes(phone))!.match(/：(\d{6})/)![1]!
}

async function signOut() {
  await client.window.evaluate(() => localStorage.removeItem('userinfo'))
  await client.window.goto(`${client.address}#/login`)
}

test('a morning: a slip, a lost connection, the choice of a store, and the same store the next day', async () => {
  const { window } = client
  await field('账号').fill('13800000001')
  await field('密码').fill('demo2025')
  await window.keyboard.press('Enter')
  await sees('账号或密码错误')
  await field('密码').fill('demo2026')
  await client.withoutServers(async () => {
    await window.keyboard.press('Enter')
    await sees('服务暂时不可用')
  })
  await window.keyboard.press('Enter')
  await arrivesAt('/storeChoice')
  await press('晨光婚纱摄影城西店')
  await arrivesAt('/home')

  await signOut()
  await field('账号').fill('13800000001')
  await field('密码').fill('demo2026')
  await window.getByText('进入上次门店：晨光婚纱摄影城西店').click()
  await press('登 录')
  await arrivesAt('/home')
  await sees('晨光婚纱摄影城西店')
})

test('a code by text message', async () => {
  await client.window.getByRole('tab', { name: '验证码登录' }).click()
  await field('手机号').fill('13800000002')
  await field('短信验证码').fill(await codeFor('13800000002'))
  await press('登 录')
  await arrivesAt('/home')
})

test.each([['微信扫码'], ['钉钉扫码']])('%s, first with a phone that has no account', async (method) => {
  const { window } = client
  await press(method)
  const page = window.frameLocator(`iframe[title=${method}]`)
  await page.getByRole('link', { name: '未绑定账号' }).click()
  await sees('暂无绑定账号，请先注册')
  await page.getByRole('link', { name: '慧敏' }).click()
  await arrivesAt('/home')
})

test('a free sign-up, and a new password for the account it made', async () => {
  const { window } = client
  const phone = '13911112222'
  await press('免费注册')
  await field('企业/账号名称').fill('小满摄影')
  await field('手机号').fill(phone)
  await field('短信验证码').fill(await codeFor(phone))
  await window.getByText('经营行业').click()
  await window.getByRole('option', { name: '儿童' }).click()
  await window.getByPlaceholder('请选择省 / 市 / 区县').click()
  for (const region of ['浙江省', '杭州市', '西湖区']) await window.getByRole('menuitem', { name: region }).click()
  await window.getByText('我已阅读并同意').click()
  await press('注 册')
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
  await press('登 录')
  await arrivesAt('/storeChoice')
  await window.getByRole('button', { name: /小满摄影.*门店/ }).click()
  await arrivesAt('/home')
})

test('an account of the early-access client is led there', async () => {
  await field('账号').fill('13800000099')
  await field('密码').fill('demo2026')
  await press('登 录')
  await sees('请至抢先版页面登录')
  await client.window.waitForURL('**/sorvane_manage_micro/#/login')
  await sees('抢先版网页客户端')
})
