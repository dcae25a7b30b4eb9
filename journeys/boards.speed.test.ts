import { expect, test } from 'vitest'
import { addHistory } from '../peers/figures/history'
import { openClient } from './harness'
import { medianTime, timeAfterAnswer } from './measure'
import { userOf } from './user'

const boards = [
  ['Boss看板', 'getNumData', '.boss-board .figures'],
  ['业绩看板', 'getIncomeRatio', '.ratio-chart svg'],
  ['客资看板', 'getCustomerRatio', '.ratio-chart svg'],
  ['生产看板', 'getProductionData', '.data-grid tbody'],
] as const

test('every board draws a year within 500 ms after the answer', async () => {
  const { page } = await openClient({
    as: '店长',
    route: '#/managementBoards',
    prepare: (records) => records.writeMany(() => addHistory(records)),
  })
  const { press } = await userOf(page)
  const first = await medianTime(3, async () => {
    await page.reload()
    await page.getByText('总业绩').waitFor()
    await press('本年度')
    await page.waitForLoadState('networkidle')
    return timeAfterAnswer(page, 'getIncomeRatio', '.ratio-chart .drawing svg', '%', () => press('业绩看板'))
  })
  console.log(`first chart: ${first} ms after the answer`)
  expect.soft(first).toBeLessThan(500)

  for (const [board, path, selector] of boards) {
    await press(board)
    await press('本年度')
    await page.waitForLoadState('networkidle')
    await page.locator(selector).first().waitFor()
    const ofYear = (await page.locator(selector).first().textContent())!
    const time = await medianTime(3, async () => {
      await press('昨天')
      await page.waitForLoadState('networkidle')
      return timeAfterAnswer(page, path, selector, ofYear, () => press('本年度'))
    })
    console.log(`${board}: drawn ${time} ms after the answer`)
    expect.soft(time, board).toBeLessThan(500)
  }
})
