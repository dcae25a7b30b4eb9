import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { createMemoryHistory, createRouter, onBeforeRouteLeave, type RouteRecordRaw } from 'vue-router'
import { leftOrder } from '@/common/order-lists/handedOrder'
import { storedTabs } from '@/core/router/tabs'
import { localText } from '@/core/storage'
import ContentView from '../ContentView.vue'
import { markedMenuId } from '../menu/keptMenu'
import TabBar from './TabBar.vue'

enableAutoUnmount(afterEach)

/** A screen that shows what was done in it. */
const Screen = defineComponent(() => {
  const clicks = ref(0)
  return () => h('button', { id: 'screen', onClick: () => clicks.value++ }, clicks.value)
})
let isBroken = false
const Failing = defineComponent(() => {
  if (isBroken) throw new Error('broken')
  return () => h('h1', '好了')
})
const screen = (name: string, meta: RouteRecordRaw['meta'] = {}, component: object = Screen): RouteRecordRaw => ({
  name,
  path: `/${name}`,
  component,
  meta: { title: name, isTab: true, keepAlive: true, ...meta },
})

const shownDay = localText('shownDay')

const Frame = defineComponent(() => () => [h(TabBar), h(ContentView)])

async function start() {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      {
        path: '/',
        component: Frame,
        children: [
          ...['orders', 'detail-7'].map((name) => screen(name)),
          screen('board', { onTabClose: shownDay.remove }),
          screen('fresh', { keepAlive: false }),
          screen('home', { isTab: undefined }),
          screen('failing', {}, Failing),
          screen('form', {}, { render: () => null, setup: () => onBeforeRouteLeave(() => false) }),
        ],
      },
    ],
  })
  const page = mount({ template: '<router-view />' }, { global: { plugins: [router] }, attachTo: document.body })
  const go = async (to: string) => {
    await router.push(to)
    await flushPromises()
    return router.currentRoute.value.meta
  }
  const tab = (name: string) => page.findAll('[role=tab]').find((found) => found.text() === name)!
  const press = async (name: string, part = '') => {
    await (part ? tab(name).find(part) : tab(name)).trigger('click')
    await flushPromises()
  }
  return {
    go,
    choose: (name: string) => press(name),
    close: (name: string) => press(name, '.is-icon-close'),
    /** Of the menu beside the tabs. */
    async command(text: string) {
      const items = [...document.querySelectorAll<HTMLElement>('.el-dropdown-menu__item')]
      items.findLast(({ textContent }) => textContent === text)!.click()
      await flushPromises()
    },
    screen: () => page.find('#screen'),
    state: () => ({
      tabs: page.findAll('[role=tab]').map((found) => found.text()),
      active: page.find('[role=tab].is-active').exists() ? page.find('[role=tab].is-active').text() : undefined,
      at: router.currentRoute.value.fullPath,
    }),
  }
}

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  setActivePinia(createPinia())
})

test('a screen that is not left keeps its tab', async () => {
  const { go, choose, close, command, state } = await start()
  for (const name of ['orders', 'form']) await go(`/${name}`)
  const stays = { tabs: ['orders', 'form'], active: 'form', at: '/form' }
  for (const leave of [() => choose('orders'), () => close('form'), () => command('关闭全部标签页')]) {
    await leave()
    expect(state()).toEqual(stays)
  }
  expect(markedMenuId.get()).toBeUndefined()
  await close('orders')
  await close('form')
  expect(state()).toEqual({ ...stays, tabs: ['form'] })
})

test('one tab per screen, shown again as the visit that opened it', async () => {
  const { go, choose, state } = await start()
  await go('/orders?status=2')
  await go('/fresh')
  await go('/orders?status=9')
  expect(state()).toEqual({ tabs: ['orders', 'fresh'], active: 'orders', at: '/orders?status=9' })
  await go('/home')
  expect(state()).toMatchObject({ tabs: ['orders', 'fresh'], active: 'orders' })

  leftOrder.markedId.set(5)
  await choose('orders')
  expect(state().at).toBe('/orders?status=2')
  expect(leftOrder.markedId.get()).toBeUndefined()
})

test.each([
  ['the active last one', 'detail-7', 'detail-7', { tabs: ['orders', 'fresh'], active: 'fresh', at: '/fresh' }],
  ['the active first one', 'orders', 'orders', { tabs: ['fresh', 'detail-7'], active: 'detail-7', at: '/detail-7' }],
  ['one in the background', 'orders', 'fresh', { tabs: ['orders', 'detail-7'], active: 'orders', at: '/orders' }],
])('closing %s', async (_, shown, closed, expected) => {
  const { go, close, state } = await start()
  for (const name of ['orders', 'fresh', 'detail-7', shown]) await go(`/${name}`)
  await close(closed)
  expect(state()).toEqual(expected)
})

test('a closed tab takes along what its screen kept, and the last one leads home', async () => {
  const { go, close, state } = await start()
  shownDay.set('2026-05-04')
  await go('/detail-7')
  await go('/board')
  await close('board')
  expect(shownDay.get()).toBeUndefined()
  await close('detail-7')
  expect(state()).toMatchObject({ tabs: [], at: '/home' })
  expect(markedMenuId.get()).toBe('aa')
})

test('closing the others, then all', async () => {
  const { go, command, state } = await start()
  for (const name of ['orders', 'board', 'fresh', 'orders']) await go(`/${name}`)
  shownDay.set('2026-05-04')
  await command('关闭其它标签页')
  expect(state()).toEqual({ tabs: ['orders'], active: 'orders', at: '/orders' })
  expect(storedTabs.get()).toMatchObject([{ name: 'orders', path: '/orders', title: 'orders' }])
  await command('关闭全部标签页')
  expect(state()).toMatchObject({ tabs: [], at: '/home' })
  expect(storedTabs.get()).toEqual([])
  expect(shownDay.get()).toBe('2026-05-04')
})

test('kept screens stay as they were left, also without their tab; others begin afresh', async () => {
  const { go, close, screen: shown } = await start()
  await go('/orders')
  await shown().trigger('click')
  await go('/board')
  expect(shown().text()).toBe('0')
  await go('/fresh')
  await shown().trigger('click')
  expect(shown().text()).toBe('1')
  await go('/orders')
  expect(shown().text()).toBe('1')
  await go('/fresh')
  expect(shown().text()).toBe('0')
  for (const [name, left] of [
    ['orders', '2'],
    ['board', '0'], // the day that it showed has gone with its tab
  ] as const) {
    await go(`/${name}`)
    await shown().trigger('click')
    await close(name)
    await go(`/${name}`)
    expect(shown().text()).toBe(left)
  }
})

test('a kept screen is as far scrolled as it was left', async () => {
  const { go, screen: shown } = await start()
  await go('/orders')
  const part = shown().element
  part.scrollTop = 300
  part.dispatchEvent(new Event('scroll'))
  document.dispatchEvent(new Event('scroll'))
  await go('/board')
  part.scrollTop = 0 // the browser forgets it
  expect(await go('/orders')).toMatchObject({ scrollPosition: { x: 0, y: 0 } })
  expect(part.scrollTop).toBe(300)
})

test('a screen that fails says so, is logged once and can be tried again, while the other tabs go on', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => log.mockRestore())
  isBroken = true
  const { go, screen: shown } = await start()
  await go('/orders')
  await shown().trigger('click')
  await go('/failing')
  expect(document.querySelector('main')!.textContent).toContain('加载失败')
  expect(log).toHaveBeenCalledOnce()
  await go('/orders')
  expect(shown().text()).toBe('1')
  await go('/failing')
  isBroken = false
  document.querySelector<HTMLElement>('main .el-empty button')!.click()
  await flushPromises()
  expect(document.querySelector('main')!.textContent).toBe('好了')
})
