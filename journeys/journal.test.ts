import { expect, test } from 'vitest'
import { balanceOf } from '../peers/common/payments/balances'
import type { Studio } from '../peers/kernel/records'
import { openClient } from './harness'
import { userOf } from './user'

/** An order on which more than this is owed. */
function owingOrder({ collection }: Studio) {
  const orders = collection('orders').where({ storeId: 1 })
  const isAlive = (orderId: number) => collection('rounds').where({ orderId, delType: 0 }).length > 0
  return orders.find(({ id, serviceType }) => {
    return serviceType !== 4 && isAlive(id) && Number(balanceOf({ collection }, id, 1).early.arrears) > 500
  })!
}

test('what the desk takes is approved in the journal, and counts once in every report and for its seller', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/theGuestPayment' })
  const user = await userOf(page)
  const { orderNum, orderClerks } = owingOrder(records)
  const figure = async (label: string) => {
    const name = page.locator('dt').getByText(label, { exact: true })
    const found = page.locator('dl > div', { has: name }).filter({ visible: true }).first()
    const read = async () => Math.round(Number.parseFloat((await found.locator('dd').textContent())!) * 100)
    // sums have calls of their own, and may come after the rows
    await expect.poll(read).not.toBeNaN()
    return read()
  }
  const pages = [
    ['财务', '资金流水审核', '总收入'],
    ['财务', '资金流水报表', '总收入'],
    ['财务', '财务报表', '订单总收入'],
    ['财务', '月度流水报表', '销售收款'],
    ['薪资', '员工业绩', '收款合计'],
    ['报表', '管理看板', '总业绩'],
  ] as const
  async function incomes() {
    const found = []
    for (const [group, name, label] of pages) {
      await user.openFromMenu(group, name)
      // the page before has a 今天 of its own
      if (name === '管理看板') await user.press('Boss看板')
      await user.press(name === '管理看板' ? '今天' : '查询')
      await page.locator('[role=grid][aria-busy=false] tbody tr').filter({ visible: true }).first().waitFor()
      found.push(await figure(label))
    }
    return found
  }
  const before = await incomes()

  await user.openFromMenu('财务', '客户收款')
  const search = user.field('关键字')
  await search.fill(orderNum)
  await search.press('Enter')
  await expect.poll(async () => new Set(await user.column('订单号'))).toEqual(new Set([orderNum]))
  await user.press('前期收款', user.rowOf(orderNum))
  await user.choose('收款类别', '订单尾款')
  await user.type('收款金额', '123.45')
  await user.choose('支付方式', '现金')
  await user.press('确认收款')
  await user.sees('收款成功')
  await page.keyboard.press('Escape')
  await user.dialog().waitFor({ state: 'hidden' })

  await user.openFromMenu('财务', '资金流水审核')
  await user.press('查询')
  const row = user.rowOf('123.45')
  await user.press('审核', row)
  await user.press('确定', user.dialog('审核'))
  await user.sees('成功')
  await user.press('撤销审核', row)
  await user.press('取消', user.dialog('撤销审核'))

  const after = await incomes()
  expect(after.map((sum, place) => sum - before[place]!)).toEqual(pages.map(() => 12345))

  await user.openFromMenu('薪资', '员工业绩')
  await user.field('关键字').fill(orderNum)
  await user.press('查询')
  const payments = page
    .locator('.data-grid')
    .filter({ visible: true })
    .first()
    .locator('tbody tr', { hasText: '123.45' })
  await expect.poll(() => payments.allTextContents()).toEqual([expect.stringContaining(orderClerks[0]!.clerkName)])
  await user.openFromMenu('财务', '资金流水报表')
  await expect
    .poll(() => user.rowOf('123.45').evaluate((element) => getComputedStyle(element).color))
    .toBe('rgb(0, 102, 255)')
})
