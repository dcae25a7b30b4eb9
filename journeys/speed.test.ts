import type { Page } from 'playwright-core'
import { describe, expect, test } from 'vitest'
import { openClient } from './harness'
import { medianOf, scrollWork } from './measure'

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

describe('a grid of 60 columns, 8 of them with controls', () => {
  async function openWideList() {
    const { page, host } = await openClient({ as: '店长', in: 'browser', dist: '.cache/pages/widgets' })
    await page.goto(`${host.address}#/BigGrid`)
    await page.getByText('甲1-3', { exact: true }).waitFor()
    return page
  }

  /** Milliseconds from a click on the button until what it brings is painted. */
  const timeOf = (page: Page, name: string) =>
    page.getByRole('button', { name }).evaluate(async (button: HTMLElement) => {
      await new Promise(requestAnimationFrame)
      const start = performance.now()
      button.click()
      await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
      return performance.now() - start
    })

  /** A button that lays a plain table of as many cells over the page, or takes it away. */
  const addPlainTable = (page: Page) =>
    page.evaluate(() => {
      const button = Object.assign(document.createElement('button'), { textContent: '对照' })
      const box = document.createElement('div')
      box.style.cssText = 'position:fixed;z-index:9;inset:100px 0 auto;max-height:600px;overflow:auto;background:white'
      const cells = (row: number) => Array.from({ length: 60 }, (_, column) => `<td>甲${row}-${column}`).join('')
      const rows = Array.from({ length: 100 }, (_, row) => `<tr height="40">${cells(row)}`).join('')
      button.onclick = () => (box.innerHTML = box.innerHTML ? '' : `<table width="7200">${rows}</table>`)
      document.body.prepend(button, box)
    })

  test('a page of 100 rows and another tab show within 100 ms', async () => {
    const page = await openWideList()
    await addPlainTable(page)
    await timeOf(page, '列表乙')
    const times = { page: [] as number[], tab: [] as number[], plain: [] as number[] }
    for (let round = 0; round < 9; round++) {
      times.tab.push(await timeOf(page, round % 2 ? '列表乙' : '列表甲'))
      times.page.push(await timeOf(page, '下一页'))
      times.plain.push(await timeOf(page, '对照'))
      await timeOf(page, '对照')
    }
    const [paging, tab, plain] = [medianOf(times.page), medianOf(times.tab), medianOf(times.plain)]
    const told = [paging, tab, plain].map(Math.round)
    console.log(`Grid: a page ${told[0]} ms, a tab ${told[1]} ms; the plain table ${told[2]} ms`)
    // on a busy machine the plain table slows down too, and the goal with it
    expect(Math.max(paging, tab)).toBeLessThan(Math.max(100, plain))
  })

  test('scrolling leaves time for 50 frames a second', async () => {
    const page = await openWideList()
    async function workInAFrame() {
      const { work, text } = await scrollWork(page, page.getByRole('grid'))
      console.log(`Grid: ${text}`)
      return work
    }
    await expect.poll(workInAFrame, { timeout: 60_000 }).toBeLessThan(1000 / 50)
  })
})
