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

/** The first titles from the left. */
const titles = async () =>
  (await page.locator('.data-grid th').allTextContents()).slice(1, 4).map((text) => text.trim())

async function drag(from: { x: number; y: number }, to: { x: number; y: number }) {
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  await page.mouse.move(to.x, to.y, { steps: 15 })
  await page.mouse.up()
}

test('columns that were dragged, fixed, hidden and widened are found again after a reload', async () => {
  await page.goto(`${client.host.address}#/Grid`)
  await expect.poll(titles).toEqual(['订单号', '第几次拍摄', '客户1姓名'])
  const edge = (await header('订单号').boundingBox())!
  await drag({ x: edge.x + edge.width - 3, y: edge.y + 10 }, { x: edge.x + edge.width + 47, y: edge.y + 10 })
  const saved = () => client.records.collection('columnSettings').all()[0]?.columns
  await expect.poll(saved).toBeTruthy()

  await page.getByRole('button', { name: '列设置' }).click()
  const place = async () => (await entry('订单号').boundingBox())?.x
  await expect.poll(place).toBe(1136) // slid in
  await entry('第几次拍摄').getByText('第几次拍摄').click()
  const { x, y } = (await entry('订单号').boundingBox())!
  await entry('拍摄时间').hover({ position: { x: 150, y: 16 } })
  await page.mouse.down()
  let step = 0
  const dragUp = async () => {
    await page.mouse.move(x + 150, y + 8 - (step++ % 5))
    return page.locator('.column-drawer .entry').first().textContent()
  }
  await expect.poll(dragUp).toContain('拍摄时间')
  await page.mouse.up()
  await entry('订单号').getByTitle('固定在左侧').click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByText('保存成功').waitFor()

  await page.reload()
  await expect.poll(titles).toEqual(['拍摄时间', '订单号', '客户1姓名'])
  const { width } = (await header('订单号').boundingBox())!
  expect(Math.abs(width - edge.width - 50)).toBeLessThan(10)
  const left = async () => (await header('订单号').boundingBox())!.x
  const before = await left()
  await page.getByRole('grid').evaluate((bar) => (bar.scrollLeft = 800))
  await header('化妆师').waitFor()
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

test('of ten thousand rows only those in view are drawn; a tab keeps its place, a new page starts at the top', async () => {
  await page.goto(`${client.host.address}#/BigGrid`)
  const press = (name: string) => page.getByRole('button', { name }).click()
  const isInView = (text: string) =>
    expect.poll(() => page.getByText(text, { exact: true }).evaluate(isUncovered), { message: text }).toBe(true)

  await press('10,000 行')
  await page.getByRole('grid').evaluate((grid) => grid.scrollTo(grid.scrollWidth, grid.scrollHeight))
  await isInView('甲10000-58')
  expect(await page.locator('.grid-row td').count()).toBeLessThan(600)

  await press('列表乙')
  await isInView('乙1-3')
  await press('列表甲')
  await isInView('甲10000-58')

  await press('下一页')
  await isInView('甲101-58')
})

/** Runs in the page: the user sees the middle of this element. */
function isUncovered(element: Element) {
  const { x, y, width, height } = element.getBoundingClientRect()
  return element.contains(document.elementFromPoint(x + width / 2, y + height / 2))
}

async function openInDialog() {
  await page.goto(`${client.host.address}#/GridInDialog`)
  await page.getByText('客户1', { exact: true }).hover() // once the dialog stands still
  return page.getByRole('dialog', { name: '订单' })
}
const keys = async (...all: string[]) => {
  for (const key of all) await page.keyboard.press(key)
}

test('in a dialog, filters and whole texts show above it, and Esc closes the filter alone', async () => {
  const dialog = await openInDialog()
  await page.locator('td[data-field=address]').first().hover()
  await page.getByRole('tooltip').getByText('影像大厦').waitFor()

  const button = page.getByRole('button', { name: '筛选套系' })
  const panel = page.getByRole('dialog', { name: '筛选套系' })
  await button.press('Enter')
  await expect.poll(() => panel.getByText('套系5', { exact: true }).evaluate(isUncovered)).toBe(true)
  await keys('Escape')
  await panel.waitFor({ state: 'hidden' })

  await keys('Enter') // the focus is back on the button
  await page.keyboard.insertText('套系299')
  await panel.getByText('套系1', { exact: true }).waitFor({ state: 'hidden' })
  await keys('Tab', 'Space', 'Enter')
  await expect.poll(() => dialog.locator('td[data-field=customer]').allInnerTexts()).toEqual(['客户299'])
})

test('rows of any height are reached, ticked, opened and asked for their menu by keyboard', async () => {
  await openInDialog()
  await page.getByRole('grid').focus()
  await keys('ArrowDown', 'Space', 'ArrowDown', 'ArrowDown', 'ArrowDown', 'Space', 'End', 'Space', 'Enter')
  await expect.poll(() => page.locator('output').innerText()).toBe('1,300 客户300') // the fourth can't be ticked
  await expect.poll(() => page.getByText('客户300', { exact: true }).evaluate(isUncovered)).toBe(true)
  await keys('ArrowUp', 'ContextMenu')
  await page.getByText('查看客户299').waitFor()
})

test('fields in rows keep their texts and the focus while they are scrolled away', async () => {
  await openInDialog()
  await page.getByLabel('客户3的备注').fill('加急')
  await page.getByLabel('客户2的备注').fill('周六')
  await page.getByRole('grid').evaluate((grid) => grid.scrollTo(0, 6000))
  await page.getByLabel('客户1的备注').waitFor({ state: 'detached' })
  await page.keyboard.insertText('取件')
  expect(await page.getByLabel('客户2的备注').inputValue()).toBe('周六取件')
  expect(await page.getByLabel('客户3的备注').inputValue()).toBe('加急')
})
