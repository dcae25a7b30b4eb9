import { expect, test } from 'vitest'
import { links } from '@/common/links'
import { demoOrder } from '@test/orders'
import { opens, press } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import type { Customer } from '../../customer'
import CustomerOrders from './CustomerOrders.vue'
import OrderProgress from './OrderProgress.vue'

test('the way to what staff earned from an order takes its number along', async () => {
  const { collection } = openStudio().records
  const { id: orderId, orderNum } = collection('orders').where({ storeId: 1 })[0]!
  const props = { orders: [{ orderId, orderNum }], first: { orderId, growNum: 1 } }
  const screens = [
    { path: '/panel', component: OrderProgress, props },
    { path: links.performance, component: { render: () => null } },
  ]
  const { at } = await openScreen(screens, { route: '/panel' })
  await press('个人业绩')
  expect(at()).toBe(`/performance?orderNum=${orderNum}`)
})

test('an order that the search by phone doesn’t find can be followed all the same', async () => {
  const { customerId, orderNum } = demoOrder(openStudio().records, 'reworked')
  const customer = { customerId, mobile: '13000000000' } as Customer
  await openScreen(CustomerOrders, { props: { customer } })
  await press('查看订单进度')
  expect((await opens('拍摄安排')).textContent).toContain(orderNum)
})
