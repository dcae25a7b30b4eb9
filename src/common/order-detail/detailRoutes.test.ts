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

test.each(['A-12', '儿A:12/(3)'])('the detail of order %s is there again after a reload', async (number) => {
  const first = start()
  const name = addOrderDetailRoute(first, number, screen)
  openOrderForms.set([number, 'A-13'].map((value) => ({ key: '1', value, query: {} })))
  await first.push({ name })

  const reloaded = start()
  await reloaded.push(new URL(first.resolve({ name }).href, 'http://here').hash.slice(1))
  const { meta } = reloaded.currentRoute.value
  expect(meta).toMatchObject({ title: `${number}详细`, isTab: true, keepAlive: true })
  meta.onTabClose!()
  expect(openOrderForms.get()).toMatchObject([{ value: 'A-13' }])
})
