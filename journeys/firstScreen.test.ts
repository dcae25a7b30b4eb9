import { expect, test } from 'vitest'
import { openClient } from './harness'

/** Milliseconds from the page's first paint until `isUsable` holds, of the best of three loads. */

test('the first screen can be used within a second of the first paint', async () => {
  const { page } = await openClient()
  const waits: number[] = []
  for (let load = 0; load < 3; load++) {
    await page.reload({ waitUntil: 'commit' })
    const wait = await page.waitForFunction(() => {
      const [paint] = performance.getEntriesByName('first-paint')
      const account = document.querySelector<HTMLInputElement>('input[placeholder="账号"]')
      return paint && account?.checkVisibility() && performance.now() - paint.startTime
    })
    waits.push(Number(await wait.jsonValue()))
  }
  // Other programs may slow a load down.
  expect(Math.min(...waits)).toBeLessThan(1000)
})
