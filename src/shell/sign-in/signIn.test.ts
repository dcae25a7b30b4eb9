import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { storedUser } from '@/common/session'
import { storedRights } from '@/core/session'
import { settings } from '@/core/settings'
import { pressInBox, toasts } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import demoSettings from '../../../settings.json'
import { dropEndedSession, endSession } from '../session/endSession'
import { leaveWorkplace } from '../session/interruption'
import { awaitedState } from './qrServices'
import SignIn from './SignIn.vue'
import { leftOverPassword, rememberedAccount, rememberTick } from './useRememberedAccount'

enableAutoUnmount(afterEach)

let studio: Studio
const bodyOf = (path: string) => studio.sent(path).at(-1)

beforeEach(() => {
  studio = openStudio({ as: 'nobody' })
  const { signingText: _, ...page } = demoSettings
  Object.assign(settings, page)
})
afterEach(() => {
  // a call of an earlier test would end one before its time, and what it left behind closes the next one's boxes
  vi.restoreAllMocks()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function open() {
  const Empty = { template: '<i />' }
  const paths = ['/', '/home', '/login', '/storeChoice']
  const router = createRouter({
    history: createMemoryHistory(),
    routes: paths.map((path) => ({ path, component: Empty })),
  })
  await router.push('/login')
  const page = mount(SignIn, { attachTo: document.body, global: { plugins: [createPinia(), router] } })
  await flushPromises()

  const field = (label: string) => page.get<HTMLInputElement>(`input[aria-label="${label}"]`)
  const button = (text: string) =>
    page.findAll('button, [role=tab], label').find((item) => item.isVisible() && item.text().includes(text))!
  return {
    page,
    router,
    field,
    button,
    async type(fields: Record<string, string>) {
      for (const [label, text] of Object.entries(fields)) {
        await field(label).setValue(text)
        await field(label).trigger('blur')
      }
    },
    async press(text: string) {
      await button(text).trigger('click')
      await flushPromises()
    },
    /** Presses the visible form's own button. */
    submit: () =>
      page
        .findAll('form')
        .find((form) => form.isVisible())!
        .trigger('submit'),
    at: (path: string) => vi.waitFor(() => expect(router.currentRoute.value.path).toBe(path)),
  }
}

const said = (text: string) => vi.waitFor(() => expect(toasts().at(-1)).toBe(text))
const codeTold = () => /：(\d{6})/.exec(studio.told.at(-1)!)![1]!

test('a refused sign-in and a lost connection keep what was typed; the next try gets in', async () => {
  const { type, submit, field, at, page } = await open()
  await submit()
  await vi.waitFor(() => expect(page.text()).toContain('密码不能为空'))

  await type({ 账号: '13800000001', 密码: 'wrong' })
  await submit()
  await said('账号或密码错误')
  await type({ 密码: ' demo\t2026 ' })
  const reconnect = studio.cutOff()
  await submit()
  await said('网络连接失败，请检查网络后重试')
  expect([field('账号').element.value, field('密码').element.value]).toEqual(['13800000001', 'demo2026'])

  reconnect()
  studio.requests.length = 0
  await Promise.all([submit(), submit()])
  await at('/storeChoice')
  expect(studio.sent('user/login')).toHaveLength(1)
  expect(bodyOf('user/login')).toEqual({
    sorvaneStudioVersion: navigator.userAgent.toLowerCase(),
    username: '13800000001',
    password: 'demo2026',
    type: '1',
    identity: 1,
    isLoginLastStore: false,
  })
  expect(storedUser.get()).toMatchObject({ clerkName: '周慧敏' })
})

test('the last store can be entered again, and the flags arrive without white space', async () => {
  const first = await open()
  await first.type({ 账号: '13800000002' })
  await vi.waitFor(() => expect(first.page.text()).toContain('进入上次门店：-'))
  expect(first.page.findAll('input[type=checkbox]')[1]!.attributes('disabled')).toBeDefined()
  await first.type({ 密码: 'demo2026' })
  await first.submit()
  await first.at('/storeChoice')
  first.page.unmount()

  studio.answer(/getPermissionCss/, {
    code: 1,
    data: { authPer: { 'orderManage\n_delete ': 1 }, permissionCss: '#a{}' },
  })
  const { type, page, submit, at } = await open()
  await type({ 账号: '13800000002', 密码: 'demo2026' })
  await vi.waitFor(() => expect(page.text()).toContain('进入上次门店：晨光儿童摄影湖滨店'))
  await page.findAll('input[type=checkbox]')[1]!.setValue(true)
  await submit()
  await at('/home')
  await vi.waitFor(() => expect(storedRights.get()).toEqual({ orderManage_delete: 1 }))
  expect(document.head.textContent).toContain('#a{}')
})

test('whoever signs out is offered the store that they leave', async () => {
  studio.signIn()
  rememberedAccount.set('13800000001')
  studio.answer('getLastStore', { code: 1, data: { storeId: 1, storeName: '滨江店' } })
  const routes = [
    { path: '/home', component: { template: '<i />' } },
    { name: 'login', path: '/login', component: SignIn },
  ]
  const router = createRouter({ history: createMemoryHistory(), routes })
  await router.push('/home')
  const page = mount(RouterView, { global: { plugins: [createPinia(), router] } })
  await endSession()
  await leaveWorkplace(router)
  await vi.waitFor(() => expect(page.text()).toContain('进入上次门店：滨江店'))
})

test('a code by text message signs in; its button counts down', async () => {
  const { type, press, submit, button, at } = await open()
  await press('验证码登录')
  await press('获取验证码')
  await said('请输入手机号')
  for (const phone of ['1380000000', '138000000011', '12800000001']) {
    await type({ 手机号: phone })
    await press('获取验证码')
    await said('手机格式不正确')
  }
  expect(studio.told).toEqual([])

  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await type({ 手机号: '13800000001' })
  await press('获取验证码')
  expect(button('60s').attributes('disabled')).toBeDefined()
  await vi.waitFor(() => expect(studio.told).toHaveLength(1))
  vi.advanceTimersByTime(60_000)
  await flushPromises()
  expect(button('0s').attributes('disabled')).toBeDefined()
  vi.advanceTimersByTime(1000)
  await flushPromises()
  expect(button('重新发送').attributes('disabled')).toBeUndefined()

  await type({ 短信验证码: codeTold() })
  await submit()
  await at('/')
  expect(bodyOf('user/login')).toMatchObject({ type: '0', code: codeTold() })
  expect(bodyOf('user/login')).not.toHaveProperty('password')
})

test('a scan signs in when it belongs to the code that is shown and an account is bound', async () => {
  const { press, page, at } = await open()
  await press('钉钉扫码')
  const shown = () => new URL(page.get<HTMLIFrameElement>('iframe#bi_iframe').element.src).searchParams
  const back = shown().get('redirect_uri')!
  const post = (code: string, state = shown().get('state'), origin = new URL(back).origin) =>
    window.dispatchEvent(new MessageEvent('message', { data: `${back}?code=${code}&state=${state}`, origin }))

  const first = shown().get('state')
  post('4-a', first, 'https://elsewhere.example')
  post('4-b', 'ding')
  post('5-a')
  post('5-a') // both ways of hearing of a scan may report it
  await said('暂无绑定账号，请先注册')
  expect(storedUser.get()).toBeUndefined()
  post('4-c', first)

  studio.signIn('前台') // in another window
  post('4-d')
  await said('已有账号登录，请先退出')
  expect(storedUser.get()).toMatchObject({ clerkName: '林晓棠' })
  for (const { id } of studio.records.collection('sessions').all()) studio.records.collection('sessions').remove(id)
  await flushPromises()
  post('4-e')
  await at('/')
  expect(studio.sent('user/wxLogin')).toEqual(['5-a', '4-e'].map((code) => ({ code, loginType: '1' })))
})

test('an address that brings a foreign scan signs nobody in; one that returns from the code of this window does', async () => {
  const { origin } = location
  const arriveWith = (state: string) => history.replaceState(null, '', `${origin}/?code=4-a&state=${state}#/login`)
  for (const state of ['wei', 'ding', '', 'undefined']) {
    arriveWith(state)
    const { page } = await open()
    expect(location.search).toBe('')
    page.unmount()
  }
  expect(studio.sent('user/wxLogin')).toEqual([])

  awaitedState.set('ding4711')
  arriveWith('ding4711')
  await (await open()).at('/')
})

test.each(['password', 'textMessage'])('an account of the early-access client is sent there (%s)', async (kind) => {
  const assign = vi.spyOn(location, 'assign').mockImplementation(() => {})
  // not every service writes it as a number
  if (kind === 'textMessage') studio.answer('user/login', () => Response.json({ code: 0, errorCode: '23029' }))
  const { press, type, submit } = await open()
  if (kind === 'textMessage') await press('验证码登录')
  await type(kind === 'password' ? { 账号: '13800000099', 密码: 'x' } : { 手机号: '13800000099', 短信验证码: '1' })
  await submit()
  await vi.waitFor(() => expect(document.body.textContent).toContain('请至抢先版页面登录，页面自动跳转中...'))
  await vi.waitFor(() => expect(assign).toHaveBeenCalled(), 2000)
  expect(assign.mock.lastCall![0]).toMatch(/\/sorvane_manage_micro\/#\/login$/)
})

test('a service that gives the same token again signs nobody out', async () => {
  const ended = new Set<string>()
  vi.stubGlobal('desktopHost', {
    version: '2.9.4',
    hardwareAddress: async () => '',
    hasSecretStore: async () => false,
    noteEndedSession: async (session: string) => void ended.add(session),
    isEndedSession: async (session: string) => ended.has(session),
  })
  const { erpToken, ...user } = studio.signIn()
  studio.answer('user/login', { code: 1, data: { ...user, erpToken } })
  const signInAgain = async () => {
    const { page, type, submit, at } = await open()
    await type({ 账号: '13800000001', 密码: 'demo2026' })
    await submit()
    await at('/storeChoice')
    page.unmount()
  }
  await signInAgain()
  expect(studio.sent('user/logout')).toEqual([])
  await endSession()
  await signInAgain()
  await dropEndedSession() // as every new window does
  expect(storedUser.get()).toMatchObject({ clerkId: user.clerkId })
})

test('the remembered password lies in the protected store only', async () => {
  const secrets = new Map<string, string>()
  vi.stubGlobal('desktopHost', {
    version: '2.9.4',
    hardwareAddress: () => Promise.reject(new Error('none')),
    hasSecretStore: async () => true,
    saveSecret: async (key: string, secret: string) => void secrets.set(key, secret),
    readSecret: async (key: string) => secrets.get(key) ?? null,
    deleteSecret: async (key: string) => void secrets.delete(key),
    noteEndedSession: async () => {},
  })
  rememberedAccount.set('13800000001')
  rememberTick.set('true')
  leftOverPassword.set('demo2026') // left by an earlier release

  const first = await open()
  await vi.waitFor(() => expect(first.field('密码').element.value).toBe('demo2026'))
  expect(leftOverPassword.get()).toBeUndefined()
  await first.submit()
  await first.at('/storeChoice')
  expect(bodyOf('user/login')).toMatchObject({ sorvaneStudioVersion: '2.9.4' })
  expect([...secrets]).toEqual([['13800000001', 'demo2026']])
  first.page.unmount()

  const second = await open()
  await second.page.get('input[type=checkbox]').setValue(false)
  await second.submit()
  await vi.waitFor(() => expect(secrets.size).toBe(0))
  second.page.unmount()
  const third = await open()
  expect(third.field('账号').element.value).toBe('')
})

test('a free sign-up makes an account; a forgotten password is replaced', async () => {
  const { press, type, submit, page, at, field } = await open()
  await press('免费注册')
  await vi.dynamicImportSettled()
  await flushPromises()
  await type({ '企业/账号名称': '小満摄影', 手机号: '13911112222' })
  await press('获取验证码')
  await vi.waitFor(() => expect(studio.told).toHaveLength(1))
  await type({ 短信验证码: codeTold() })
  await submit()
  await vi.waitFor(() => expect(page.text()).toMatch(/请选择经营行业.*请选择所在城市/s))

  await page.getComponent({ name: 'ElSelect' }).vm.$emit('update:modelValue', 1)
  const region = page.getComponent({ name: 'ElCascader' }).vm
  region.$emit('update:modelValue', ['330000', '330100', '330106'])
  region.$emit('change', ['330000', '330100', '330106'])
  await submit()
  await said('请阅读并同意协议')
  expect(bodyOf('sorvane/store/addFreeStore')).toBeUndefined()
  await page.findAll('.agreement input')[0]!.setValue(true)
  await submit()
  await pressInBox('取消')
  await submit() // the store is there: nobody founds it twice
  await pressInBox('确定')
  expect(studio.sent('sorvane/store/addFreeStore')).toHaveLength(1)
  expect(bodyOf('sorvane/store/addFreeStore')).toMatchObject({
    manageName: '小満摄影',
    operateType: 1,
    province: '330000',
    cityName: '杭州市',
    countryName: '西湖区',
  })

  await press('忘记密码')
  await type({ 新密码: 'a' })
  await submit()
  await said('两次密码不一致,请重新输入')
  await type({ 手机号: '13911112222', 新密码: 'new pass', 再次输入新密码: 'newpass' })
  await press('获取验证码')
  await vi.waitFor(() => expect(studio.told).toHaveLength(2))
  await type({ 短信验证码: codeTold() })
  await submit()
  await said('重置成功，请重新登录')

  expect(field('账号').element.value).toBe('')
  await type({ 账号: '13911112222', 密码: 'newpass' })
  await submit()
  await at('/storeChoice')
  expect(storedUser.get()).toMatchObject({ storeName: '小満摄影', roleName: '店长' })
})
