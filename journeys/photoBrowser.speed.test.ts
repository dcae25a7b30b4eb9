import { expect, test } from 'vitest'
import type { Records } from '../peers/kernel/records'
import { addDemoPhotos } from '../peers/stages/demoPhotos'
import { photoStages } from '../peers/stages/records'
import { demoRounds } from '../peers/stages/seed'
import { openClient } from './harness'
import { bestOf, timeAfterAnswer } from './measure'

function enlarge(records: Records) {
  const { large } = demoRounds(records)
  addDemoPhotos(records, large, photoStages.beginner, 3800)
  const { customerId } = records.collection('orders').find(large.orderId)!
  records.collection('customers').patch(customerId, { name: '五千张' })
}

test('5,000 photos show at once, and only the rows in sight exist', async () => {
  const { page } = await openClient({ as: '店长', in: 'browser', route: '#/retouching', prepare: enlarge })
  const search = page.getByLabel('关键字')
  await search.fill('五千张')
  await search.press('Enter')
  const row = page.locator('.grid-row', { hasText: '五千张' }).first()
  const browser = page.locator('.photo-browser')
  const open = () => row.getByRole('button', { name: '查看', exact: true }).click()

  const opening = await bestOf(3, async () => {
    const time = await timeAfterAnswer(page, 'getOrderImgs', '.photo-browser', '照片5000张', open)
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
  expect(opening).toBeLessThan(400)
})
