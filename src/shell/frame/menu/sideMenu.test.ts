import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { type MenuGroup, lastMenu } from '@/common/menu'
import { storedUser } from '@/common/session'
import { permissionRules } from '@/core/page'
import { storedRights } from '@/core/session'
import { openStudio, type Studio } from '@test/screen'
import { markedMenuId } from './keptMenu'
import { pictureOf } from './pictures'
import { loadMenu } from './sideMenu.api'
import SideMenu from './SideMenu.vue'

enableAutoUnmount(afterEach)

const item = (menuId: number, name: string, url: string) => ({ menuId, name, url, icon1: null, icon2: null })
const orders: MenuGroup = {
  menuId: 1,
  name: '订单',
  icon1: null,
  list: [item(48, '订单管理', '/orderManage'), item(443, '内部页面', '/inner'), item(50, '帮助中心', '/helpCenter')],
}
const reports: MenuGroup = { menuId: 2, name: '报表', icon1: null, list: [item(60, '营业日报', '/report')] }

let answer: unknown
let studio: Studio
beforeEach(() => {
  answer = { code: 1, data: [orders, reports] }
  studio = openStudio()
  studio.answer(/permissionList/, () => Response.json(answer))
})

async function start(path = '/home') {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/:any', component: { render: () => null } },
      { path: '/report', children: [{ path: 'days', component: { render: () => null } }] },
    ],
  })
  await router.push(path)
  const menu = mount(SideMenu, {
    props: { isCollapsed: false },
    global: { plugins: [router] },
  })
  const settle = () => vi.waitFor(async () => (await flushPromises(), expect(menu.text()).toContain('订单')))
  await settle()
  const button = (text: string) => menu.findAll('button').find((found) => found.text() === text)
  return {
    menu,
    press: async (text: string) => {
      await button(text)!.trigger('click')
      await flushPromises()
    },
    go: async (to: string) => {
      await router.push(to)
      await flushPromises()
    },
    shown: () => menu.findAll('button').map((found) => found.text()),
    marked: () => menu.findAll('[aria-current=page]').map((found) => found.text()),
    at: () => router.currentRoute.value.path,
    /** From now on the user stays, with unsaved changes. */
    stay: () => router.beforeEach(() => false),
  }
}

test('one group is open at a time, and internal items are never listed', async () => {
  const { press, shown } = await start()
  expect(shown()).toEqual(['订单', '报表'])
  await press('订单')
  expect(shown()).toEqual(['订单', '订单管理', '帮助中心', '报表'])
  await press('报表')
  expect(shown()).toEqual(['订单', '报表', '营业日报'])
})

test('a group in which nothing is left takes the menu nowhere', async () => {
  answer = { code: 1, data: [{ menuId: 2, name: '报表' }, orders] }
  const { press, shown } = await start()
  await press('订单')
  expect(shown()).toEqual(['报表', '订单', '订单管理', '帮助中心'])
})

test('folded, the groups are told apart by their pictures', async () => {
  openStudio({ as: '平台运营' })
  const menu = await loadMenu('2')
  const names = menu.ok ? menu.data!.map(({ name }) => name) : []
  expect(names).toContain('系统')
  expect(new Set(names.map(pictureOf)).size).toBe(names.length)
})

test('the mark follows the screen and survives a reload', async () => {
  const { press, go, marked, at } = await start()
  await press('订单')
  await press('帮助中心')
  expect([at(), marked()]).toEqual(['/supportCenter', ['帮助中心']])
  await go('/orderManage')
  expect([marked(), markedMenuId.get()]).toEqual([['订单管理'], '48'])
  await go('/supportCenter')
  expect(marked()).toEqual(['帮助中心'])
  await go('/orderManage')
  await go('/detail-7')
  expect(marked()).toEqual(['订单管理'])
  await go('/home')
  expect([marked(), markedMenuId.get()]).toEqual([[], '48'])
  await go('/report/days')
  expect(markedMenuId.get()).toBe('60')
  await go('/orderManage')

  const reloaded = await start('/detail-7')
  await reloaded.press('订单')
  expect(reloaded.marked()).toEqual(['订单管理'])
  reloaded.stay()
  await reloaded.press('帮助中心')
  expect([reloaded.marked(), markedMenuId.get()]).toEqual([['订单管理'], '48'])
})

test('the menu is asked for again on the way; a failure keeps the last one', async () => {
  const { go, shown } = await start()
  answer = { code: 0, msg: '服务繁忙' }
  await go('/report')
  expect(shown()).toEqual(['订单', '报表'])
  answer = { code: 1 }
  await go('/home')
  await vi.waitFor(() => expect(shown()).toEqual([]))
  expect(lastMenu.get()).toEqual([])
})

test('choosing an item renews the rights', async () => {
  const { press } = await start()
  storedRights.remove()
  await press('订单')
  await press('订单管理')
  await vi.waitFor(() => expect(storedRights.get()).toBeDefined())

  // all flags were taken away in the meantime
  studio.answer('getPermissionCss', { code: 1, data: { authPer: null, permissionCss: '#delete { display: none }' } })
  await press('订单管理')
  await vi.waitFor(() => expect(storedRights.get()).toEqual({}))
  expect(permissionRules.get()).toContain('#delete')
})

test('without an enterprise every item offers to create one', async () => {
  storedUser.set({ ...storedUser.get()!, loginType: '1' })
  const { menu, press, at } = await start()
  await press('报表')
  await press('营业日报')
  expect([menu.emitted('needsEnterprise'), at()]).toEqual([[[]], '/home'])

  storedUser.set({ ...storedUser.get()!, loginType: 2 as unknown as string })
  await press('营业日报')
  expect(at()).toBe('/report')
})
