import type { BrowserContext, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { Records } from '../peers/kernel/records'
import { openClient, type JourneyOptions } from './harness'
import { userOf } from './user'

/** The studio does what the next requests to this path ask for, but the connection ends before it has answered. */
async function loseAnswers(context: BrowserContext, path: string, times: number) {
  const state = { sent: 0 }
  await context.route(
    ({ pathname }) => pathname.endsWith(path),
    async (route) => {
      if (++state.sent > times) return route.continue()
      await route.fetch()
      await route.abort('connectionreset')
    },
  )
  return state
}

interface Save extends Pick<JourneyOptions, 'as' | 'route'> {
  path: string
  /** Up to the save. */
  fill: (user: Awaited<ReturnType<typeof userOf>>, page: Page) => Promise<unknown>
  button: string
  count: (records: Records) => number
  /** The page can look it up by itself. */
  isFound?: boolean
}

const saves: Record<string, Save> = {
  'a membership order': {
    as: '平台运营',
    route: '#/vipOrderList',
    path: '/manager/order/save',
    async fill({ press, choose, type }) {
      await press('添加订单')
      await choose('门店名称', '湖滨')
      await choose('VIP等级', '普通VIP')
      await choose('订单类型', '续费vip')
      await type('支付时间', '2026-05-01 10:00:00')
    },
    button: '保存',
    count: ({ collection }) => collection('vipOrders').all().length,
  },
  'a payment': {
    as: '前台',
    route: '#/theGuestPayment',
    path: '/beforePayment',
    async fill({ press, choose, type, rowOf }) {
      await press('前期收款', rowOf('1/1'))
      await choose('收款类别', '订单定金')
      await type('收款金额', '12')
      await choose('支付方式', '现金')
    },
    button: '确认收款',
    count: ({ collection }) => collection('flows').all().length,
    isFound: true,
  },
  'an order': {
    as: '前台',
    route: '#/billing',
    path: '/insertOrder',
    async fill({ choose, type }, page) {
      await page.locator('.form-page form').waitFor()
      await page.locator('.form-page > .el-loading-mask').waitFor({ state: 'hidden' })
      await type('客户电话', '13900001111')
      await type('客户姓名', '林晚')
      await choose('套系名称', '三次成长记录')
    },
    button: '保存订单',
    count: ({ collection }) => collection('orders').all().length,
    isFound: true,
  },
}

async function fillAndLose(save: Save, { keepsKeys, times }: { keepsKeys: boolean; times: number }) {
  const { page, context, records } = await openClient({
    as: save.as,
    in: 'browser',
    route: save.route,
    expectedErrors: /ERR_CONNECTION_RESET|Network Error/,
    keepsKeys,
  })
  page.setDefaultTimeout(90_000)
  const user = await userOf(page)
  const before = save.count(records)
  await save.fill(user, page)
  const requests = await loseAnswers(context, save.path, times)
  await user.press(save.button)
  return { ...user, page, requests, added: () => save.count(records) - before }
}

test.each(Object.entries(saves))('%s is saved once, however often its answer gets lost', async (_, save) => {
  const { page, press, requests, added } = await fillAndLose(save, { keepsKeys: true, times: 2 })
  await page.getByText('没有收到服务器的回应').first().waitFor()
  await press(save.button)
  await expect.poll(() => requests.sent).toBe(3)
  await page.waitForLoadState('networkidle')
  expect(added()).toBe(1)
})

test.each(Object.entries(saves))('%s is not sent again to a service that would save it twice', async (_, save) => {
  const { page, press, pressInBox, requests, added } = await fillAndLose(save, { keepsKeys: false, times: 1 })
  if (save.isFound) {
    await expect.poll(added).toBe(1)
    await expect.poll(() => page.locator('button.is-loading').count()).toBe(0)
    expect(await page.getByText('请先核对').count()).toBe(0)
  } else {
    await page.getByText('请先核对，再决定是否重新保存').waitFor()
    await press(save.button)
    await page.getByText('确定还要再次保存吗').waitFor()
    await pressInBox('取消')
  }
  expect([requests.sent, added()]).toEqual([1, 1])
})
