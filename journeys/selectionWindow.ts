import type { Page } from 'playwright-core'
import type { Round } from '../peers/common/orders/records'
import type { Records } from '../peers/kernel/records'

/** The address of a round's selection window, as the list makes it. */
export function windowRoute(records: Records, { orderId, growNum, arrangeNum, stages }: Readonly<Round>) {
  const { orderNum, customerId } = records.collection('orders').find(orderId)!
  const query = {
    selectImgStatus: 1,
    orderId,
    orderNum,
    growNum,
    customerId,
    arrangeNum,
    selectStatus: stages.select.status,
  }
  return `#/choosePhotos?${new URLSearchParams(Object.entries(query).map(([key, value]) => [key, String(value)]))}`
}

/** Shows the selection window in a page of the client, without the list's checks before it. */
export async function showSelection(page: Page, route: string) {
  const address = (path: string) => new URL(`/${path}`, page.url()).href
  await page.goto(address('settings.json')) // of the client's origin, without its scripts
  await page.evaluate(() => localStorage.setItem('checkStoreManager', '{"randomToken":"","selectStatus":0}'))
  await page.goto(address(route))
  return selectorOf(page)
}

/** The salesperson's hands in a selection window. */
export function selectorOf(page: Page) {
  const tiles = page.locator('.photo-tile')
  const entry = (text: string) => page.getByRole('menuitem', { name: text, exact: true })
  return {
    tiles,
    label: () => page.locator('.label h2').textContent(),
    /** From one tile in sight to another. */
    async markRange(first: number, last: number) {
      await tiles.nth(first).locator('p').first().click()
      await tiles.nth(last).click({ modifiers: ['Shift'] })
    },
    /** Calls the menu for the marked photos, or for the one given, and presses an entry. */
    async fromMenu(text: string, photo = page.locator('.photo-tile[aria-selected=true]').first()) {
      await photo.click({ button: 'right' })
      await entry(text).click()
    },
    entry,
  }
}

/** Picks the first photos of the wall into a product, and waits until the service has them. */
export async function pickFirst(page: Page, count: number, product: string) {
  const { markRange, fromMenu, tiles } = selectorOf(page)
  await markRange(0, count - 1)
  await fromMenu(product)
  await tiles
    .nth(count - 1)
    .getByText(product, { exact: true })
    .waitFor()
  await page.keyboard.press('Escape')
}
