import { expect, onTestFinished, test } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { storeApi } from '@/common/apis'
import { runningUploads } from '@/common/imports/imports'
import { storedUser, type UserInfo } from '@/common/session'
import { sessionToken } from '@/core/session'
import { pressInBox, settled } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { shellPages } from '../routes'
import StoreChoice from './StoreChoice.vue'

test('groups and stores as cards, by category when asked for; a store is entered, a refusal changes nothing', async () => {
  const { page, user: before, refuse, at } = await openScreen(StoreChoice, { route: '/storeChoice' })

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
    await settled()
  }
  const allow = refuse(/switchBusiness/, '没有权限')
  await enter()
  expect([storedUser.get(), at()]).toEqual([before, '/storeChoice'])
  allow()

  // back from a store that still imports photos
  runningUploads.set('1', async () => void runningUploads.delete('1'))
  await enter()
  await pressInBox('取消')
  expect([storedUser.get(), runningUploads.size]).toEqual([before, 1])
  await enter()
  await pressInBox('确定')
  await settled()
  expect(runningUploads.size).toBe(0)
  expect(storedUser.get()).toMatchObject({ storeName: stores[1], clerkId: before.clerkId })
  expect(at()).toBe('/home')
})

test('whoever goes on in the same store lets its imports run', async () => {
  const { page, user, at, hold } = await openScreen(StoreChoice, { route: '/storeChoice' })
  const arrive = hold('user/refreshUserInfo')
  const sent = storeApi.get('user/refreshUserInfo')
  runningUploads.set('1', async () => void runningUploads.delete('1'))
  onTestFinished(() => runningUploads.clear())
  const card = page.findAll('.enter-card').find((one) => one.text().includes(user.storeName))!
  await card.trigger('click')
  await settled()
  await arrive()
  expect([at(), runningUploads.size, (await sent).ok]).toEqual(['/home', 1, true])
})

test.each([{ groupList: [], storeList: null }, {}, null])(
  'who may enter %j isn’t left before an empty choice',
  async (data) => {
    const studio = openStudio({ as: 'nobody' })
    studio.records.collection('clerks').patch(4, { storeId: 0, roleIds: [] })
    studio.records.collection('sessions').insert({ token: 'visit', clerkId: 4, storeId: 1 })
    sessionToken.set('visit')
    storedUser.set({ clerkId: 4, storeId: 0, loginType: '1' } as UserInfo)
    studio.answer('user/getGroupStoreList', { code: 1, data })
    const { at } = await openScreen(StoreChoice, { route: '/storeChoice' })
    expect(at()).toBe('/home')
  },
)

test('without a session the way leads to the sign-in', async () => {
  storedUser.remove()
  const router = createRouter({ history: createMemoryHistory(), routes: shellPages })
  await router.push('/storeChoice')
  expect(router.currentRoute.value.name).toBe('login')
})
