import { expect, test } from 'vitest'
import { handOver } from '@/common/order-lists'
import { choose, press, rowOf, type } from '@test/page'
import { openScreen } from '@test/screen'
import { openStudio } from '@test/studio'
import { paymentScreens } from '../routes'

test('the page follows the order that was handed over, unless a filter is set; early money is taken at the first shooting', async () => {
  const { records } = openStudio()
  const orders = records.collection('orders').where({ storeId: 1 })
  const order = orders.find(({ id }) => records.collection('rounds').where({ orderId: id, delType: 0 }).length > 1)!
  handOver(order.orderNum)
  const { sent, go } = await openScreen(paymentScreens, { route: '/theGuestPayment' })
  const offered = (round: string) =>
    [...rowOf(round).querySelectorAll('button')].map(({ textContent }) => textContent.trim())
  expect(offered('1/')).toContain('前期收款')
  expect(offered('2/')).not.toContain('前期收款')
  await type('关键字', `${order.orderNum}-2`)
  await press('查询')
  expect(offered('2/')).not.toContain('前期收款')
  await type('关键字', order.orderNum)

  await choose('欠款', '是')
  await press('查询')
  await go('/memberList')
  handOver('another')
  await go('/theGuestPayment')
  expect(sent('payment/list').at(-1)).toMatchObject({ queryParams: order.orderNum, isArrears: '1', columnType: 13 })
})
