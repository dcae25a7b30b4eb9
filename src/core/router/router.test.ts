import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { localStore, sessionStore } from '../storage'
import type { UserInfo } from '../session'
import { addOrderDetailRoute, createAppRouter } from '.'

const screen = { template: '<i />' }
const routeOf = (name: string, path: string) => ({ name, path, component: screen, meta: { title: name, isTab: true } })
const screens = [
  { name: 'home', path: '/home', component: screen },
  routeOf('billing', '/billing'),
  routeOf('billingWedding', '/billingWedding'),
  routeOf('orderDetails', '/orderDetails'),
  routeOf('orderDetailsWedding', '/orderDetailsWedding'),
  routeOf('priceManage', '/priceManage'),
  routeOf('productLineaddProduct', '/productLine/addProduct'),
  routeOf('productLinemodificationProduct', '/productLine/modificationProduct/:id'),
  routeOf('productLineaddProductWedding', '/productLine/addProductWedding'),
  routeOf('productLinemodificationProductWedding', '/productLine/modificationProductWedding/:id'),
]
const start = () => createAppRouter({ frame: screen, screens, pages: [], orderDetail: screen })

beforeEach(() => {
  localStore.clear()
  sessionStore.clear()
})
afterEach(() => vi.restoreAllMocks())

test.each([
  [1, '/billingWedding', '/billing'],
  [1, '/orderDetailsWedding?orderId=7', '/orderDetails?orderId=7'],
  [0, '/billingWedding', '/billingWedding'],
  [0, '/productLine/modificationProductWedding/5?from=list', '/productLine/modificationProduct/5'],
  [2, '/productLine/modificationProductWedding/5', '/productLine/modificationProductWedding/5'],
  [undefined, '/productLine/addProductWedding', '/productLine/addProduct'],
  [undefined, '/billingWedding', '/billingWedding'],
  [1, '/no/such/screen', '/home'],
])('in a store of kind %s %s leads to %s', async (storeType, from, to) => {
  if (storeType !== undefined) localStore.set('userinfo', { storeType } as UserInfo)
  const router = start()
  await router.push(from)
  expect(router.currentRoute.value.fullPath).toBe(to)
})

test('the price list keeps its state unless a package editor was left', async () => {
  const router = start()
  for (const [from, keeps] of [
    ['/home', true],
    ['/productLine/addProduct', false],
    ['/billing', true],
  ] as const) {
    await router.push(from)
    await router.push('/priceManage')
    expect(router.currentRoute.value.meta.isKeep).toBe(keeps)
  }
})

test('an order detail is there again after a reload', async () => {
  const router = start()
  await router.push({ name: addOrderDetailRoute(router, 'A12', screen) })
  await router.push('/billing')

  const reloaded = start()
  await reloaded.push('/detail-A12')
  expect(reloaded.currentRoute.value.meta).toMatchObject({ title: 'A12详细', isTab: true, keepAlive: true })
})

test('a new build reloads the page once', () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  delete window.sorvaneRidoZidVersion
  start()
  for (const stamp of ['1', '1', '2', '2']) window.getSorvaneRidoZidVersion(stamp)
  expect(reload).toHaveBeenCalledOnce()
  expect(localStore.get('sorvaneRidoZidVersion')).toBe('2')
})

test('lost code of a screen: its address again, then a reload, then a minute of rest', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const steps: string[] = []
  vi.spyOn(location, 'reload').mockImplementation(() => void steps.push('reload'))
  vi.spyOn(location, 'assign').mockImplementation((address) => void steps.push(String(address).split('#')[1]!))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const router = start()
  router.addRoute('main', {
    name: 'lost',
    path: '/lost',
    component: () => Promise.reject(new TypeError('Failed to fetch dynamically imported module: lost.js')),
  })
  const fail = () => router.push('/lost?id=1')
  for (let time = 0; time < 3; time++) await fail()
  expect(steps).toEqual(['/lost?id=1', 'reload'])
  vi.setSystemTime(Date.now() + 60_001)
  await fail()
  expect(steps).toEqual(['/lost?id=1', 'reload', '/lost?id=1'])
  vi.useRealTimers()
})
