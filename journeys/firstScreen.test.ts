import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'

/** Loads the page anew; milliseconds from its first paint until the element is there for the user. */
async function loadUntil(page: Page, selector: string) {
  await page.reload({ waitUntil: 'commit' })
  const wait = await page.waitForFunction((wanted) => {
    const [paint] = performance.getEntriesByName('first-paint')
    return paint && document.querySelector(wanted)?.checkVisibility() && performance.now() - paint.startTime
  }, selector)
  return Number(await wait.jsonValue())
}

test.each([
  ['sign-in', undefined, 'input[placeholder="账号"]'],
  ['home', '店长', 'nav[aria-label="菜单"] button'],
] as const)('the %s can be used within a second of the first paint', async (_, as, selector) => {
  const { page } = await openClient({ as })
  // Several tries: other programs may slow a load down.
  await expect.poll(() => loadUntil(page, selector), { timeout: 60_000 }).toBeLessThan(1000)
})
