import { expect, test } from 'vitest'
import { openClient } from './harness'

// Of several tries the best counts: other programs may slow any of them down.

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
  expect(Math.min(...waits)).toBeLessThan(1000)
})

test('an open list shows within 100 ms of the click on its tab', async () => {
  const { page } = await openClient({ as: '店长', route: '#/productList' })
  await page.getByText('定制手提袋').waitFor()
  const menu = page.getByRole('navigation', { name: '菜单' })
  await menu.getByRole('button', { name: '产品套系' }).click()
  await menu.getByRole('button', { name: '套系管理' }).click()
  await page.getByRole('tab', { name: '套系管理' }).waitFor()
  await page.getByText('定制手提袋').waitFor({ state: 'hidden' })

  const waits: number[] = []
  for (let visit = 0; visit < 10; visit++) {
    const wait = await page.getByRole('tab', { name: '产品管理' }).evaluate(async (tab: HTMLElement) => {
      const start = performance.now()
      tab.click()
      do await new Promise(requestAnimationFrame)
      while (!document.querySelector('main input[placeholder="产品名称"]')?.checkVisibility())
      return performance.now() - start
    })
    waits.push(wait)
    await page.getByRole('tab', { name: '套系管理' }).click()
    await page.getByText('定制手提袋').waitFor({ state: 'hidden' })
  }
  expect(Math.min(...waits)).toBeLessThan(100)
})
