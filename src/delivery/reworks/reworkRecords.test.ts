import { expect, test } from 'vitest'
import { today } from '@/core/helpers/dates'
import { cellsOf, choose, press, rowOf } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { exportedBy } from '@test/sheets'
import { deliveryScreens } from '../routes'

const totals = () => document.querySelector('.figures')!.textContent!.trim()

/** With twelve reworks of today, all of one product, in place of the demo's. */
function openRecords() {
  const { records } = openStudio()
  const reworks = records.collection('reworks')
  const { id: _, ...rework } = reworks.where({ remark: '边角磕碰，已退回重做' })[0]!
  rework.imgUrlList = [...rework.imgUrlList, ...rework.imgUrlList]
  reworks.remove(...reworks.all().map(({ id }) => id))
  for (let turn = 0; turn < 12; turn++) reworks.insert({ ...rework, categoryId: turn ? 2 : 1 })
  reworks.insert({ ...rework, createTime: '2020-01-01 10:00:00' })
  records.collection('orderProducts').patch(rework.orderDetailIdList[0], { productPrice: 100.1, productNum: 1 })
  return openScreen(deliveryScreens, { route: '/reworkRecords' })
}

test("this month's reworks are listed with their photos, and summed over all pages", async () => {
  const { sent, cutOff } = await openRecords()
  expect(sent('getRecordList')[0]).toMatchObject({
    reworkStartTime: `${today().slice(0, 8)}01 00:00:00`,
    reworkEndTime: `${today()} 23:59:59`,
  })
  expect([cellsOf('边角磕碰')['责任方'], rowOf('边角磕碰').querySelectorAll('img').length]).toEqual(['厂家', 6])
  expect(totals()).toMatch(/^合计:已返工订单1个，订单返工次数12次，产品12个，总进价[\d.]+元，总售价1201.2元$/)

  await choose('返工类别', '色差偏色')
  await press('查询')
  expect(totals()).toContain('订单返工次数1次')
  cutOff('getReworkTotal')
  await press('重置')
  await expect.poll(totals).toContain('次数--次')
  expect(document.querySelectorAll('.grid-row')).toHaveLength(10)
})

test('the export holds every row of the search, without the photos', async () => {
  await openRecords()
  const { name, lines } = await exportedBy('导出报表')
  expect([name, lines.length]).toEqual([`返工记录列表_${today()}.xlsx`, 12])
  expect(['返工原因', '返工图片'].map((title) => title in lines[0]!)).toEqual([true, false])
})
