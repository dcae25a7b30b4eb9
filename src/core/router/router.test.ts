import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createAppRouter } from '.'
import { ask } from '../feedback'
import { lastBuildStamp } from './guard'

const screen = { template: '<i />' }
const replacedBy = ({ fullPath }: { fullPath: string }) => (fullPath.includes('own') ? undefined : '/plain')
const screens = [
  { name: 'home', path: '/home', component: screen },
  { name: 'plain', path: '/plain', component: screen },
  { name: 'variant', path: '/variant', component: screen, meta: { replacedBy } },
]
const start = () => createAppRouter({ frame: screen, home: '/home', screens, pages: [] })

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})
afterEach(() => vi.restoreAllMocks())

test.each([
  ['/variant', '/plain'],
  ['/variant?own=1', '/variant?own=1'],
  ['/no/such/screen', '/home'],
])('%s leads to %s', async (from, to) => {
  const router = start()
  await router.push(from)
  expect(router.currentRoute.value.fullPath).toBe(to)
})

test('a new build reloads the page once', () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  delete window.sorvaneRidoZidVersion
  start()
  for (const stamp of ['1', '1', '2', '2']) window.getSorvaneRidoZidVersion(stamp)
  expect(reload).toHaveBeenCalledOnce()
  expect(lastBuildStamp.get()).toBe('2')
})

test('lost code of a screen: its address again, then a reload, then a minute of rest', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const steps: string[] = []
  vi.spyOn(location, 'reload').mockImplementation(() => void steps.push('reload'))
  vi.spyOn(location, 'assign').mockImplementation((address) => void steps.push(String(address).split('#')[1]!))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const router = start()
  router.addRoute('main', {
    name: 'lost',
    path: '/lost',
    component: () => Promise.reject(new TypeError('Failed to fetch dynamically imported module: lost.js')),
  })
  const fail = () => router.push('/lost?id=1')
  for (let time = 0; time < 3; time++) await fail()
  expect(steps).toEqual(['/lost?id=1', 'reload'])
  vi.setSystemTime(Date.now() + 60_001)
  await fail()
  expect(steps).toEqual(['/lost?id=1', 'reload', '/lost?id=1'])
  vi.useRealTimers()
})

test('a question outlasts a change of the address, and is declined when its screen is left', async () => {
  const router = start()
  await router.push('/home')
  let answer: boolean | undefined
  const asked = ask('确认删除?').then((given) => (answer = given))
  await router.push('/home?status=2')
  window.dispatchEvent(new Event('hashchange'))
  await vi.waitFor(() => expect(document.querySelector('.el-message-box')).not.toBeNull())
  expect(answer).toBeUndefined()
  await router.push('/plain')
  expect(await asked).toBe(false)
})
