import { expect, test } from 'vitest'
import { links } from '@/common/links'
import { press } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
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
