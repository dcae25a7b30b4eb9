import { expect, test, vi } from 'vitest'
import { cellsOf, click, dialog, press, rowOf, settled } from '@test/page'
import { openScreen } from '@test/screen'
import OperatorDashboard from './OperatorDashboard.vue'

const headings = () => [...document.querySelectorAll('h2, h3')].map(({ textContent }) => textContent)
const chips = (label: string) =>
  [...document.querySelectorAll(`[aria-label="${label}"] button`)].map(({ textContent }) => textContent!.trim())
const marked = () =>
  [...document.querySelectorAll('.product-use [aria-pressed=true]')].map(({ textContent }) => textContent!.trim())
const open = () => openScreen(OperatorDashboard, { as: '平台运营' })

test('shows a figure of each product through the days, beside the stores that have most of it', async () => {
  const { sent } = await open()
  expect(marked()).toEqual(['今天', 'ERP', '业绩收入'])
  expect(sent('erp/income/listByTimeSlot')).toHaveLength(1)
  await vi.waitFor(() => expect(document.querySelector('.trend svg')?.textContent).toContain('业绩收入'), 20_000)

  await press('近十五天')
  expect(sent('erp/income/listByRecentDays')).toEqual([{ days: 15 }])
  expect(sent('erp/income/rank/list')).toEqual([{ size: 5, page: 1 }])

  await press('营销活动')
  expect(chips('数据来源')).toEqual(['总收入', '总单数'])
  expect(headings()).toContain('总收入总排行')
  expect(sent('pemberlo/income/listByRecentDays')).toEqual([{ days: 15 }])
  await press('Vessamoor')
  expect(marked()).toEqual(['近十五天', 'Vessamoor', '观看时长'])
  expect(cellsOf('秒')).toMatchObject({ 排名: '1', 观看时长: expect.stringMatching(/^\d+秒$/) })
})

test('a figure without rows says so, and keeps no other’s bars', async () => {
  const { answer } = await open()
  answer('erp/order/count/listByTimeSlot', { code: 1, data: [] })
  answer('erp/order/count/rank/list', { code: 1, data: [{ storeName: '三江影像' }] })
  await press('订单数量')
  expect(document.querySelector('.trend')?.textContent).toContain('暂无数据')
  expect(document.querySelector<HTMLElement>('.trend .drawing')?.style.display).toBe('none')
  expect(cellsOf('三江影像').订单数量).toBe('')
})

test('a province narrows the ranking, and a second click leaves it', async () => {
  const { sent } = await open()
  function clickAt(timeStamp: number, province: string) {
    const tiles = [...document.querySelectorAll('.tiles button')]
    const event = Object.defineProperty(new MouseEvent('click'), 'timeStamp', { value: timeStamp })
    tiles.find(({ textContent }) => textContent!.trim() === province)!.dispatchEvent(event)
    return settled()
  }
  expect(headings()).toContain('全国门店业绩排行')
  await clickAt(1000, '浙江')
  await clickAt(1200, '广东')
  expect(headings()).toContain('浙江门店业绩排行')
  expect(rowOf('三江影像海曙店')).toBeTruthy()
  expect(() => rowOf('羊城')).toThrow()
  await clickAt(1600, '内蒙古')
  expect(headings()).toContain('内蒙古门店业绩排行')
  await clickAt(2000, '内蒙古')
  expect(headings()).toContain('全国门店业绩排行')
  expect(sent('rank/listByMonth').map((body) => (body as { provinceName?: string }).provinceName)).toEqual([
    undefined,
    '浙江',
    '内蒙古',
    undefined,
  ])
})

test('the arrow keys walk over the map', async () => {
  await open()
  const tile = document.querySelector<HTMLElement>('.tiles [tabindex="0"]')!
  tile.focus()
  const walked = ['ArrowDown', 'ArrowDown', 'ArrowLeft', 'ArrowUp', 'ArrowUp'].map((key) => {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
    return document.activeElement!.textContent!.trim()
  })
  expect(walked).toEqual(['吉林', '辽宁', '天津', '天津', '天津'])
})

test('new stores are found by those who won them; whoever works elsewhere or has left no longer counts', async () => {
  const { sent, records } = await open()
  await press('今日新增门店')
  const total = () => dialog()!.querySelector('p')!.textContent
  expect(total()).toBe('共计：2 家企业')
  expect(sent('findNewStoreInfo')).toEqual([{ pageNumber: 1, pageSize: 6 }])

  const { 所属部门: departmentName = '', 所属销售: saleUserName = '' } = cellsOf('长安儿童摄影碑林店')
  await press(saleUserName, dialog())
  expect(total()).toBe('共计：1 家企业')
  await press(departmentName, dialog())
  expect(total()).toBe('共计：1 家企业')
  expect(sent('findNewStoreInfo').at(-1)).toMatchObject({ saleUserId: expect.any(Number) })
  const others = chips('所属部门').filter((name) => name !== '全部' && name !== departmentName)
  await press(others[0]!, dialog())
  expect(sent('findNewStoreInfo').at(-1)).not.toHaveProperty('saleUserId')
  expect(total()).toBe('共计：0 家企业')

  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  await press('今日新增门店')
  await settled()
  expect(total()).toBe('共计：0 家企业')

  await press(departmentName, dialog())
  await press(saleUserName, dialog())
  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  const [seller] = records.collection('clerks').where({ name: saleUserName })
  records.collection('clerks').patch(seller!.id, { status: 0 })
  await press('今日新增门店')
  await settled()
  expect(sent('findNewStoreInfo').at(-1)).not.toHaveProperty('saleUserId')
})
