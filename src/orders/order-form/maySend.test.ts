import { expect, test } from 'vitest'
import { copyOf } from '@/core/helpers/copyOf'
import { pressInBox, settled, toasts } from '@test/page'
import { openStudio } from '@test/screen'
import { addRunningSelection } from '@test/settling'
import { loadOrder } from '../order/order.api'
import { maySend } from './maySend'

/** An order in two hands: as it is stored, and as a form has it. */
async function selectedOrder() {
  const studio = openStudio()
  const { key, products } = addRunningSelection(studio.records)
  const stored = await loadOrder(key.orderId)
  if (!stored.ok) throw new Error('no order')
  return { ...studio, key, products, loaded: stored.data, order: copyOf(stored.data) }
}

test('a package price falls to what was paid, and no further; one that stays is no question', async () => {
  const { answer, cutOff, key, loaded, order } = await selectedOrder()
  const row = { orderId: key.orderId, beforeRreceived: 500 }
  answer('erpOrder/list', { code: 1, data: { page: { content: [row, { ...row, orderId: 1, beforeRreceived: 900 }] } } })
  const mayCost = (seryPrice: string) => maySend({ ...order, head: { ...order.head, seryPrice } }, loaded)
  expect([await mayCost('500'), await mayCost('499')]).toEqual([true, false])
  expect(toasts().at(-1)).toBe('套系价格不能小于前期收款价格！')

  cutOff('erpOrder/list')
  expect([await mayCost(order.head.seryPrice), await mayCost('600')]).toEqual([true, false])
  loaded.head.seryPrice = ''
  expect([await mayCost(''), await mayCost('600')]).toEqual([true, false])
})

test('the photos that were picked for a product go with it only with the knowledge of the user', async () => {
  const { loaded, order, products, cutOff } = await selectedOrder()
  order.rounds[0]!.products = order.rounds[0]!.products.filter(({ id }) => id !== products[0]!.id)
  const answered = maySend(order, loaded)
  await settled()
  expect(document.querySelector('.el-message-box')!.textContent).toContain(
    `已选入${products[0]!.productName}的3张照片会一并移出，不能恢复。是否继续?`,
  )
  await pressInBox('取消')
  expect(await answered).toBe(false)

  cutOff('getImgsByDetailId')
  expect(await maySend(order, loaded)).toBe(false)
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
    return maySend(order, stored.data)
  }
  expect(await without(added.id)).toBe(true)
  const answered = without(spot!.id)
  await pressInBox('取消')
  expect(await answered).toBe(false)
})
