import { join } from 'node:path'
import { read, utils } from '@e965/xlsx'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { flowStatus } from '../facts/money'
import { serviceKinds } from '../facts/orders'
import { liveRoundsOf } from '../peers/common/orders/records'
import { balanceOf } from '../peers/common/payments/balances'
import { payOf } from '../peers/figures/pay'
import { dayAfter } from '../peers/kernel/days'
import { addFlow } from '../peers/payments/addFlow'
import { openClient, sessionOf } from './harness'
import { drawPhotos } from './imports/cameraCard'
import { addShootings, findRow, type Shooting } from './imports/shootings'
import { importFiles } from './importSteps'
import { userOf } from './user'

const month = new Date().toLocaleDateString('sv').slice(0, 7)

/** What somebody gets for this month's performance, as the page tells it. */
function payroll({ page, ...user }: Awaited<ReturnType<typeof userOf>> & { page: Page }) {
  return async (name: string, computes: boolean) => {
    await user.openFromMenu('薪资', '薪资计算')
    await user.field('选择月').fill(month)
    await user.field('选择月').press('Enter')
    await user.press(computes ? '计算薪资' : '查询')
    await page.locator('.salaries [role=grid][aria-busy=false] tbody tr').first().waitFor()
    await expect.poll(() => page.locator('.list-figure b').textContent()).toBe(month)
    return Number((await user.cellsOf(name))!['业绩提成（元）'])
  }
}

test('a newcomer gets a plan, and what a seller has sold is paid once the month is computed again', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/salaryPlan' })
  const user = await userOf(page)
  const { press, choose, type, rowOf, sees, dialog } = user
  await choose('是否关联', '否')
  await press('查询')
  await press('编辑', rowOf('钟灵'))
  await choose('基本薪资', '固定底薪 3500 元，福利 200 元', dialog())
  await press('确定')
  await sees('关联成功')

  const paid = payroll({ page, ...user })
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

test('a shooting that ends brings its photographer a part of an old payment; photographers see their own', async () => {
  let shooting: Shooting | undefined
  const { page, records, folder, host, user } = await openClient({
    as: '店长',
    route: '#/home',
    prepare(studio) {
      shooting = addShootings(studio, 'direct', 1)[0]!
      const { id: orderId, customerId } = studio.collection('orders').find(shooting.orderId)!
      studio.collection('orders').patch(orderId, { seryPrice: 2000, discountAmount: 0 })
      const kind = { status: flowStatus.whole, collectionTypeId: flowStatus.whole }
      const paymentTime = `${dayAfter(-60)} 10:00:00`
      addFlow(studio, { ...kind, storeId: 1, orderId, customerId, received: 2000, paymentTime })
    },
  })
  const { name, orderId } = shooting!
  const [spot] = records.collection('arrangements').where({ orderId })
  const { clerkId, clerkName: photographer } = spot!.photographerClerks[0]!
  const manager = await userOf(page)
  const { press, field, rowOf, dialog, sees, openFromMenu, column } = manager
  const paid = payroll({ page, ...manager })
  const before = await paid(photographer, true)

  await openFromMenu('流程', '拍照')
  await findRow(page, name)
  await importFiles(page, name, await drawPhotos(join(folder, 'card'), 2))
  await rowOf(name).getByText('已拍摄', { exact: true }).waitFor()
  await openFromMenu('薪资', '员工业绩')
  const search = field('关键字', page.locator('.performance')) // the list of shootings has one, too
  await search.fill(name)
  await search.press('Enter')
  await rowOf(name).getByText(`${photographer}:200.00`).waitFor()
  expect(await paid(photographer, false)).toBe(before)
  expect(await paid(photographer, true)).toBeCloseTo(before + 16) // 8 %
  await press('明细', rowOf(photographer))
  const { achievementSalary } = payOf(records, { id: clerkId }, month)
  await dialog(`${photographer}的薪资明细`)
    .getByText(`= ${achievementSalary.toFixed(2)} 元`)
    .waitFor()
  await dialog().locator('.el-dialog__headerbtn').click()

  await openFromMenu('薪资', '员工业绩')
  await press('修改业绩', rowOf(name))
  await press('清空', dialog())
  await press('确定', dialog())
  await sees('修改成功')
  expect(await paid(photographer, false)).toBeCloseTo(before + 16)
  expect(await paid(photographer, true)).toBe(before)

  await sessionOf(records, user!.imgServer, records.collection('clerks').find(clerkId)!).keepIn(page)
  await page.reload()
  await openFromMenu('薪资', '员工业绩')
  await press('近七天')
  await expect.poll(() => column('员工')).toEqual([photographer])
  const [reply] = await Promise.all([page.waitForResponse(/exportAchievements/), press('导出列表')])
  const { data: address } = (await reply.json()) as { data: string }
  const file = await page.request.get(new URL(address, host.address).href)
  const rows = utils.sheet_to_json<{ 业绩人: string }>(read(await file.body()).Sheets.Sheet1!)
  const earners = rows.flatMap((row) => row.业绩人.split(';').map((part) => part.split(':')[0]))
  expect([...new Set(earners)]).toEqual([photographer])

  await openFromMenu('薪资', '计件统计')
  await press('员工统计')
  await expect.poll(() => column('员工')).toEqual([photographer])
}, 240_000)
