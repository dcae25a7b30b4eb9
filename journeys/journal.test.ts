import { expect, test } from 'vitest'
import type { Studio } from '../peers/kernel/records'
import { balanceOf } from '../peers/common/payments/balances'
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

test('what the desk takes stands in the journal, is audited there, and counts in report and statement', async () => {
  const { page, records } = await openClient({ as: '店长', route: '#/theGuestPayment' })
  const user = await userOf(page)
  const { orderNum } = owingOrder(records)
  const income = async (label: string) => {
    const tile = page.locator('.summary-tiles dl > div', { hasText: label }).filter({ visible: true })
    return Math.round(Number(await tile.locator('dd').textContent()) * 100)
  }
  const pages = [
    ['资金流水审核', '总收入'],
    ['资金流水报表', '总收入'],
    ['财务报表', '订单总收入'],
  ] as const
  async function incomes() {
    const found = []
    for (const [name, label] of pages) {
      await user.openFromMenu('财务', name)
      if (await page.getByRole('button', { name: '查询' }).filter({ visible: true }).count()) await user.press('查询')
      await page.locator('[role=grid][aria-busy=false] tbody tr').filter({ visible: true }).first().waitFor()
      found.push(await income(label))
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

  const after = await incomes()
  expect(after.map((sum, place) => sum - before[place]!)).toEqual([12345, 12345, 12345])

  await user.openFromMenu('财务', '资金流水审核')
  const row = user.rowOf('123.45')
  await user.press('审核', row)
  await user.press('确定', user.dialog('审核'))
  await user.sees('成功')
  await user.press('撤销审核', row)
  await user.press('取消', user.dialog('撤销审核'))
  await user.openFromMenu('财务', '资金流水报表')
  await user.press('查询')
  await expect
    .poll(() => user.rowOf('123.45').evaluate((element) => getComputedStyle(element).color))
    .toBe('rgb(0, 102, 255)')
})
