import { expect, test } from 'vitest'
import { createAppRouter } from '@/core/router'
import { addOrderDetailRoute, openOrderForms, restoreOrderDetailRoute } from './detailRoutes'

const screen = { template: '<i />' }
const start = () =>
  createAppRouter({
    frame: screen,
    home: '/home',
    screens: [{ name: 'home', path: '/home', component: screen }],
    pages: [],
    restore: (router) => restoreOrderDetailRoute(router, screen),
  })

test('an order detail is there again after a reload, and its form goes with its tab', async () => {
  addOrderDetailRoute(start(), 'A-12', screen)
  openOrderForms.set(['A-12', 'A-13'].map((value) => ({ key: '1', value, query: {} })))

  const reloaded = start()
  await reloaded.push('/detail-A-12')
  const { meta } = reloaded.currentRoute.value
  expect(meta).toMatchObject({ title: 'A-12详细', isTab: true, keepAlive: true })
  meta.onTabClose!()
  expect(openOrderForms.get()).toMatchObject([{ value: 'A-13' }])
})
