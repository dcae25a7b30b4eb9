import { expect, test } from 'vitest'
import { liveRoundsOf, serviceKinds } from '../peers/common/orders/records'
import { balanceOf } from '../peers/common/payments/balances'
import { payOf } from '../peers/figures/pay'
import { openClient } from './harness'
import { userOf } from './user'

test('a newcomer gets a plan, and what a seller has sold is paid once the month is computed again', async () => {
  const { page, records } = await openClient({ as: '店长', route: '#/salaryPlan' })
  const user = await userOf(page)
  const { press, choose, type, rowOf, sees, dialog, cellsOf } = user
  await choose('是否关联', '否')
  await press('查询')
  await press('编辑', rowOf('钟灵'))
  await choose('基本薪资', '固定底薪 3500 元，福利 200 元', dialog())
  await press('确定')
  await sees('关联成功')

  const month = new Date().toLocaleDateString('sv').slice(0, 7)
  async function paid(name: string, computes: boolean) {
    await user.openFromMenu('薪资', '薪资计算')
    await user.field('选择月').fill(month)
    await user.field('选择月').press('Enter')
    if (computes) await press('计算薪资')
    else await press('查询')
    await page.locator('.salaries [role=grid][aria-busy=false] tbody tr').first().waitFor()
    await expect.poll(() => page.locator('.list-figure b').textContent()).toBe(month)
    return Number((await cellsOf(name))!['业绩提成（元）'])
  }

  const order = records
    .collection('orders')
    .where({ storeId: 1 })
    .find(
      ({ id, serviceType }) =>
        serviceType !== serviceKinds.service &&
        liveRoundsOf(records, id).length === 1 &&
        balanceOf(records, id, 1).early.arrears > 500,
    )!
  const { clerkId, clerkName: seller } = order.orderClerks[0]!
  const before = await paid(seller, true)

  await user.openFromMenu('财务', '客户收款')
  await user.field('关键字').fill(order.orderNum)
  await user.field('关键字').press('Enter')
  await press('前期收款', rowOf(order.orderNum))
  await choose('收款类别', '订单尾款')
  await type('收款金额', '500')
  await choose('支付方式', '现金')
  await press('确认收款')
  await sees('收款成功')
  await page.keyboard.press('Escape')
  await dialog().waitFor({ state: 'hidden' })

  expect(await paid(seller, false)).toBe(before)
  const after = payOf(records, { id: clerkId }, month).achievementSalary
  expect(after).toBeGreaterThan(before)
  await expect.poll(() => paid(seller, true)).toBe(after)
  await press('明细', rowOf(seller))
  await dialog(`${seller}的薪资明细`)
    .getByText(`= ${after.toFixed(2)} 元`)
    .waitFor()
})
