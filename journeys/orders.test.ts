import { expect, test } from 'vitest'
import { balanceOf } from '../peers/payments/balances'
import { openClient } from './harness'
import { userOf } from './user'

async function atReception(route: string) {
  const client = await openClient({ as: '前台', route })
  const { page } = client
  const user = await userOf(page)
  const formIsReady = async () => {
    await page.locator('.form-page form').waitFor()
    await page.locator('.form-page > .el-loading-mask').waitFor({ state: 'hidden' })
  }
  const pressInMenu = (text: string) => page.locator('.row-menu').getByText(text, { exact: true }).click()

  /** In the calendar that this field opens, some weeks ahead. */
  async function pickDay(place: number) {
    await page.locator('.day-load-field input').filter({ visible: true }).nth(place).press('Enter')
    await page.locator('[data-day]:focus').waitFor()
    for (let week = 0; week < 4 + place; week++) await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Enter')
  }
  async function bookShooting(place: number) {
    await pickDay(place)
    await page.locator('.slot-field').nth(place).locator('input:enabled').press('Enter')
    await page.getByRole('option', { disabled: false }).first().click()
  }
  return { ...client, ...user, formIsReady, pressInMenu, pickDay, bookShooting }
}

test('a new customer is invited, gets an order from the panel, pays the deposit and is found in the list', async () => {
  const { page, records, press, type, choose, field, sees, dialog, rowOf, formIsReady, pickDay } =
    await atReception('#/clientResourceManage')
  const mobile = '13900005555'
  await press('录入客资')
  await dialog().locator('.el-loading-mask').waitFor({ state: 'hidden' })
  await dialog().locator('.el-form-item', { hasText: '客户姓名' }).locator('input').first().fill('林晚')
  await type('手机号', mobile, dialog())
  await dialog().locator('.channel input').fill('抖音')
  await page.locator('.el-cascader__suggestion-item', { hasText: '抖音' }).first().click()
  await press('保存', dialog())
  await sees('录入成功')
  const customer = () => records.collection('customers').where({ mobile })[0]!

  await rowOf(mobile).getByText('林晚').dblclick()
  await press('预约到店')
  await pickDay(0)
  await page.locator('.follow-up .clock input').press('Enter')
  await page.getByRole('option', { name: '14:00' }).click()
  await type('备注', '周末带宝宝来看样片', page.locator('.follow-up'))
  await press('保存', dialog())
  await page.getByText('更新成功').waitFor()
  expect(customer().appointmentTime).toContain('14:00')

  // the panel has gone on to the next customer
  await page.locator('.el-drawer__close-btn').click()
  await page.getByRole('tab', { name: '已预约' }).click()
  await rowOf(mobile).getByText('林晚').dblclick()
  await page.locator('.customer-panel').getByText(customer().customerNumber).waitFor()
  await press('开单', dialog())
  await expect.poll(() => field('客户姓名', page.locator('.form-page')).inputValue()).toBe('林晚')
  await formIsReady()
  await choose('套系名称', '百天小月亮')
  await expect.poll(() => field('套系价格').inputValue()).not.toBe('')
  await press('保存订单')
  await press('去收款')
  await choose('收款类别', '订单定金')
  await type('收款金额', '500')
  await choose('支付方式', '现金')
  await press('确认收款')
  await sees('收款成功')
  await dialog().locator('.el-dialog__headerbtn').click()

  const order = records.collection('orders').where({ customerId: customer().id })[0]!
  await expect.poll(() => page.locator('.grid-row [data-field=orderNum]').allInnerTexts()).toEqual([order.orderNum])
  expect(balanceOf(records, order.id, 1).early).toMatchObject({ received: 500, arrears: order.seryPrice - 500 })
})

test('two shootings are booked and a product moved; unsaved text outlasts another tab; the board shows both', async () => {
  const { page, records, press, type, choose, field, openFromMenu, formIsReady, pressInMenu, bookShooting } =
    await atReception('#/billing')
  await formIsReady()
  await type('客户电话', '13900006666')
  await type('客户姓名', '周川')
  await choose('套系名称', '三次成长记录')
  await page.getByRole('heading', { name: '第三次拍摄' }).first().waitFor()
  await formIsReady()
  await bookShooting(0)
  await bookShooting(1)
  const product = page.locator('.grid-row', { has: page.getByLabel('产品数量') }).first()
  await page.getByRole('heading', { name: '产品信息' }).scrollIntoViewIfNeeded()
  const productName = (await product.locator('[data-field=productName]').textContent())!.trim()
  await product.getByLabel('移到其他拍摄').click()
  await pressInMenu('移到第二次拍摄')
  await type('订单备注', '两次都在上午')

  await openFromMenu('订单', '订单管理')
  await field('关键字').waitFor()
  await page.goBack()
  await expect.poll(() => field('订单备注').inputValue()).toBe('两次都在上午')
  await press('保存订单')
  await press('返回订单列表')

  const order = records.collection('orders').all().at(-1)!
  expect(order.remark).toBe('两次都在上午')
  expect(records.collection('orderProducts').where({ orderId: order.id, productName })).toMatchObject([{ growNum: 2 }])
  await expect.poll(() => page.locator('.grid-row', { hasText: order.orderNum }).count()).toBe(3)
  await openFromMenu('摄控', '摄控本')
  for (const growNum of [1, 2]) {
    const [spot] = records.collection('arrangements').where({ orderId: order.id, growNum })
    await press('月历')
    await page.locator('.month-calendar [data-day][tabindex="0"]').focus()
    const day = page.locator(`.month-calendar [data-day="${spot!.photographerStartDate.slice(0, 10)}"]`)
    while (!(await day.count())) await page.keyboard.press('ArrowDown')
    await day.dblclick()
    await page.locator('.board .grid-row', { hasText: '周川' }).waitFor()
  }
})

test('an order changed in its detail tab, in the editor and in the list loses no line, staff or money', async () => {
  const { page, records, press, type, field, sees, dialog, rowOf, formIsReady, pressInMenu } =
    await atReception('#/orderManage')
  const {
    id: orderId,
    orderNum,
    seryPrice,
  } = records.collection('orders').where({ storeId: 1, seryName: '三次成长记录' })[0]!
  const order = () => records.collection('orders').find(orderId)!
  const untouched = () => ({
    staff: [order().orderClerks, order().orderCreaters, order().orderDevelopId, order().babys],
    lines: (['arrangements', 'orderProducts', 'orderServices', 'flows'] as const).map((kind) =>
      records.collection(kind).where({ orderId }),
    ),
  })
  const before = untouched()
  async function fromMenu(entry: string) {
    await rowOf(orderNum).locator('[data-field=orderNum]').click({ button: 'right' })
    await pressInMenu(entry)
  }

  await type('关键字', orderNum)
  await press('查询')
  await press('详细', rowOf(orderNum))
  await formIsReady()
  await type('订单备注', '详细页改的')
  await press('保存订单')
  await press('返回订单列表')

  await fromMenu('编辑订单')
  await formIsReady()
  await type('详细地址', '文一西路 8 号')
  await press('保存并下一步')
  await expect.poll(() => field('订单备注').inputValue()).toBe('详细页改的')
  await type('套系价格', String(seryPrice + 100))
  await press('保存订单')
  await press('返回订单列表')

  await fromMenu('改价格和产品')
  await expect.poll(() => field('套系价格', dialog()).inputValue()).toBe(String(seryPrice + 100))
  await type('套系价格', String(seryPrice + 300), dialog())
  await press('确定', dialog())
  await sees('修改成功')

  expect(untouched()).toEqual(before)
  expect(order()).toMatchObject({ remark: '详细页改的', seryPrice: seryPrice + 300 })
  expect(records.collection('customers').find(order().customerId)!.address).toBe('文一西路 8 号')
  await page.locator('.plain-dialog').waitFor({ state: 'hidden' })
})
