import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('a reshoot with open money leaves its voided copy in the recycle bin, where a deleted order is restored', async () => {
  const { page } = await openClient({ as: '前台', in: 'browser', route: '#/orderManage' })
  const { press, pressInBox, type, choose, sees, dialog, rowOf, openFromMenu } = await userOf(page)
  const numbers = page.locator('.grid-row [data-field=orderNum]')

  await press('更多条件')
  await choose('欠款', '是')
  await choose('订单状态', '已到店')
  await press('查询')
  await expect.poll(() => page.locator('.grid-row [data-field=orderStatus]').first().innerText()).toBe('已到店')
  const orderNum = await numbers.first().innerText()
  await press('重拍', rowOf(orderNum))
  await page.getByText('存在订单款项未结清').waitFor()
  await pressInBox('确定')
  await type('重拍原因', '宝宝一直在哭')
  await press('确定', dialog())
  await sees('重拍成功')

  await openFromMenu('订单', '订单回收站')
  await expect.poll(() => rowOf(`BI-${orderNum}`).innerText()).toContain('宝宝一直在哭')
  const deleted = await rowOf('重复开单').locator('[data-field=orderNum]').innerText()
  await press('恢复', rowOf('重复开单'))
  await sees('恢复成功')

  await page.goBack()
  await page.getByRole('tab', { name: '拍摄订单' }).waitFor()
  // the driver scrolls sideways when it has to try a row's button twice
  await page.getByRole('grid').evaluate((grid) => (grid.scrollLeft = 0))
  await press('重置')
  await type('关键字', deleted)
  await press('查询')
  await expect.poll(() => numbers.allInnerTexts()).toEqual([deleted])
})

test('uploads of orders say what became of each file', async () => {
  const { page } = await openClient({ as: '前台', in: 'browser', route: '#/importedOrders' })
  const { press, rowOf } = await userOf(page)
  const file = (name: string, text: string) => ({ name, mimeType: 'text/csv', buffer: Buffer.from(text) })
  const chooser = page.waitForEvent('filechooser')
  await press('上传订单')
  await (await chooser).setFiles([file('空.csv', ''), file('旧单.csv', '订单号,家长姓名\n0012,何静')])
  await page.getByText(/空.csv：文件中没有可导入的内容.*旧单.csv：已导入1个订单/).waitFor()
  await expect.poll(() => rowOf('何静').innerText()).toContain('0012')
})
