import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { openClient } from './harness'

let client: Awaited<ReturnType<typeof openClient>>
let page: Page
beforeEach(async () => {
  client = await openClient({ as: '店长', in: 'browser', dist: '.cache/pages/widgets' })
  page = client.page
})

const header = (title: string) => page.locator('.data-grid th', { hasText: title }).first()
const entry = (title: string) => page.locator('.column-drawer .entry', { hasText: title })

/** The titles from the left, with their widths. */
const columns = () =>
  page
    .locator('.data-grid th')
    .evaluateAll((cells) =>
      cells.slice(1, 4).map((cell) => `${cell.textContent!.trim()} ${(cell as HTMLElement).offsetWidth}`),
    )

async function drag(from: { x: number; y: number }, to: { x: number; y: number }) {
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  await page.mouse.move(to.x, to.y, { steps: 15 })
  await page.mouse.up()
}

test('columns that were dragged, fixed, hidden and widened are found again after a reload', async () => {
  await page.goto(`${client.host.address}#/Grid`)
  await expect.poll(columns).toEqual(['订单号 170', '客户1姓名 110', '客户1电话 130'])
  const edge = (await header('订单号').boundingBox())!
  await drag({ x: edge.x + edge.width - 3, y: edge.y + 10 }, { x: edge.x + edge.width + 47, y: edge.y + 10 })
  const saved = () => client.records.collection('columnSettings').all()[0]?.columns
  await expect.poll(saved).toBeTruthy()

  await page.getByRole('button', { name: '列设置' }).click()
  const place = async () => (await entry('订单号').boundingBox())?.x
  await expect.poll(place).toBe(1136) // slid in
  await entry('客户1电话').getByText('客户1电话').click()
  const { x, y } = (await entry('订单号').boundingBox())!
  await entry('套系名称').hover({ position: { x: 150, y: 16 } })
  await page.mouse.down()
  let step = 0
  const dragUp = async () => {
    await page.mouse.move(x + 150, y + 8 - (step++ % 5))
    return page.locator('.column-drawer .entry').first().textContent()
  }
  await expect.poll(dragUp).toContain('套系名称')
  await page.mouse.up()
  await entry('订单号').getByTitle('固定在左侧').click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByText('保存成功').waitFor()

  await page.reload()
  await expect.poll(columns).toEqual(['套系名称 150', expect.stringMatching(/^订单号 2[12]\d$/), '客户1姓名 110'])
  const left = async () => (await header('订单号').boundingBox())!.x
  const before = await left()
  await page.getByRole('grid').evaluate((bar) => (bar.scrollLeft = 800))
  await header('摄影师').waitFor()
  expect(await left()).toBe(before)
})

test('a staff filter in a header searches on the server until it is reset', async () => {
  await page.goto(`${client.host.address}#/Grid`)
  await page.getByRole('grid').evaluate((bar) => (bar.scrollLeft = 800))
  const panel = page.locator('.grid-filter')
  /** What the panel shows; rows that arrive close it. */
  const open = async () => {
    if (!(await panel.count())) await header('摄影师').locator('.filter').click()
    return panel.innerText({ timeout: 1000 })
  }
  await expect.poll(open).toContain('筛选')
  await panel.locator('.el-select').click()
  await page.getByRole('option', { name: '何嘉树' }).click()
  await page.keyboard.press('Escape')
  await panel.getByRole('button', { name: '筛选' }).click()
  await expect.poll(() => page.locator('output').innerText()).toContain('"clerkIds": [ 6 ]')

  await expect.poll(open).toContain('何嘉树')
  await panel.getByRole('button', { name: '重置' }).click()
  await expect.poll(() => page.locator('output').innerText()).toContain('"clerkIds": []')
})

test('of ten thousand rows only those in view are drawn', async () => {
  await page.goto(`${client.host.address}#/BigGrid`)
  await page.getByRole('button', { name: '10,000 行' }).click()
  await page.getByText('1-3', { exact: true }).waitFor()
  await page.getByRole('grid').evaluate((bar) => (bar.scrollTop = bar.scrollHeight))
  await page.getByText('10000-3', { exact: true }).waitFor()
  expect(await page.locator('.grid-row').count()).toBeLessThan(120)
})
