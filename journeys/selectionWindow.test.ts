import { chromium, type Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { fixedProducts } from '../facts/codes'
import { keyOf } from '../peers/common/orders/records'
import { demoAccounts, demoPassword } from '../peers/common/organisation/records'
import { selectionOf } from '../peers/common/selection/copies'
import type { Records } from '../peers/kernel/records'
import { demoRounds } from '../peers/stages/seed'
import { openClient } from './harness'
import { findSelection, startSelection } from './selectionList'
import { pickFirst, selectorOf } from './selectionWindow'
import { userOf } from './user'

function largeShooting(records: Records) {
  const { large } = demoRounds(records)
  const picksIn = (detailId: number) =>
    selectionOf(records, large).photos.filter(({ detailIds }) => detailIds.includes(detailId)).length
  const product = records.collection('orderProducts').where(keyOf(large))[0]!
  const { orderNum } = records.collection('orders').find(large.orderId)!
  return { orderNum, product, picksIn }
}

const markedCount = (page: Page) => page.locator('.label .marked').textContent()

test('the customer picks 40 of 1,200 photos by mouse and keys, compares three, deletes one and gets it back', async () => {
  const { page: list, records } = await openClient({ as: '前台', route: '#/choosePhotosList' })
  const { orderNum, product, picksIn } = largeShooting(records)
  await findSelection(list, orderNum)
  const page = await startSelection(list, orderNum)
  await page.setViewportSize({ width: 1366, height: 768 })
  const { press, pressInBox, sees } = await userOf(page)
  const { tiles, label, markRange, fromMenu } = selectorOf(page)
  const { keyboard, mouse } = page
  await expect.poll(label).toBe('全部(照片:1200张；视频4个)')
  await keyboard.press('2')
  await tiles.first().locator('img').waitFor()

  // a range, a rectangle and the big view, into the album
  await pickFirst(page, 14, '入册')
  await press('查看未选')
  await expect.poll(label).toBe('未选(照片:1186张；视频4个)')
  const [from, to] = [(await tiles.nth(0).boundingBox())!, (await tiles.nth(3).boundingBox())!]
  await mouse.move(from.x + 30, from.y + 30)
  await mouse.down()
  await mouse.move(to.x + 30, to.y + to.height + 60, { steps: 4 })
  await mouse.up()
  await expect.poll(() => markedCount(page)).toContain('8 个')
  await fromMenu('入册')
  await expect.poll(label).toBe('未选(照片:1178张；视频4个)')
  await tiles.first().click()
  const big = page.getByRole('region', { name: '大图' })
  for (const left of [1181, 1180]) {
    await keyboard.press('ArrowRight')
    await fromMenu('入册', big.locator('.stage'))
    await big.locator('.info-box').getByText(`/${left}`).waitFor()
  }
  await keyboard.press('Escape')

  // the keyboard alone, into a product
  await keyboard.press('ArrowLeft')
  for (let step = 0; step < 15; step++) await keyboard.press('Shift+ArrowRight')
  await fromMenu(product.productName)
  await expect.poll(label).toBe('未选(照片:1160张；视频4个)')
  expect([picksIn(fixedProducts.ruCe), picksIn(product.id)]).toEqual([24, 16])

  await press('查看入册')
  await expect.poll(label).toBe('入册(照片:24张；视频0个)')
  await markRange(0, 2)
  await keyboard.press('Enter')
  const compared = page.getByRole('region', { name: '对比' }).locator('figure')
  await expect.poll(() => compared.count()).toBe(3)
  await fromMenu('删除', compared.nth(1))
  await pressInBox('确定')
  await expect.poll(() => compared.count()).toBe(2)
  await page.locator('.el-message-box').waitFor({ state: 'hidden' })
  await keyboard.press('Escape')
  await expect.poll(label).toBe('入册(照片:23张；视频0个)')

  await keyboard.press('5')
  await expect.poll(label).toBe('已删(照片:1张；视频0个)')
  await fromMenu('恢复', tiles.first())
  await sees('恢复成功')
  expect(picksIn(fixedProducts.ruCe)).toBe(24)
})

test('neither a dead network nor a killed browser loses a pick, a mark or what was typed', async () => {
  const route = '#/choosePhotosList'
  const {
    page: list,
    context,
    host,
    records,
  } = await openClient({ as: '前台', route, expectedErrors: /请求失败|net::ERR_/ })
  const { orderNum, picksIn } = largeShooting(records)
  await findSelection(list, orderNum)
  const page = await startSelection(list, orderNum)
  await page.setViewportSize({ width: 1366, height: 768 })
  const user = await userOf(page)
  const { tiles, label, markRange, fromMenu } = selectorOf(page)
  await pickFirst(page, 3, '入册')

  // the first press never arrives, the second does and its answer is lost
  let tries = 0
  await page.route(/addProductImgs/, async (request) => {
    if (++tries === 2) await request.fetch()
    await request.abort()
  })
  await markRange(3, 6)
  for (const arrived of [0, 4]) {
    await fromMenu('入底')
    await page.getByText('网络连接中断').waitFor()
    await page.keyboard.press('Escape')
    await page.getByText('网络连接中断').waitFor({ state: 'hidden' })
    expect([picksIn(fixedProducts.ruDi), await tiles.getByText('入底').count()]).toEqual([arrived, arrived])
  }
  expect(tries).toBe(2)

  // far down the wall, and still there after a look at the album
  await page.locator('.photo-wall').evaluate((wall) => (wall.scrollTop = 20_000))
  await expect.poll(() => tiles.getByText('入底').count()).toBe(0)
  const farDown = (await tiles.nth(15).getAttribute('aria-label'))!
  await user.press('查看入册')
  await expect.poll(label).toContain('入册')
  await page.keyboard.press('5')
  await page.keyboard.press('5')
  await page.getByText(farDown).click()

  await page.getByRole('button', { name: '保存' }).press('Enter') // a press of the mouse would take the mark away
  await user.press('后续安排')
  await user.type('整体备注', '肤色自然一些')
  await expect.poll(() => page.evaluate(readDraft)).toContain('肤色自然一些')

  const before = await host.debuggingAddress()
  const { processInfo } = await (await context.browser()!.newBrowserCDPSession()).send('SystemInfo.getProcessInfo')
  for (const { id } of processInfo.toSorted((one) => (one.type === 'browser' ? -1 : 1))) kill(id)
  await expect.poll(() => host.debuggingAddress().catch(() => before)).not.toBe(before)
  const browser = await chromium.connectOverCDP(await host.debuggingAddress(), { isLocal: true, noDefaults: true })
  onTestFinished(() => browser.close())
  await expect.poll(() => browser.contexts()[0]!.pages()[0]?.url()).toContain(host.address)
  const main = browser.contexts()[0]!.pages()[0]!

  // the local store may have lost its last writes, the sign-in among them
  const back = await userOf(main)
  const inside = main.getByRole('button', { name: '账户菜单' })
  await inside.or(back.field('账号')).waitFor()
  if (!(await inside.isVisible())) {
    await back.type('账号', demoAccounts.find(({ role }) => role === '前台')!.account)
    await back.type('密码', demoPassword)
    await back.press('登录')
    await inside.waitFor()
  }
  await main.goto(host.address + route)
  await findSelection(main, orderNum)
  const next = await startSelection(main, orderNum)
  expect(await (await userOf(next)).field('整体备注').inputValue()).toBe('肤色自然一些')
  await next.getByRole('option', { name: farDown, selected: true, includeHidden: true }).waitFor()
  await next.locator('.photo-wall').evaluate((wall) => (wall.scrollTop = 0))
  await next.locator('.photo-tile .product').first().waitFor()
  const lines = await next.locator('.photo-tile .product').allTextContents()
  expect(lines).toEqual(['入册', '入册', '入册', '入底', '入底', '入底', '入底'])
})

function kill(processId: number) {
  try {
    process.kill(processId, 'SIGKILL')
  } catch {
    // it has gone with the browser
  }
}

/** Runs in the page. */
function readDraft() {
  return new Promise<string>((resolve) => {
    const opening = indexedDB.open('selectionDrafts')
    opening.onsuccess = () => {
      const reading = opening.result.transaction('parts').objectStore('parts').getAll()
      reading.onsuccess = () => resolve(JSON.stringify(reading.result))
    }
  })
}
