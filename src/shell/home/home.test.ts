import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { storedUser } from '@/common/session'
import { bus } from '@/core/bus'
import { toasts } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import { clockTexts } from './clockTexts'
import HomeWorkbench from './HomeWorkbench.vue'

enableAutoUnmount(afterEach)

let studio: Studio
beforeEach(() => void (studio = openStudio()))

const screens = ['/home', '/clientResourceManage', '/takenControl', '/supportCenter', '/editionManage']
const item = (menuId: number, name: string, url: string) => ({ menuId, name, url, icon1: null, icon2: null })

/** The home page of a user whose menu holds these items. */
async function open(...list: ReturnType<typeof item>[]) {
  studio.answer(/permissionList/, { code: 1, data: [{ menuId: 1, list }] })
  const router = createRouter({
    history: createMemoryHistory(),
    routes: screens.map((path) => ({ path, component: { render: () => null } })),
  })
  await router.push('/home')
  const page = mount(HomeWorkbench, { global: { plugins: [createPinia(), router] }, attachTo: document.body })
  await vi.waitFor(() => expect(page.find('.loading').exists()).toBe(false))
  const buttons = (text: string) => page.findAll('button').filter((button) => button.text().includes(text))
  const press = async (text: string) => {
    await buttons(text)[0]!.trigger('click')
    await flushPromises()
  }
  return { page, router, buttons, press, at: () => router.currentRoute.value.fullPath }
}

test('to-dos lead to their screens, for users whose menu holds what they are about', async () => {
  const { press, at } = await open(item(1, '客资管理', '/clientResourceManage'), item(2, '选片', '/choosePhotosList'))
  await press('待分配客资')
  expect(at()).toBe('/clientResourceManage?customerId=ALLOT')
  await press('今日选片')
  expect(at()).toBe('/takenControl?customerId=1')
})

test('whoever shoots is led to the shootings of the day, and reads the other figures', async () => {
  const { buttons, page, press, at } = await open(item(1, '拍照', '/takePhotos'))
  expect(buttons('今日选片')).toHaveLength(0)
  expect(page.text()).toContain('今日选片')
  await press('今日拍摄')
  expect(at()).toBe('/takenControl?customerId=0')
})

test('a figure that the service doesn’t tell is no 0', async () => {
  studio.answer('todayData', { code: 1, data: { photoNum: 0, orderNum: 2 } })
  studio.answer('customer/tab/count', { code: 1, data: null })
  const { page } = await open()
  await vi.waitFor(() => expect(page.text()).toContain('0今日拍摄'))
  for (const told of ['–待跟进客资', '–今日选片', '到店–', '成交2']) expect(page.text()).toContain(told)
})

test('whoever has no enterprise is offered to found one, wherever they want to go', async () => {
  storedUser.set({ ...studio.user, loginType: '1' })
  studio.answer(/refreshUserInfo/, { code: 0 })
  const offered = vi.fn()
  const stop = bus.on('needsEnterprise', offered)
  const { press, at } = await open(item(1, '客资管理', '/clientResourceManage'))
  await press('待分配客资')
  await press('如何录入一条新客资')
  stop()
  expect(offered).toHaveBeenCalledTimes(2)
  expect(at()).toBe('/home')
})

async function inEditor(name: string) {
  const buttons = [...document.querySelectorAll<HTMLElement>('.el-dialog button')]
  buttons.find(({ textContent }) => textContent?.includes(name))!.click()
  await vi.waitFor(flushPromises)
}

test('shortcuts: one to six of them, in an order that a refusal puts back as it is stored', async () => {
  const { clerkId } = studio.user
  const quickMenu = studio.records.collection('quickMenu')
  ;[901, 902, 903, 901, 902, 903].forEach((menuId, sort) => quickMenu.insert({ id: sort + 1, clerkId, menuId, sort }))
  const { page, press } = await open(
    item(901, '版本', '/editionManage'),
    item(902, '客资', '/clientResourceManage'),
    item(903, '摄控', '/takenControl'),
    item(1, '帮助', '/helpCenter'),
  )
  const shown = () =>
    page
      .findAll('.shortcut')
      .map((shortcut) => shortcut.text())
      .join(' ')
  const moveRight = async (index: number) => {
    await page.findAll('.shortcut')[index]!.trigger('keydown', { key: 'ArrowRight', ctrlKey: true })
    await flushPromises()
  }

  await moveRight(0)
  expect(shown()).toBe('客资 版本 摄控 版本 客资 摄控')
  expect(quickMenu.find(1)?.sort).toBe(1)
  await press('编辑')
  await inEditor('帮助')
  expect(toasts().at(-1)).toBe('最多添加六种快捷方式')

  quickMenu.remove(6) // elsewhere
  await moveRight(0)
  expect(toasts().at(-1)).toContain('快捷方式在别处改动过')
  await expect.poll(shown).toBe('客资 版本 摄控 版本 客资')
  quickMenu.remove(2, 3, 5)
  await inEditor('版本')
  expect(toasts().at(-1)).toBe('删除成功')
  await inEditor('版本')
  expect(toasts().at(-1)).toBe('最少保留一种快捷方式')
})

test('the first shortcut is added where the service refuses to list none; later ones don’t go with a refusal', async () => {
  const refuse = () => studio.refuse('quickMenu/getList', '暂无数据')
  const comeBack = refuse()
  const { page, press } = await open(item(901, '版本', '/editionManage'), item(902, '客资', '/clientResourceManage'))
  await press('添加功能')
  comeBack()
  await inEditor('客资')
  expect(studio.sent('addQuickMenu')).toEqual([{ menuId: 902, sort: 0 }])
  await expect.poll(() => page.find('.shortcut').exists()).toBe(true)
  refuse()
  await inEditor('版本')
  await expect.poll(() => page.text()).toContain('快捷方式编辑暂时无法加载')
})

test('the page stands when only the store service answers, and says what is missing', async () => {
  const comeBack = studio.answer(/^(?!\/storeApi\/)/, () => new Response(null, { status: 503 }))
  const { page, press } = await open()
  expect(page.text()).toContain('客资数据暂时无法加载')
  expect(page.get('.code').text()).toContain('暂时无法加载')
  expect(page.text()).toContain('图片服务器剩余空间暂时未知')
  expect(page.text()).toContain('秋日亲子野餐会')
  expect(toasts()).toEqual([])

  comeBack()
  await press('重试')
  await vi.waitFor(() => expect(page.text()).toMatch(/[1-9]\d*待跟进客资/))
  expect(page.text()).not.toContain('客资数据暂时无法加载')
})

test('the figures of today are another day’s on the next morning', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const { page } = await open()
  studio.answer('todayData', { code: 1, data: { photoNum: 41 } })
  vi.setSystemTime(Date.now() + 86_400_000)
  await vi.advanceTimersByTimeAsync(60_000)
  await vi.waitFor(() => expect(page.text()).toContain('41今日拍摄'))
})

test('the user record is brought up to date, but never brings a session back', async () => {
  const user = studio.user
  storedUser.set({ ...user, imgServer: '' })
  const { page } = await open()
  await vi.waitFor(() => expect(page.text()).toMatch(/图片服务器剩余空间[\d.]+GB/))
  expect(storedUser.get()).toEqual(user)
  page.unmount()

  studio.answer(/refreshUserInfo/, () => {
    storedUser.remove() // signed out in the meantime
    return undefined
  })
  const later = await open()
  await vi.waitFor(() => expect(later.page.text()).toContain('图片服务器剩余空间未设置'))
  expect(storedUser.get()).toBeUndefined()
})

test('the clock', () => {
  expect(clockTexts(new Date(2026, 0, 5, 9, 5, 7))).toEqual({ date: '2026-1-5', weekday: '星期一', time: '9:05:07' })
})
