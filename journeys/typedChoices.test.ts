import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { atReception } from './reception'
import { userOf } from './user'

/** The services find people a while after they were asked. */
const findSlowly = (page: Page) =>
  page.route('**/getOrganizationByKeyword*', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1500))
    await route.continue()
  })

test('a list, a tree and staff take what was typed into them, however they are left', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/otherexpenses' })
  const { press, field, dialog, type, sees } = await userOf(page)
  await findSlowly(page)
  const orders = () => records.collection('otherOrders').where({ customerName: '周敏敏' })
  await press('其他收入录入')
  async function typeInto(label: string, text: string) {
    await field(label, dialog()).click()
    await page.keyboard.insertText(text)
  }
  await typeInto('科目', '场地')
  await page.locator('.el-cascader__suggestion-item', { hasText: '场地' }).waitFor()
  await typeInto('付款人电话', '13912345678')
  await expect.poll(() => field('科目', dialog()).inputValue()).toContain('场地租赁')
  await type('付款人', '周敏敏', dialog())
  await type('应收金额', '100', dialog())
  await type('实收金额', '40', dialog())

  await typeInto('支付方式', '贝壳')
  await press('确定', dialog())
  await sees('没有找到“贝壳”，请重新选择')
  expect(orders()).toEqual([])

  await typeInto('支付方式', '现金')
  await field('收款人', dialog()).click()
  const picker = page.locator('.picker').filter({ visible: true })
  await press('清空', picker)
  await type('搜索', '陈雨桐', picker)
  await field('付款人', dialog()).click()
  await press('确定', dialog()) // below the picker, until she is found
  await sees('录入成功')
  expect(orders()).toMatchObject([{ categoryName3: '场地租赁' }])
  const flow = records.collection('flows').all().at(-1)!
  expect(flow.payMethod).toBe('现金')
  expect(JSON.stringify(flow)).toContain('陈雨桐')
})

test('whoever is typed into a staff field counts, and the next field gets every digit', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/staffSystem' })
  const { press, field, dialog, rowOf, sees } = await userOf(page)
  await findSlowly(page)
  await press('修改', rowOf('转介绍奖励'))
  async function typeInto(label: string, text: string, delay = 0) {
    await field(label, dialog()).click()
    await page.keyboard.type(text, { delay })
  }
  await typeInto('执行人', '陈雨桐')
  await typeInto('奖罚员工', '江小鱼') // she is found after that
  await page.keyboard.press('Tab')
  await field('执行人', dialog()).click()
  await typeInto('执行人', '白芷')
  await typeInto('奖罚金额', '1080', 500)
  await field('执行人', dialog()).focus()
  await page.keyboard.type('查无此人')
  await page.keyboard.press('Tab')
  await press('确定', dialog())
  await sees('没有找到“查无此人”，请重新选择')
  await typeInto('执行人', '白芷')
  await page.keyboard.press('Tab')
  await press('确定', dialog())
  await sees('成功')
  const [reward] = records.collection('rewards').where({ relatedEmployeeName: '江小鱼' })
  expect(reward).toMatchObject({ executeUserName: '白芷', amount: 1080 })
})

test('Ctrl+S books the slot that was typed, and the payment has the method that was typed', async () => {
  const { page, records, press, type, choose, field, sees, formIsReady, bookShooting } = await atReception('#/billing')
  await formIsReady()
  await type('客户电话', '13900006666')
  await type('客户姓名', '周川')
  await choose('套系名称', '百天小月亮')
  await expect.poll(() => field('套系价格').inputValue()).not.toBe('')
  await formIsReady()
  await bookShooting(0)
  await page.locator('.slot-field input').first().click()
  await page.keyboard.insertText('下午1点半')
  await page.keyboard.press('Control+S')
  await press('去收款')
  const order = records.collection('orders').all().at(-1)!
  const [spot] = records.collection('arrangements').where({ orderId: order.id })
  expect(spot!.photographerStartDate).toContain('13:30')

  await choose('收款类别', '订单定金')
  await choose('支付方式', '现金')
  await field('支付方式').click()
  await page.keyboard.insertText('微信')
  await press('确认收款')
  await sees('收款成功')
  expect(records.collection('flows').all().at(-1)).toMatchObject({ payMethod: '微信' })
})

test('Tab leads from a typed choice into the field that it opens', async () => {
  const { page } = await openClient({ as: '店长', in: 'browser', route: '#/prepaidRevenue' })
  const { field, column } = await userOf(page)
  await field('金额类型').focus()
  for (const text of ['剩余', '1000']) {
    await page.keyboard.insertText(text)
    await page.keyboard.press('Tab')
  }
  await page.keyboard.press('Enter')
  const isBelow = async () => (await column('剩余金额')).some((amount) => Number(amount) < 1000)
  await expect.poll(isBelow).toBe(false)
})
