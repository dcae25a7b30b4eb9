import { expect, test, vi } from 'vitest'
import { openState } from '@test/screen'
import { settled } from '@test/page'
import type { CallResult } from '../request'
import { optionSource, useOptions } from '.'

test('choices are shared and outlive the screen that asked; those that failed are tried by the next one', async () => {
  const load = vi.fn(async (): Promise<CallResult<string[]>> => ({ ok: true, data: ['甲'], msg: '' }))
  load.mockResolvedValueOnce({ ok: false, why: 'failed', msg: '' })
  const source = optionSource(load)
  const { state: first, close } = await openState(() => useOptions(source, undefined))
  close()
  expect(first.items).toEqual([])

  const [second, third] = [useOptions(source, undefined), useOptions(source, undefined)]
  await settled()
  expect([first.items, second.items, third.items]).toEqual([['甲'], ['甲'], ['甲']])
  expect(load).toHaveBeenCalledTimes(2)
})
