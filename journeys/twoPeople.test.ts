import { expect, test } from 'vitest'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { atReception } from './reception'
import { userOf } from './user'

test('the manager exchanges the package of an order while the reception books its shooting', async () => {
  let orderId = 0
  const reception = await atReception('#/home', {
    prepare(records) {
      orderId = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[1]] }).id
      for (const { id } of records.collection('arrangements').where({ orderId }))
        records.collection('arrangements').patch(id, { photographerStartDate: '', photographerEndDate: '' })
    },
  })
  const editor = `#/orderDetails?orderId=${orderId}`
  const { page, records, formIsReady, bookShooting, press } = reception
  const managersPage = await reception.openFor('店长', editor)
  const manager = await userOf(managersPage)
  await manager.press('保存并下一步')
  const choosePackage = () => manager.choose('套系名称', '三次成长记录')
  await choosePackage()
  await expect.poll(() => manager.field('套系价格').inputValue()).not.toBe('')

  await page.evaluate((hash) => (location.hash = hash), editor)
  await formIsReady()
  await bookShooting(0)
  await press('保存并下一步')
  const times = () =>
    records
      .collection('arrangements')
      .where({ orderId })
      .map((spot) => spot.photographerStartDate)
      .filter(Boolean)
  await expect.poll(times).toHaveLength(1)
  const booked = times()

  await manager.press('保存订单')
  await manager.sees('订单刚有变化，已显示最新的套系和拍摄内容，请重新修改')
  await choosePackage()
  await manager.press('保存订单')
  await managersPage.getByText('保存成功').first().waitFor()
  expect(records.collection('orders').find(orderId)!.seryName).toBe('三次成长记录')
  expect(times()).toEqual(booked)
  expect(records.collection('rounds').where({ orderId })).toHaveLength(3)
})
