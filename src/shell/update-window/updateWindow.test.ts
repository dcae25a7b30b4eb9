import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import type { MessagesFromHost } from '@/core/host'
import UpdateWindow from './UpdateWindow.vue'

enableAutoUnmount(afterEach)

let isOpen: boolean
let listeners: Map<string, (payload: unknown) => void>
beforeEach(() => {
  vi.useFakeTimers()
  isOpen = true
  listeners = new Map()
  vi.stubGlobal('desktopHost', {
    on: (channel: string, listener: (payload: unknown) => void) => listeners.set(channel, listener),
    send() {},
    closeWindow: async () => {
      isOpen = false
    },
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

function open() {
  const page = mount(UpdateWindow)
  const shown = () => ({
    heading: page.get('h1').text(),
    bar: page.get<HTMLElement>('.bar div').element.style.width,
    figure: page.find('.progress span').exists() ? page.get('.progress span').text() : '',
  })
  async function hear<C extends keyof MessagesFromHost>(channel: C, payload: MessagesFromHost[C]) {
    listeners.get(channel)!(payload)
    await nextTick()
    return shown()
  }
  return { shown, hear }
}

test('shows the progress of either kind of update', async () => {
  const { shown, hear } = open()
  expect(shown()).toEqual({ heading: '正在检测更新最新版本', bar: '0%', figure: '' })
  expect(await hear('downloadProgress', { percent: 45.678 })).toMatchObject({ bar: '45.68%', figure: '45.68%' })
  expect(await hear('updateAppProgress', { percent: 0.456 })).toMatchObject({ bar: '46%', figure: '46%' })
  expect(await hear('message', '正在安装')).toEqual({ heading: '正在安装', bar: '46%', figure: '46%' })
})

test.each([
  ['下载完成，即将自动重启应用', '100%'],
  ['下载完成，即将重新安装应用', '30%'],
])('closes five seconds after "%s"', async (text, bar) => {
  const { hear } = open()
  await hear('downloadProgress', { percent: 30 })
  expect(await hear('message', text)).toEqual({ heading: text, bar, figure: bar })
  vi.advanceTimersByTime(4999)
  expect(isOpen).toBe(true)
  vi.advanceTimersByTime(1)
  expect(isOpen).toBe(false)
})
