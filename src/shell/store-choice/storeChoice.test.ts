import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { signIn, usePeers } from '@test/peers'
import { storedUser } from '@/core/session'
import { shellPages } from '../routes'
import StoreChoice from './StoreChoice.vue'

enableAutoUnmount(afterEach)

test('groups and stores as cards, by category when asked for; a store is entered, a refusal changes nothing', async () => {
  let answer: Response | undefined
  const { records } = usePeers(({ url }) => (url.includes('switchBusiness') ? answer : undefined))
  const before = signIn(records)
  const router = createRouter({
    history: createMemoryHistory(),
    routes: ['/', '/home', '/storeData'].map((path) => ({ path, component: { template: '<i />' } })),
  })
  const page = mount(StoreChoice, { attachTo: document.body, global: { plugins: [router] } })
  await flushPromises()

  const cards = () => page.findAll('.enter-card strong').map((name) => name.text())
  const stores = ['晨光儿童摄影湖滨店', '晨光婚纱摄影城西店', '晨光影像滨江店']
  expect(cards()).toEqual(['晨光影像', ...stores])
  await page.get('input[role=switch]').setValue(true)
  const category = (text: string) => page.findAll('[role=tab]').find((tab) => tab.text() === text)!
  for (const [name, shown] of Object.entries({ 企业: ['晨光影像'], 摄影: stores, 礼服: [], 婚庆: [] })) {
    await category(name).trigger('click')
    expect(cards()).toEqual(shown)
  }

  await category('摄影').trigger('click')
  const enter = async () => {
    await page.findAll('.enter-card')[1]!.trigger('click')
    await flushPromises()
  }
  answer = Response.json({ code: 0, msg: '没有权限' })
  await enter()
  expect([storedUser.get(), router.currentRoute.value.path]).toEqual([before, '/'])
  answer = undefined
  await enter()
  expect(storedUser.get()).toMatchObject({ storeName: stores[1], clerkId: before.clerkId })
  expect(router.currentRoute.value.path).toBe('/home')
})

test('without a session the way leads to the sign-in', async () => {
  storedUser.remove()
  const router = createRouter({ history: createMemoryHistory(), routes: shellPages })
  await router.push('/storeChoice')
  expect(router.currentRoute.value.name).toBe('login')
})
