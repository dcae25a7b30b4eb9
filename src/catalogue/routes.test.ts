import { expect, test } from 'vitest'
import type { RouteRecordRaw } from 'vue-router'
import { storedUser, type UserInfo } from '@/common/session'
import { createAppRouter } from '@/core/router'
import { catalogueScreens } from './routes'

function start() {
  const blank = { template: '<i />' }
  const screens = catalogueScreens.map((route) => ({ ...route, component: blank }) as RouteRecordRaw)
  return createAppRouter({ frame: blank, home: '/productList', screens, pages: [] })
}

test.each([
  [0, '/productLine/modificationProductWedding/5?from=list', '/productLine/modificationProduct/5'],
  [1, '/productLine/modificationProductWedding/5', '/productLine/modificationProduct/5'],
  [2, '/productLine/modificationProductWedding/5', '/productLine/modificationProductWedding/5'],
  [2, '/productLine/addProductWedding', '/productLine/addProduct'],
])('in a store of kind %s %s leads to %s', async (storeType, from, to) => {
  storedUser.set({ storeType } as UserInfo)
  const router = start()
  await router.push(from)
  expect(router.currentRoute.value.fullPath).toBe(to)
})

test('the package list stays as it was, unless a package editor was left', async () => {
  const router = start()
  for (const [from, startsAfresh] of [
    ['/productList', false],
    ['/productLine/addProduct', true],
    ['/serviceType', false],
  ] as const) {
    await router.push(from)
    await router.push('/priceManage')
    expect(router.currentRoute.value.meta.startsAfresh).toBe(startsAfresh)
  }
})
