import { setTimeout as sleep } from 'node:timers/promises'
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openStudio, type Studio } from '@test/screen'
import { compareVersion } from './compareVersion'
import { skippedRelease } from './skippedRelease'
import UpdateNotice from './UpdateNotice.vue'

enableAutoUnmount(afterEach)

let offer: { version: string; isCoerce?: number }
let studio: Studio
const asked = () => studio.sent('getNewElectronVersion').length
let send: (channel: string) => void

beforeEach(() => {
  studio = openStudio()
  studio.answer('getNewElectronVersion', () => Response.json({ code: 1, data: offer }))
  send = vi.fn()
  vi.stubGlobal('desktopHost', { version: '2.9.4', send })
})
afterEach(() => void vi.unstubAllGlobals())

/** The home page's notice when the service names this release. */
async function offered(release: typeof offer) {
  offer = release
  const page = mount(UpdateNotice)
  await vi.waitFor(() => expect(page.text()).toContain(release.version))
  return {
    page,
    buttons: () => page.findAll('button').map((button) => button.text()),
    press: (text: string) =>
      page
        .findAll('button')
        .find((button) => button.text() === text)!
        .trigger('click'),
  }
}
async function notOffered(version: string) {
  offer = { version }
  const before = asked()
  const page = mount(UpdateNotice)
  await vi.waitFor(() => expect(asked()).toBe(before + 1))
  await sleep(50)
  expect(page.find('aside').exists()).toBe(false)
}

test.each([
  ['2.10', '2.9.4', 1],
  ['2.9.4.1', '2.9.4', 1],
  ['2.9.4', '2.9.4.0', 0],
  ['2.9', '2.9.4', -1],
  ['2.x.1', '2.9.0', 1],
])('%s against %s: %i', (a, b, result) => expect(compareVersion(a, b)).toBe(result))

test('a declined version is not offered again, a later one is', async () => {
  await notOffered('2.9.4')
  const { press, page } = await offered({ version: '3.0.0' })
  await press('跳过此版本')
  expect(page.find('aside').exists()).toBe(false)
  await notOffered('3.0.0')
  await offered({ version: '3.0.1' })
})

test('a forced update can only be accepted', async () => {
  const { buttons, press, page } = await offered({ version: '3.0.0', isCoerce: 1 })
  expect(buttons()).toEqual(['立即更新'])
  await press('立即更新')
  expect(send).toHaveBeenCalledWith('handleUpdate')
  expect(page.find('aside').exists()).toBe(false)
  expect(skippedRelease.get()).toBeUndefined()
})

test('a plain browser does not even ask', async () => {
  vi.unstubAllGlobals()
  mount(UpdateNotice)
  await sleep(50)
  expect(asked()).toBe(0)
})
