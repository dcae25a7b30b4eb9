import { readFileSync } from 'node:fs'
import { read, utils } from '@e965/xlsx'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('the reception prints an order with an addition, and exports what it has searched for', async () => {
  const { page, records } = await openClient({ as: '前台', in: 'browser', route: '#/orderManage' })
  const { press, type, dialog, rowOf } = await userOf(page)
  const { collection } = records
  const order = collection('orders')
    .where({ storeId: 1, serviceType: 0, isRephoto: 0 })
    .findLast(({ id }) => collection('rounds').where({ orderId: id, delType: 0 }).length === 1)!
  await type('关键字', order.orderNum)
  await press('查询')

  await press('打印订单', rowOf(order.orderNum))
  const gifts = dialog('打印订单').locator('td:has-text("附加内容") + td')
  await gifts.click()
  await type('附加内容', `赠送钥匙扣${'×12345678；'.repeat(40)}`)
  await press('打印')
  expect(await gifts.locator('span').first().evaluate(brokenNumbers)).toEqual([])
  const paper = await page.locator('iframe[title=打印]').getAttribute('srcdoc')
  expect(paper!.replace(/<style>[^]+<\/style>|<[^>]+>/g, '')).toMatch(
    new RegExp(`${order.orderNum}[^]+第1次：景点1：[^]+赠送钥匙扣[^]+7、本协议`),
  )
  expect(paper).not.toMatch(/textarea|保存用户须知/)
  await press('取消')

  await press('导出列表')
  await press('开始导出')
  const button = dialog('导出列表记录').getByRole('button', { name: '下载' })
  const [download] = await Promise.all([
    page.waitForEvent('download', { timeout: 30_000 }),
    button.click({ timeout: 30_000 }),
  ])
  expect(download.suggestedFilename()).toMatch(/^拍摄订单-.+\.xlsx$/)
  const { Sheets } = read(readFileSync(await download.path()))
  expect(utils.sheet_to_json(Sheets.Sheet1!)).toMatchObject([
    {
      订单号: order.orderNum,
      第几次拍摄: '1/1',
      选片状态: expect.stringContaining('选片'),
      应付总额: expect.any(Number),
    },
  ])
})

/** Runs in the page: the numbers of a text that end on another line than they begin. */
function brokenNumbers({ childNodes }: Element) {
  const text = [...childNodes].find((node) => node.textContent)!
  const range = document.createRange()
  return [...text.textContent!.matchAll(/\d+/g)].filter(({ 0: number, index }) => {
    range.setStart(text, index)
    range.setEnd(text, index + number.length)
    return range.getClientRects().length > 1
  })
}
