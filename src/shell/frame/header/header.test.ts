import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { storeApi } from '@/common/apis'
import { stopAnswer, stopRequest } from '@/common/imports/imports'
import { orderToFind } from '@/common/order-lists/handedOrder'
import { storedUser } from '@/common/session'
import { keptSettings } from '@/common/stores/storeSettings'
import { optionSource, useOptions } from '@/core/blocks'
import { dialog, pressInBox, settled, toasts, type } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import { stopImports } from './account/runningImports'
import HeaderBar from './HeaderBar.vue'

const screen = { render: () => null }
const router = createRouter({
  history: createMemoryHistory(),
  routes: [
    { name: 'main', path: '/', component: screen },
    { name: 'home', path: '/home', component: screen },
    { name: 'login', path: '/login', component: screen },
    { path: '/clientResourceManage', component: screen },
  ],
})

let studio: Studio
let header: VueWrapper | undefined
const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})

beforeEach(() => {
  reload.mockClear()
  studio = openStudio({ as: 'nobody' })
})
afterEach(() => {
  header?.unmount()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function open(role?: Parameters<Studio['signIn']>[0]) {
  const user = studio.signIn(role)
  await router.push('/home')
  header = mount(HeaderBar, { global: { plugins: [createPinia(), router] }, attachTo: document.body })
  const unread = studio.records.collection('reminders').where({ clerkId: user.clerkId, status: 0 }).length
  await vi.waitFor(() => expect(document.querySelector('.el-badge__content')?.textContent).toBe(String(unread)))
  return user
}

const page = () => document.body.textContent ?? ''
const button = (text: string) =>
  vi.waitFor(() => {
    const buttons = [...document.querySelectorAll<HTMLElement>('button, .el-dropdown-menu__item')]
    const found = buttons.findLast((element) => element.textContent?.trim() === text)
    if (!found) throw new Error(`no button ${text}`)
    return found
  })
async function press(text: string) {
  ;(await button(text)).click()
  await flushPromises()
}
const menuEntries = () =>
  [...document.querySelectorAll('.el-dropdown-menu__item')].map(({ textContent }) => textContent?.trim())

test('the menu offers only what the user may do', async () => {
  await open('前台')
  await button('修改密码')
  expect(menuEntries()).not.toContain('门店设置')
  expect(menuEntries()).not.toContain('切换门店')
  header!.unmount()

  await open('店长')
  await button('门店设置')
  await button('切换门店')
})

test('signing out asks once, and ends the session here and at the service, also when that is out of reach at first', async () => {
  studio = openStudio({ as: 'nobody', beyond: ['user/logout'] })
  const { erpToken } = await open()
  const ended: string[] = []
  vi.stubGlobal('desktopHost', { noteEndedSession: async (token: string) => void ended.push(token) })
  orderToFind.set('SV1')
  await press('退出登录')
  await vi.waitFor(() => expect(page()).toContain('确定进行[退出]操作?'))
  await pressInBox('取消')
  expect(router.currentRoute.value.name).toBe('home')

  const reconnect = studio.cutOff('user/logout')
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  localStorage.setItem('localPrinterA4', '前台打印机')
  await press('退出登录')
  await pressInBox('确定')
  await vi.waitFor(() => expect(router.currentRoute.value.name).toBe('login'))
  expect(orderToFind.get()).toBeUndefined()
  const kept = Object.entries(localStorage).filter(([key]) => !/^(openSave:|sessionStamp$)/.test(key))
  expect(Object.fromEntries(kept)).toEqual({
    localPrinterA4: '前台打印机',
    updateMainTabs: '[]',
  })
  expect(document.cookie).not.toContain(erpToken)
  expect(ended).toEqual([erpToken])

  const askWithOldToken = () =>
    storeApi.get('user/refreshUserInfo', undefined, { token: erpToken }).then(({ ok }) => ok)
  expect(await askWithOldToken()).toBe(true)
  reconnect()
  await vi.advanceTimersByTimeAsync(5000)
  await settled()
  expect(await askWithOldToken()).toBe(false)
})

test('whoever comes next has choices of their own, and hears nothing of what was asked before', async () => {
  await open()
  const load = vi.fn(async () => ({ ok: true as const, data: ['甲'], msg: '' }))
  const source = optionSource(load)
  useOptions(source)
  studio.refuse('user/refreshUserInfo', '不行')
  const release = studio.hold('user/refreshUserInfo')
  const asked = storeApi.get('user/refreshUserInfo')
  await press('退出登录')
  await pressInBox('确定')
  await vi.waitFor(() => expect(router.currentRoute.value.name).toBe('login'))
  useOptions(source)
  await release()
  expect([(await asked).ok, toasts(), load.mock.calls.length]).toEqual([false, [], 2])
})

test('a new password that was typed in two ways goes nowhere', async () => {
  await open()
  await press('修改密码')
  await vi.waitFor(() => expect(dialog()).toBeDefined())
  const typed = { 原密码: 'demo2026', 新密码: 'summer2027', 确认新密码: 'sumer2027', 短信验证码: '123456' }
  for (const [label, text] of Object.entries(typed)) await type(label, text)
  await press('确定')
  await vi.waitFor(() => expect(toasts()).toContain('两次密码不一致,请重新输入'))
  expect(studio.sent('updatePwd')).toEqual([])
})

test('signing out waits until the import window has stopped', async () => {
  const { storeId, clerkId } = await open()
  localStorage.setItem(`${storeId}_${clerkId}-import`, '2')
  stopAnswer.set(1) // left by an earlier try
  await press('退出登录')
  await vi.waitFor(() => expect(page()).toContain('目前存在正在导入的订单'))
  await pressInBox('确定')
  expect(stopRequest.get()).toBe(1)
  await new Promise((passed) => setTimeout(passed, 400))
  expect(router.currentRoute.value.name).toBe('home')
  stopAnswer.set(1)
  await vi.waitFor(() => expect(router.currentRoute.value.name).toBe('login'))
  expect(stopAnswer.get()).toBeUndefined()
})

test.each([
  ['确定', true],
  ['取消', false],
])('an import window that stays silent leaves the choice to the user: %s', async (choice, goesOn) => {
  const { storeId, clerkId } = await open()
  localStorage.setItem(`${storeId}_${clerkId}-import`, '1')
  vi.useFakeTimers()
  const stopped = stopImports()
  await vi.advanceTimersByTimeAsync(9_000)
  expect(page()).not.toContain('导入窗口没有响应')
  await vi.advanceTimersByTimeAsync(2_000)
  vi.useRealTimers()
  expect(page()).toContain('导入窗口没有响应')
  await pressInBox(choice)
  expect(await stopped).toBe(goesOn)
  expect(stopRequest.get()).toBe(goesOn ? 1 : undefined)
})

test('a refused store switch changes nothing, an accepted one starts the page again in the new store', async () => {
  const user = await open()
  await press('切换门店')
  await vi.waitFor(() => expect(page()).toContain('晨光婚纱摄影城西店'))
  document.querySelectorAll<HTMLElement>('.el-radio')[1]!.click()
  const allow = studio.refuse(/switchBusiness/, '该门店已停用')
  await press('确定')
  await vi.waitFor(() => expect(toasts()).toContain('该门店已停用'))
  expect(storedUser.get()).toEqual(user)

  allow()
  await press('确定')
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
  expect(storedUser.get()).toMatchObject({ storeId: 2, storeName: '晨光婚纱摄影城西店' })
  expect(keptSettings.get()).toBeUndefined()
})

test("store settings survive a refusal as they were edited, and take back nothing of a colleague's", async () => {
  // a store that has never chosen its incomes
  studio.records.collection('storeSettings').patch(1, { reportSaleReceivableList: null } as object)
  await open()
  await press('门店设置')
  const toggle = await vi.waitFor(() => {
    const found = document.querySelector<HTMLElement>('[aria-label="开单必须填写开发人"]')
    if (!found) throw new Error('not loaded')
    return found
  })
  toggle.click()
  await flushPromises()
  const allow = studio.refuse(/saveSettingInfo/, '系统维护中')
  await press('保存')
  await vi.waitFor(() => expect(toasts()).toContain('系统维护中'))
  expect(toggle.getAttribute('aria-checked')).toBe('true')
  expect(keptSettings.get()!.developerRequired).toBe(0)

  studio.records.collection('storeSettings').patch(1, { channelRequired: 1, deleteImgLimits: ['2'] })
  allow()
  await press('保存')
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
  expect(toasts()).toContain('同事刚修改了开单必须填写渠道、以下情况不允许删除照片，已为您保留')
  expect(keptSettings.get()!.developerRequired).toBe(1)
  expect(studio.records.collection('storeSettings').find(1)).toMatchObject({
    developerRequired: 1,
    channelRequired: 1,
    deleteImgLimits: ['2'],
    autoPushYuns: ['0', '1'],
    reportSaleReceivableList: null,
  })
})
