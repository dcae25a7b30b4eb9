import { expect, test } from 'vitest'
import { photoStages } from '../facts/photos'
import type { Records } from '../peers/kernel/records'
import { addDemoPhotos } from '../peers/stages/demoPhotos'
import { demoRounds } from '../peers/stages/seed'
import { openClient } from './harness'
import { medianTime, timeAfterAnswer } from './measure'

function enlarge(records: Records) {
  const { large } = demoRounds(records)
  addDemoPhotos(records, large, photoStages.beginner, 3800)
  return records.collection('orders').find(large.orderId)!.orderNum
}

test('5,000 photos show at once, and only the rows in sight exist', async () => {
  let orderNum = ''
  const prepare = (records: Records) => void (orderNum = enlarge(records))
  const { page } = await openClient({ as: '店长', route: '#/retouching', prepare })
  await page.locator('.grid-row').first().waitFor()
  const search = page.getByLabel('关键字')
  await search.fill(orderNum)
  await search.press('Enter')
  const row = page.locator('.grid-row', { hasText: orderNum })
  const browser = page.locator('.photo-browser')
  const open = () => row.getByRole('button', { name: '查看', exact: true }).click()

  const opening = await medianTime(3, async () => {
    const time = await timeAfterAnswer(page, 'getOrderImgs', '.photo-browser', '导出照片', open)
    expect(await browser.locator('.figures').textContent()).toContain('照片5000张')
    await browser.locator('.photo-wall').evaluate((wall) => (wall.scrollTop = wall.scrollHeight))
    await browser.getByText('全选').click()
    await browser.getByText('已选 5004 个').waitFor()
    expect(await browser.locator('.photo-tile').count()).toBeLessThan(200)
    await browser.locator('.el-dialog__headerbtn').click()
    await browser.waitFor({ state: 'detached' })
    return time
  })

  console.log(`Photo browser: 5,000 photos ${opening} ms after the answer`)
  // with room for a busy computer: the goal is 100 ms
  expect(opening).toBeLessThan(600)
})
