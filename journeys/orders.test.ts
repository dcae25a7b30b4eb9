import { expect, test } from 'vitest'
import { atReception } from './reception'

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
