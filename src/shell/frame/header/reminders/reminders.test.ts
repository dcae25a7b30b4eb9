import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { storedUser } from '@/common/session'
import { press } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import ReminderBell from './ReminderBell.vue'

const screen = { render: () => null }
const router = createRouter({
  history: createMemoryHistory(),
  routes: ['/home', '/clientResourceManage'].map((path) => ({ path, component: screen })),
})

let studio: Studio
let bell: VueWrapper

beforeEach(async () => {
  studio = openStudio()
  await router.push('/home')
  bell = mount(ReminderBell, { global: { plugins: [router] }, attachTo: document.body })
  await vi.waitFor(() => expect(firstNotices()).toHaveLength(1))
})
afterEach(() => {
  bell.unmount()
  vi.useRealTimers()
})

const shown = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)].filter(
    ({ className, style }) => !className.includes('leave') && style.display !== 'none',
  )
const firstNotices = () => shown('.first-notice')
const urgent = () => shown('.notice')
const unread = () => bell.find('.el-badge__content').text()
const own = (status: number) => studio.records.collection('reminders').where({ clerkId: 1, status })
const socket = () => [...studio.sockets][0]!

test('unread reminders show at the start, urgent ones as they come', async () => {
  const before = own(0).length
  expect(unread()).toBe(String(before))
  expect(firstNotices()[0]!.textContent).toContain(own(0).at(-1)!.remindContent)

  studio.remind()
  studio.remind()
  await vi.waitFor(() => expect(urgent()).toHaveLength(2))
  expect(unread()).toBe(String(before + 2))
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', code: 'Escape' })) // closes a dialog, say
  await flushPromises()
  const [second, first] = urgent() // the newest stands first
  const [one, other] = own(0)
    .slice(-2)
    .map(({ customerId }) => studio.records.collection('customers').find(customerId)!)
  expect(first!.textContent).toContain(`客户微信:${one!.wechatNumber || '暂无'}`)
  expect(second!.textContent).toContain(`客户微信:${other!.wechatNumber || '暂无'}`)
  await press('已读', first!)
  await vi.waitFor(() => expect([urgent().length, unread()]).toEqual([1, String(before + 1)]))
  await press('客户详情', second!)
  await vi.waitFor(() => expect(router.currentRoute.value.path).toBe('/clientResourceManage'))
  expect(router.currentRoute.value.query).toMatchObject({ customerId: String(other!.id) })
})

test('nothing shows after the sign-out', async () => {
  storedUser.remove()
  studio.remind()
  await flushPromises()
  expect(urgent()).toHaveLength(0)
  bell.unmount()
  expect(studio.sockets.size).toBe(0)
  await vi.waitFor(() => expect(firstNotices()).toHaveLength(0))
})

test('a lost connection says so and is opened again, at once and then ever less often', async () => {
  vi.useFakeTimers()
  const { WebSocket: Working } = globalThis
  socket().lose()
  await vi.advanceTimersByTimeAsync(0)
  expect(studio.sockets.size).toBe(1)
  expect(bell.find('.lost').exists()).toBe(false)

  const attempts: number[] = []
  class Refused extends EventTarget {
    constructor() {
      super()
      attempts.push(Date.now())
      queueMicrotask(() => this.dispatchEvent(Object.assign(new Event('close'), { wasClean: false })))
    }
    close() {}
  }
  Object.assign(globalThis, { WebSocket: Refused })
  socket().lose()
  await vi.advanceTimersByTimeAsync(120_000)
  expect(bell.find('.lost').exists()).toBe(true)
  const pauses = attempts.slice(1).map((time, index) => (time - attempts[index]!) / 1000)
  expect(pauses).toEqual([2, 4, 8, 16, 30, 30])

  Object.assign(globalThis, { WebSocket: Working })
  await vi.advanceTimersByTimeAsync(30_000)
  expect(bell.find('.lost').exists()).toBe(false)
  socket().close()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(studio.sockets.size).toBe(0)
})

test('the drawer lists, marks and deletes by kind and state', async () => {
  const reminders = studio.records.collection('reminders')
  for (const { id } of own(0).slice(0, -7)) reminders.patch(id, { status: 1 })
  reminders.patch(own(0).at(-1)!.id, { remindType: '11' })
  await bell.get('.bell').trigger('click')
  const drawer = await vi.waitFor(() => {
    const found = document.querySelector('.reminders')!
    if (found.querySelectorAll('article').length !== 7) throw new Error('not loaded')
    return found
  })
  const [failedImport, overdue] = drawer.querySelectorAll('article')
  expect(failedImport!.textContent).not.toContain('客户详情')
  expect(overdue!.textContent).toContain('客户详情')
  failedImport!.querySelector<HTMLElement>('.content')!.click()
  expect(bell.findComponent({ name: 'ElDrawer' }).props('modelValue')).toBe(true)

  await press('设为已读', failedImport!)
  await vi.waitFor(() => expect(drawer.querySelectorAll('article')).toHaveLength(6))
  studio.remind()
  await vi.waitFor(() => expect(urgent()).toHaveLength(1))
  await press('全部设置为已读', drawer)
  await vi.waitFor(() => expect(urgent()).toHaveLength(0))
  await vi.waitFor(() => expect(drawer.textContent).toContain('没有提醒'))

  drawer.querySelectorAll<HTMLElement>('.el-radio-button input')[1]!.click()
  await vi.waitFor(() => expect(drawer.querySelectorAll('article')).toHaveLength(10))
  await press('删除所有', drawer)
  await vi.waitFor(() => expect(drawer.textContent).toContain('没有提醒'))
})

test('the bell tells nothing once all is read, also where the service sends nothing in place of an empty page', async () => {
  await bell.get('.bell').trigger('click')
  await vi.waitFor(() => expect(document.querySelectorAll('.reminders article').length).toBeGreaterThan(0))
  studio.answer('remind/list', { code: 1, data: null })
  await press('全部设置为已读', document.querySelector('.reminders')!)
  await vi.waitFor(() => expect(bell.findComponent({ name: 'ElBadge' }).props('hidden')).toBe(true))
})
