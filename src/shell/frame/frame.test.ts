import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { RegionField } from '@/common/regions'
import { storedUser, type UserInfo } from '@/common/session'
import { bus } from '@/core/bus'
import type { DesktopHost } from '@/core/host'
import { untilNextUser } from '@/core/nextUser'
import { sessionToken } from '@/core/session'
import { hasUnsavedWork, useUnsavedWork } from '@/core/unsavedWork'
import { changeElsewhere } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import { findWayBack, followSession, interruptSession } from '../session/interruption'
import { onlyInStore } from '../session/onlyInStore'
import MainFrame from './MainFrame.vue'
import { markedMenuId } from './menu/keptMenu'
import { forgetsSignIn } from './useFrame'

enableAutoUnmount(afterEach)

let studio: Studio
beforeEach(() => {
  studio = openStudio({ as: 'nobody' })
  setActivePinia(createPinia())
})
afterEach(() => {
  vi.unstubAllGlobals()
})

async function open(path = '/home') {
  const screen = (name: string) => ({ name, path: `/${name}`, component: { render: () => null } })
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      {
        name: 'main',
        path: '/',
        component: MainFrame,
        beforeEnter: onlyInStore,
        redirect: '/home',
        children: ['home', 'orders', 'storeData'].map(screen),
      },
      screen('login'),
      screen('storeChoice'),
    ],
  })
  await router.push(path)
  const page = mount(
    { template: '<router-view />' },
    { global: { plugins: [router], stubs: { HeaderBar: true } }, attachTo: document.body },
  )
  await flushPromises()
  return { page, router, at: () => router.currentRoute.value.path }
}

test('only signed-in users get in; the sign-in may end while they work', async () => {
  expect((await open()).at()).toBe('/login')

  studio.signIn()
  let untick = (_forget: boolean) => {}
  const host: Partial<DesktopHost> = {
    on(_, listener) {
      untick = listener as typeof untick
      return () => {}
    },
  }
  vi.stubGlobal('desktopHost', host)
  const { router, page, at } = await open()
  expect(page.find('[role=tablist]').exists()).toBe(false)
  untick(true)
  expect([at(), forgetsSignIn.get()]).toEqual(['/home', true])
  await router.push('/orders')
  expect(at()).toBe('/login')
})

test('who has not chosen a store yet gets no further than the stores of the group', async () => {
  const { storeId: _, ...user } = studio.signIn()
  storedUser.set(user as UserInfo)
  expect((await open('/orders')).at()).toBe('/storeChoice')
  const { router, at } = await open('/storeData')
  expect(at()).toBe('/storeData')
  await router.push('/orders')
  expect(at()).toBe('/storeChoice')
  storedUser.set({ loginType: '1' } as UserInfo) // a visitor has none to choose
  expect((await open('/orders')).at()).toBe('/orders')
})

test('a visitor founds an enterprise and goes on in its store', async () => {
  const visitor = studio.records.collection('clerks').insert({
    ...studio.records.collection('clerks').find(4)!,
    id: undefined,
    storeId: 0,
    roleIds: [],
    name: '用户0001',
    account: '13900000001',
  })
  const session = studio.records.collection('sessions').insert({ token: 'visit', clerkId: visitor.id, storeId: 1 })
  storedUser.set({ loginType: '1', account: visitor.account } as UserInfo)
  sessionToken.set(session.token)
  markedMenuId.set('48')
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})

  const choices = untilNextUser(new Set(['of no store']))
  const { page } = await open()
  bus.emit('needsEnterprise')
  await flushPromises()
  const dialog = document.querySelector('.el-dialog')!
  const field = (label: string) => {
    const item = [...dialog.querySelectorAll('.el-form-item')].find(({ textContent }) => textContent!.includes(label))!
    return { item, input: item.querySelector('input')! }
  }
  const type = (label: string, text: string) => {
    field(label).input.value = text
    field(label).input.dispatchEvent(new Event('input'))
  }
  const save = async () => {
    dialog.querySelector<HTMLElement>('.el-dialog__footer .el-button--primary')!.click()
    await flushPromises()
  }

  const region = page.findComponent(RegionField)
  region.vm.$emit('update:modelValue', ['33', '3301', '330106'])
  region.vm.$emit('choose', { province: '33', provinceName: '浙江省', country: '330106', countryName: '西湖区' })
  type('门店名称', '小满摄影')
  type('客服电话', '0571-1234567')
  await save()
  await vi.waitFor(() => expect(field('详细地址').item.textContent).toContain('请输入'))
  expect(studio.sent(/createStore/)).toEqual([])

  type('详细地址', '文三路 1 号')
  await save()
  await vi.waitFor(() => expect(reload).toHaveBeenCalled())
  expect(studio.sent(/createStore/)).toMatchObject([
    { storeName: '小满摄影', telephone: visitor.account, isMobileCode: 1, orderDelTime: '0' },
  ])
  expect(storedUser.get()).toMatchObject({ loginType: '2', storeName: '小满摄影' })
  expect([markedMenuId.get(), choices.size]).toEqual([undefined, 0])
  // what was open elsewhere showed a store that isn't theirs
  expect(studio.records.collection('sessions').where({ token: 'visit' })).toEqual([])
})

test('unsaved work waits until a store is chosen elsewhere, and goes only when it is another one', async () => {
  const user = studio.signIn()
  const { router, at } = await open('/orders')
  followSession(router)
  mount({ setup: () => void useUnsavedWork(() => true), render: () => null })
  /** With the same token each time. */
  const signInElsewhere = async (storeId: number | null) => {
    changeElsewhere('userinfo', JSON.stringify({ ...user, storeId }))
    changeElsewhere('sessionStamp', crypto.randomUUID())
    await flushPromises()
    return [at(), hasUnsavedWork()]
  }
  expect(await signInElsewhere(null)).toEqual(['/login', true])
  expect(await signInElsewhere(user.storeId)).toEqual(['/orders', true])
  expect(await signInElsewhere(null)).toEqual(['/login', true])
  expect(await signInElsewhere(user.storeId + 1)).toEqual(['/home', false])
  await router.push('/storeChoice')
  expect(await signInElsewhere(user.storeId)).toEqual(['/home', false])
})

test('the way back to another store keeps the tokens of the sign-in where the store tells none', async () => {
  const { erpToken: _, universityToken: __, ...user } = studio.signIn()
  const { router } = await open('/orders')
  interruptSession(router)
  studio.answer(/switchBusiness/, { code: 1, data: user })
  const tokens = { erpToken: 'new', universityToken: 'training' }
  const back = await findWayBack({ ...user, ...tokens, storeId: user.storeId + 1 })
  expect(back).toMatchObject({ place: '/orders', session: { storeId: user.storeId, ...tokens } })
})
