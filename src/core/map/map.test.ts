import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toasts } from '@test/page'
import { usePeers } from '@test/peers'
import { settings } from '../settings'
import { MapPicker, type MapStart } from '.'

beforeEach(async () => {
  const script = await usePeers().app.request('/kestrow_open_platform/demo/maps')
  window.eval(await script.text()) // what a script element does in a browser
  Object.assign(settings, { amapCity: '杭州', amapCentre: [120.16, 30.25] })
})
afterEach(() => {
  delete window.AMap
  vi.restoreAllMocks()
  document.body.innerHTML = ''
})

const view = { width: 1000, height: 380 }

async function openPicker(parentSon?: MapStart) {
  const shown = vi.spyOn(window.AMap!.Map.prototype, 'setZoomAndCenter')
  for (const [name, size] of [
    ['clientWidth', view.width],
    ['clientHeight', view.height],
  ] as const) {
    vi.spyOn(HTMLElement.prototype, name, 'get').mockReturnValue(size)
  }
  const picker = mount(MapPicker, { props: { parentSon }, attachTo: document.body })
  await vi.waitFor(() => picker.get('input'))
  return {
    picker,
    shown,
    /** Presses the map so many pixels from its centre. */
    click(right: number, down: number) {
      const at = { clientX: view.width / 2 + right, clientY: view.height / 2 + down }
      picker.get('svg').element.dispatchEvent(new PointerEvent('pointerdown', { ...at, bubbles: true }))
      window.dispatchEvent(new PointerEvent('pointerup', at))
    },
    async search(text: string) {
      await picker.get('input').setValue(text)
      await picker.get('input').trigger('keydown', { key: 'Enter' })
    },
    text: () => picker.get('input').element.value,
    markers: () => picker.findAll('[data-marker]').length,
    chosen: () =>
      ((picker.emitted('sonMapLngLat') ?? []) as [{ lng: number; lat: number; name: string }][]).map(
        ([place]) => place,
      ),
  }
}

test('a search marks the first place and shows them all', async () => {
  const { picker, shown, search, markers, chosen } = await openPicker({ site: '', lng: '120.161', lat: '30.2545' })
  expect(markers()).toBe(1)
  await search('湖滨')
  await vi.waitFor(() => expect(chosen()).toEqual([{ lng: 120.161, lat: 30.2545, name: '晨光儿童摄影湖滨店' }]))
  const [zoom, [lng, lat]] = shown.mock.lastCall as [number, [number, number]]
  expect([zoom, lng.toFixed(4), lat.toFixed(4), markers()]).toEqual([16, '120.1620', '30.2540', 1])

  await search('无此地')
  await vi.waitFor(() => expect(toasts()).toContain('没有找到“无此地”'))
  expect([markers(), chosen().length]).toEqual([0, 1])
  picker.unmount()
})

test('of two quick clicks the second counts, with its own address; the lake has none', async () => {
  const { picker, click, text, markers, chosen } = await openPicker()
  expect([text(), markers()]).toEqual(['', 0])
  click(100, -20)
  click(200, -20)
  await vi.waitFor(() => expect(chosen()).toHaveLength(1))
  const [place] = chosen()
  expect(place!.name).toMatch(/^浙江省杭州市.+路\d+号$/)
  expect([text(), markers(), place!.lng > 120.22]).toEqual([place!.name, 1, true])

  click(-50, 10)
  await vi.waitFor(() => expect(toasts()).toContain('这里没有地址，请换个位置'))
  await flushPromises()
  expect([markers(), chosen().length]).toEqual([0, 1])
  picker.unmount()
})

test('a service that cannot be reached can be tried again', async () => {
  const service = window.AMap
  delete window.AMap
  vi.spyOn(document.head, 'append').mockImplementation((script) =>
    queueMicrotask(() => (script as Element).dispatchEvent(new Event('error'))),
  )
  const picker = mount(MapPicker, { attachTo: document.body })
  await vi.waitFor(() => expect(picker.text()).toContain('地图加载失败'))
  window.AMap = service
  await picker.get('.failed button').trigger('click')
  await vi.waitFor(() => picker.get('svg'))
  picker.unmount()
})
