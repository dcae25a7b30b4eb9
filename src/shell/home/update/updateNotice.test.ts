import { setTimeout as sleep } from 'node:timers/promises'
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { signIn, usePeers } from '@test/peers'
import { localStore } from '@/core/storage'
import { compareVersion } from './compareVersion'
import UpdateNotice from './UpdateNotice.vue'

enableAutoUnmount(afterEach)

let offer: { version?: string; isCoerce?: number } | null
let send: (channel: string) => void

beforeEach(() => {
  const { records } = usePeers(({ url }) =>
    url.endsWith('/user/getNewElectronVersion') ? Response.json({ code: 1, data: offer }) : undefined,
  )
  signIn(records)
  send = vi.fn()
  vi.stubGlobal('desktopHost', { version: '2.9.4', send })
})
afterEach(() => void vi.unstubAllGlobals())

/** What the home page offers when the service names this version. */
async function offered(version?: string, isCoerce = 0) {
  offer = { version, isCoerce }
  const page = mount(UpdateNotice)
  await sleep(30) // there may be nothing to wait for
  return page
}
const press = (page: Awaited<ReturnType<typeof offered>>, text: string) =>
  page
    .findAll('button')
    .find((button) => button.text() === text)!
    .trigger('click')

test.each([
  ['2.10', '2.9.4', 1],
  ['2.9.4.1', '2.9.4', 1],
  ['2.9.4', '2.9.4.0', 0],
  ['2.9', '2.9.4', -1],
  ['2.x.1', '2.9.0', 1],
])('%s against %s: %i', (a, b, result) => expect(compareVersion(a, b)).toBe(result))

test('a declined version is not offered again, a later one is', async () => {
  expect((await offered('2.9.4')).find('aside').exists()).toBe(false)
  const page = await offered('3.0.0')
  await press(page, '跳过此版本')
  expect(page.find('aside').exists()).toBe(false)
  expect(localStore.get('skipUpdated')).toBe('3.0.0')
  expect((await offered('3.0.0')).find('aside').exists()).toBe(false)
  expect((await offered('3.0.1')).text()).toContain('3.0.1')
})

test('a forced update can only be accepted', async () => {
  const page = await offered('3.0.0', 1)
  expect(page.findAll('button').map((button) => button.text())).toEqual(['立即更新'])
  await press(page, '立即更新')
  expect(send).toHaveBeenCalledWith('handleUpdate')
  expect(page.find('aside').exists()).toBe(false)
  expect(localStore.get('skipUpdated')).toBeUndefined()
})

test('a plain browser is offered nothing', async () => {
  vi.unstubAllGlobals()
  expect((await offered('3.0.0')).find('aside').exists()).toBe(false)
})
