import { expect, test } from 'vitest'
import { demoOrder } from '@test/orders'
import { pressInBox, toasts } from '@test/page'
import { openStudio } from '@test/screen'
import { mayHandOut, maySendOut } from './guards'

test('goods of many rounds are handed out only when all are paid, and nothing is known without an answer', async () => {
  const { records, refuse, cutOff } = openStudio()
  const roundOf = ({ id: orderId, seryPrice }: ReturnType<typeof demoOrder>, owed: number) => {
    records.collection('addOnSales').removeWhere({ orderId })
    records.collection('orders').patch(orderId, { seryPrice: owed ? seryPrice + owed : 0 })
    return { orderId, growNum: 1 }
  }
  const paid = roundOf(demoOrder(records, 'inStore'), 0)
  const open = roundOf(demoOrder(records, 'designed'), 100)
  expect(await mayHandOut([paid, paid])).toBe(true)
  expect(await mayHandOut([paid, open])).toBe(false)
  expect(toasts().at(-1)).toContain('存在未结清的订单')

  const asked = mayHandOut([open], { asks: true })
  await pressInBox('确定')
  expect(await asked).toBe(true)
  refuse(/verifyOrderReceive/, '订单不存在')
  expect(await mayHandOut([paid])).toBe(false)
  cutOff(/verifyOrderReceive/)
  expect(await mayHandOut([paid], { asks: true })).toBe(false)
})

test('products that a colleague has sent since are sent again only when the user says so', async () => {
  const { records } = openStudio()
  const products = records.collection('orderProducts')
  const [first, second] = products.where({ orderId: demoOrder(records, 'designed').id })
  const ids = [first!.id, second!.id]
  expect(await maySendOut(ids)).toBe(true)
  products.patch(second!.id, { sendedTime: '2026-11-18 09:30:00' })
  for (const [answer, isSent] of [
    ['取消', false],
    ['确定', true],
  ] as const) {
    const asked = maySendOut(ids)
    await pressInBox(answer)
    expect(await asked).toBe(isSent)
  }
})
