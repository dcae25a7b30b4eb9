import { readFile } from 'node:fs/promises'
import { read, utils } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('the board follows products that are sent out from it, and exports a state', async () => {
  const { page } = await openClient({ as: '前台', in: 'browser' })
  const { press, type, dialog, rowOf, openFromMenu } = await userOf(page)
  const tab = (name: string) => page.getByRole('tab', { name, exact: true })
  const countOf = (name: string) => tab(name).locator('.count').innerText()

  await openFromMenu('流程', '流程管控')
  await tab('已设计看版未发厂家').click()
  const orderNum = await rowOf('发片取件').locator('[data-field=orderNum]').innerText()
  await type('关键字', orderNum)
  await press('查询')
  await expect.poll(() => countOf('已发厂家')).toBe('0')

  await press('发片取件', rowOf(orderNum))
  await dialog().getByText('未发出').first().waitFor()
  await press('发出', dialog())
  await expect.poll(() => countOf('已发厂家')).toBe('1')
  expect(await countOf('已设计看版未发厂家')).toBe('0')
  await page.keyboard.press('Escape')

  await tab('已发厂家').click()
  await rowOf(orderNum).waitFor()
  const [download] = await Promise.all([page.waitForEvent('download'), press('导出列表')])
  const book = read(await readFile(await download.path()))
  expect(download.suggestedFilename()).toMatch(/^已发厂家_.+\.xlsx$/)
  expect(utils.sheet_to_json(book.Sheets.Sheet1!)).toMatchObject([{ 订单号: orderNum, 停留天数: 0 }])
})
