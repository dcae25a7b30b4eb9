import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

/** Requests to this path wait until the test lets them go, or breaks their connection. */
async function holdBack(page: Page, path: string) {
  const waiting: ((isBroken?: boolean) => void)[] = []
  await page.route(
    ({ pathname }) => pathname.endsWith(path),
    async (route) => {
      const isBroken = await new Promise<boolean | undefined>((resolve) => waiting.push(resolve))
      await (isBroken ? route.abort('connectionreset') : route.continue())
    },
  )
  return async (isBroken?: boolean) => {
    await expect.poll(() => waiting.length).toBeGreaterThan(0)
    waiting.shift()!(isBroken)
  }
}

test('what is typed while a form is being saved goes nowhere, and typing goes on where it was after a failure', async () => {
  const { page } = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/productList',
    expectedErrors: /Network Error|CONNECTION_RESET/,
  })
  const { field, rowOf, dialog, cellsOf } = await userOf(page)
  const { keyboard } = page
  const letGo = await holdBack(page, '/product/addProduct')
  await rowOf('便携画架').getByRole('button', { name: '编辑' }).click()
  const price = field('售价', dialog())
  await price.click()
  await keyboard.press('Control+A')
  await keyboard.type('33')
  await keyboard.press('Enter')
  const isHeld = () => price.evaluate((input) => input.closest('[inert]') !== null && document.activeElement !== input)
  await expect.poll(isHeld).toBe(true)
  await keyboard.type('777')
  await keyboard.press('Tab')
  await letGo(true)
  await expect.poll(isHeld).toBe(false)
  await keyboard.type('5')
  expect(await price.inputValue()).toBe('335')

  await dialog().getByRole('button', { name: '确定' }).click()
  await letGo()
  await expect.poll(async () => (await cellsOf('便携画架'))?.售价).toBe('335.00')
  await dialog().waitFor({ state: 'hidden' })
  expect(await page.evaluate(() => document.activeElement?.textContent)).toBe('编辑')
})

test('whoever declines a question that came up at a save goes on typing where they were', async () => {
  const { page } = await openClient({
    as: '前台',
    in: 'browser',
    route: '#/memberList',
    expectedErrors: /Network Error|CONNECTION_RESET/,
  })
  const { press, type, choose, field, sees } = await userOf(page)
  const letGo = await holdBack(page, '/membership/add')
  await press('开新卡')
  await type('姓名', '周敏敏')
  await type('手机号', '13700001111')
  await choose('充值类型', '前期充值')
  await choose('支付方式', '现金')
  await type('充值金额', '100')
  await type('实收金额', '100')
  await page.keyboard.press('Enter')
  await letGo(true)
  await sees('没有收到服务器的回应')
  await page.keyboard.press('Enter')
  await page.getByText('确定还要再次保存吗').waitFor()
  await page.keyboard.press('Escape')
  await expect.poll(() => field('实收金额').evaluate((input) => document.activeElement === input)).toBe(true)
})
