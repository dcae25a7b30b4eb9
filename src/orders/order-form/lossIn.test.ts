import { expect, test } from 'vitest'
import { mayPrice } from '@/common/order-detail/mayPrice'
import { copyOf } from '@/core/helpers/copyOf'
import { pressInBox, toasts } from '@test/page'
import { openStudio } from '@test/screen'
import { addRunningSelection } from '@test/settling'
import { loadOrder } from '../order/order.api'
import { lossIn } from './lossIn'

/** An order in two hands: as it is stored, and as a form has it. */
async function selectedOrder() {
  const studio = openStudio()
  const { key, products } = addRunningSelection(studio.records)
  const stored = await loadOrder(key.orderId)
  if (!stored.ok) throw new Error('no order')
  return { ...studio, key, products, loaded: stored.data, order: copyOf(stored.data) }
}

test('a package price falls to what was paid, and no further; one that stays is no question', async () => {
  const { answer, cutOff, key } = await selectedOrder()
  const row = { orderId: key.orderId, beforeRreceived: 500 }
  answer('erpOrder/list', { code: 1, data: { page: { content: [row, { ...row, orderId: 1, beforeRreceived: 900 }] } } })
  const mayFall = (price: string, was = '1000') => mayPrice({ orderId: key.orderId, orderNum: '' }, was, price)
  expect([await mayFall('500'), await mayFall('499')]).toEqual([true, false])
  expect(toasts().at(-1)).toBe('套系价格不能小于前期收款价格！')

  answer('erpOrder/list', { code: 0, msg: '没有权限' })
  const asked = mayFall('600')
  await pressInBox('确定')
  expect(await asked).toBe(true)

  cutOff('erpOrder/list')
  expect([await mayFall('1000'), await mayFall('600')]).toEqual([true, false])
  expect([await mayFall('', ''), await mayFall('600', '')]).toEqual([true, false])
})

test('with a product go its picked photos, and what the factory has begun', async () => {
  const { loaded, order, products, records, cutOff } = await selectedOrder()
  const { id, productName } = products[0]!
  order.rounds[0]!.products = order.rounds[0]!.products.filter((line) => line.id !== id)
  const picks = `已选入${productName}的3张照片会一并移出，不能恢复。`
  expect(await lossIn(order, loaded)).toMatchObject({ data: picks })

  records.collection('orderProducts').patch(id, { sendedTime: '2026-11-01 10:00:00' })
  expect(await lossIn(order, loaded)).toMatchObject({ data: `产品「${productName}」已发出。${picks}` })

  cutOff('getImgsByDetailId')
  expect((await lossIn(order, loaded)).ok).toBe(false)
})

test('a place that was added to a shooting after it took place goes without a question, and a shot one with it', async () => {
  const { collection } = openStudio().records
  const { id: orderId } = collection('orders').where({ storeId: 1, seryName: '三次成长记录' })[0]!
  const [spot] = collection('arrangements').where({ orderId, growNum: 1 })
  collection('arrangements').patch(spot!.id, { photographerStatus: 1 })
  const added = collection('arrangements').insert({ ...spot!, id: undefined, photographerStatus: 0 })
  const stored = await loadOrder(orderId)
  if (!stored.ok) throw new Error('no order')
  const without = (id: number) => {
    const order = copyOf(stored.data)
    const [round] = order.rounds
    round!.spots = round!.spots.filter((line) => line.id !== id)
    return lossIn(order, stored.data)
  }
  expect(await without(added.id)).toMatchObject({ ok: true, data: '' })
  expect(await without(spot!.id)).toMatchObject({ data: '要删除的拍摄内容已经拍摄。' })
})
