import { expect, test } from 'vitest'
import { guardPresses } from '@/core/presses'
import { dialog, settled } from '@test/page'
import { openState } from '@test/screen'
import { useFailureRecords } from './useFailureRecords'

test('failures take the keyboard from nobody who is typing', async () => {
  guardPresses()
  const { state: showFailures } = await openState(useFailureRecords)
  const remark = document.body.appendChild(document.createElement('textarea'))
  remark.dispatchEvent(new KeyboardEvent('keydown', { code: 'KeyA', bubbles: true }))
  void showFailures({ id: 1 })
  await settled()
  expect(dialog()).toBeUndefined()
  await expect.poll(() => dialog()?.textContent, { timeout: 20_000 }).toContain('失败记录')
  remark.remove()
})
