import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'

// The best of several tries counts: other programs may slow any of them down.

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
  ['home page', '店长', 'nav[aria-label="菜单"] button'],
] as const)('the %s can be used within a second of the first paint', async (_, as, selector) => {
  const { page } = await openClient({ as })
  await expect.poll(() => loadUntil(page, selector), { timeout: 60_000 }).toBeLessThan(1000)
})

test('an open list shows within 100 ms of the click on its tab', async () => {
  const { page } = await openClient({ as: '店长', route: '#/productList' })
  await page.getByText('定制手提袋').waitFor()
  const menu = page.getByRole('navigation', { name: '菜单' })
  await menu.getByRole('button', { name: '产品套系' }).click()
  await menu.getByRole('button', { name: '套系管理' }).click()

  async function returnToProducts() {
    await page.getByRole('tab', { name: '套系管理' }).click()
    await page.getByText('定制手提袋').waitFor({ state: 'hidden' })
    return page.getByRole('tab', { name: '产品管理' }).evaluate(async (tab: HTMLElement) => {
      const start = performance.now()
      tab.click()
      do await new Promise(requestAnimationFrame)
      while (!document.querySelector('main input[placeholder="产品名称"]')?.checkVisibility())
      return performance.now() - start
    })
  }
  await expect.poll(returnToProducts, { timeout: 60_000 }).toBeLessThan(100)
})

test('a list of 2,000 packages shows what is searched for within 200 ms', async () => {
  const { page } = await openClient({
    as: '店长',
    route: '#/priceManage',
    prepare({ collection }) {
      const { id: _, ...example } = collection('packages').where({ storeId: 1 })[0]!
      for (let number = 1; number <= 2000; number++) {
        collection('packages').insert({ ...example, seryName: `套系${number}`, sort: number })
      }
    },
  })
  await page.getByText('套系2000').waitFor()

  let number = 1000
  async function findNext() {
    number++
    await page.getByLabel('模糊查询').fill(String(number))
    return page.getByRole('button', { name: '查询' }).evaluate(async (button: HTMLElement, name) => {
      const start = performance.now()
      button.click()
      do await new Promise(requestAnimationFrame)
      while (!document.querySelector('.data-grid')!.textContent!.includes(name))
      return performance.now() - start
    }, `套系${number}`)
  }
  await expect.poll(findNext, { timeout: 60_000 }).toBeLessThan(200)
})
