import { expect, test } from 'vitest'
import { addHistory } from '../peers/figures/history'
import { dayAfter, today } from '../peers/kernel/days'
import { openClient } from './harness'
import { userOf } from './user'

test('the boards follow mouse, keys and period, and survive a slow answer and a lost network', async () => {
  const client = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/managementBoards',
    prepare: (records) => records.writeMany(() => addHistory(records)),
    expectedErrors: /Failed to load resource|WebSocket/,
  })
  const { page } = client
  const { press, type } = await userOf(page)
  const chart = (title: string) => page.getByRole('region', { name: title, exact: true })
  const bars = (title: string) => chart(title).locator('svg path[fill="#8bc048"]')

  await page.getByText('总业绩').waitFor()
  const [beneath, typed] = [0, 1].map((place) => page.locator('.el-cascader').last().locator('input').nth(place))
  await typed!.fill('查无此人')
  await typed!.press('Tab')
  expect(await typed!.inputValue()).toBe('查无此人')
  expect(await beneath!.evaluate((field) => getComputedStyle(field, '::placeholder').color)).toBe('rgba(0, 0, 0, 0)')
  await typed!.fill('')
  await press('业绩看板')
  await type('开始日期', dayAfter(-400))
  await type('结束日期', today())
  await page.keyboard.press('Enter')
  await chart('前期收款').getByText('订单尾款').waitFor()
  await chart('按前中后').getByText('会员收入').waitFor()
  await bars('按前中后').last().waitFor()
  await page.waitForTimeout(300) // until the bars have grown
  const names = await chart('按前中后').locator('svg text').allTextContents()
  await bars('按前中后').nth(names.indexOf('后期收款')).click()
  await chart('后期收款').getByText('加挑收款').waitFor()

  await press('渠道')
  await bars('按渠道').last().waitFor()
  const second = (await chart('按渠道').locator('svg text').allTextContents())[1]!
  await chart('按渠道').getByRole('application').focus()
  for (const key of ['ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key)
  await chart(second).waitFor()

  let answer!: () => void
  const late = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/getIncomeRatio', async (route) => {
    await late
    await route.continue().catch(() => {}) // the page may have given it up
  })
  await press('支付方式')
  await press('客资看板')
  await chart('按部门').getByText('门市部').waitFor()
  answer()
  await page.waitForLoadState('networkidle')
  expect(await page.getByText('业绩合计').count()).toBe(0)

  await client.withoutServers(async () => {
    await press('上月')
    await chart('按部门').getByText('加载失败').waitFor()
    await expect.poll(() => page.locator('.el-loading-mask').filter({ visible: true }).count()).toBe(0)
  })
  await press('本年度')
  await chart('按部门').getByText('门市部').waitFor()
})
