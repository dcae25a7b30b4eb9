import { expect, onTestFinished, test, vi } from 'vitest'
import { computed } from 'vue'
import { settled } from '@test/page'
import { openScreen, openState } from '@test/screen'
import { optionSource, useOptions } from '.'
import type { CallResult } from '../request'

test('choices are shared and outlive the screen that asked; those that failed are tried by the next one', async () => {
  const load = vi.fn(async (): Promise<CallResult<string[]>> => ({ ok: true, data: ['甲'], msg: '' }))
  load.mockResolvedValueOnce({ ok: false, why: 'failed', msg: '' })
  const source = optionSource(load)
  const { state: first, close } = await openState(() => useOptions(source))
  close()
  expect(first.items).toEqual([])

  const [second, third] = [useOptions(source), useOptions(source)]
  await settled()
  expect([first.items, second.items, third.items]).toEqual([['甲'], ['甲'], ['甲']])
  expect(load).toHaveBeenCalledTimes(2)
})

test.each<[string, (read: () => string) => () => string]>([
  ['while it is drawn', (read) => read],
  [
    'in something computed',
    (read) => {
      const text = computed(read)
      return () => text.value
    },
  ],
])('a page that asks for choices %s asks once, though they fail', async (_, using) => {
  const load = vi.fn(async (): Promise<CallResult<string[]>> => {
    if (load.mock.calls.length > 5) await new Promise(() => {}) // or it would never end
    return { ok: false, why: 'failed', msg: '' }
  })
  const source = optionSource(load)
  const { page } = await openScreen({ setup: () => using(() => useOptions(source).items.join()) })
  await settled()
  page.vm.$forceUpdate()
  await settled()
  expect(load).toHaveBeenCalledOnce()
})

test('what failed while a page was drawn is asked for again by a drawing after a while', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const load = vi.fn(async (): Promise<CallResult<string[]>> => ({ ok: true, data: ['甲'], msg: '' }))
  load.mockResolvedValueOnce({ ok: false, why: 'failed', msg: '' })
  const source = optionSource(load)
  const { page } = await openScreen({ setup: () => () => useOptions(source).items.join() })
  await settled()
  vi.setSystemTime(Date.now() + 5 * 60_000)
  page.vm.$forceUpdate()
  await settled()
  expect(page.text()).toBe('甲')
})

test('what a colleague adds is on offer once a screen is opened or shown again, but choices that just came stay', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const entries = ['甲']
  const load = vi.fn(async (): Promise<CallResult<string[]>> => ({ ok: true, data: [...entries], msg: '' }))
  const source = optionSource(load)
  const { state, go } = await openState(() => useOptions(source))
  for (const [added, openAgain] of [
    ['乙', () => go('/elsewhere').then(() => go('/screen'))],
    ['丙', async () => void useOptions(source)],
  ] as const) {
    entries.push(added)
    load.mockClear()
    await openAgain()
    expect(load).not.toHaveBeenCalled()
    vi.setSystemTime(Date.now() + 5 * 60_000)
    await openAgain()
    await settled()
    expect(state.items).toEqual(entries)
    expect(load).toHaveBeenCalledOnce()
  }
})
