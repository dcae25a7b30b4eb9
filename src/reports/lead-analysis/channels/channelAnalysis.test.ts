import { expect, test } from 'vitest'
import { lastMenu } from '@/common/menu'
import { formatDate, today } from '@/core/helpers/dates'
import { cellsOf, choose, press, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { reportScreens } from '../../routes'

const open = () => openScreen(reportScreens, { route: '/channelAnalysis' })
const grid = (title: string) => document.querySelector(`[aria-label=${title}]`)!
const rowsOf = (title: string) => grid(title).querySelectorAll('.grid-row').length
const header = () => document.querySelector('.period-figures')!.textContent!
const rows = 'analyse/channel/list/'

test('begins with today, and a quick period takes its place in all lists and in what they are compared with', async () => {
  const { sent } = await open()
  const usual = {
    timeType: '1',
    storeId: 1,
    channelIdList: [],
    intentionDegreeList: [],
    clerkIdList: [],
    searchType: 1,
  }
  expect(['customer', 'order', 'fee'].map((list) => sent(rows + list).length)).toEqual([1, 1, 1])
  expect(sent('channel/recent')).toMatchObject([usual])
  expect(header()).toMatch(/今日客资\d+较昨日(上升|下降)\d+/)
  expect(cellsOf('微官网').有效率).toBe('\\')

  await press('本月')
  expect(sent(`${rows}fee`).at(-1)).toMatchObject({ timeType: '3', times: [] })
  expect(header()).toContain('较上一月')
})

test('the pages beside it are reached whatever the menu holds', async () => {
  openStudio()
  lastMenu.set([])
  const { at } = await open()
  await press('原因分析')
  expect(at()).toBe('/reasonAnalysis')
})

test('what nobody tells of a period isn’t taken for none', async () => {
  const cycleCustomerCountData = { currentCycleCustomerNum: 3 }
  openStudio().answer('channel/recent', { code: 1, data: { cycleCustomerCountData } })
  await open()
  expect(header()).toMatch(/今日客资3今日有效客资--今日订单--/)
  expect(header()).toMatch(/今日渠道费用--$/)
})

test('a range counts from 查询 on, and needs both days', async () => {
  const { sent, page } = await open()
  const picker = page.getComponent({ name: 'Picker' })
  picker.vm.$emit('update:modelValue', ['2026-01-05', '2026-01-06'])
  expect(sent('channel/recent')).toHaveLength(1)
  await press('查询')
  expect(sent('channel/recent').at(-1)).toMatchObject({
    timeType: 0,
    startTime: '2026-01-05 00:00:00',
    endTime: '2026-01-06 23:59:59',
  })
  expect(header()).toContain('较上周期')
  picker.vm.$emit('update:modelValue', null)
  await press('查询')
  expect(toasts()).toContain('请选择开始日期和结束日期')
})

test('another store begins without what was chosen of the last one', async () => {
  const { sent } = await open()
  await choose('请选择意向度', 'A')
  await press('查询')
  expect(sent('channel/recent').at(-1)).toMatchObject({ storeId: 1, intentionDegreeList: [1] })
  await choose('门店', '晨光婚纱摄影城西店')
  await press('查询')
  expect(sent('channel/recent').at(-1)).toMatchObject({ storeId: 2, intentionDegreeList: [] })
})

test('no list shows another period than the header, whichever answer is late or fails', async () => {
  const { hold, refuse } = await open()
  const answerLate = hold(`${rows}customer`)
  await press('本月')
  expect(rowsOf('客资统计')).toBe(0)
  expect(rowsOf('订单统计')).toBeGreaterThan(0)
  await press('本年度')
  const ofYear = grid('客资统计').textContent
  await answerLate()
  expect(grid('客资统计').textContent).toBe(ofYear)

  refuse(`${rows}order`, '正在统计')
  await press('今天')
  expect(toasts()).toContain('正在统计')
  expect(rowsOf('订单统计')).toBe(0)
  expect(grid('订单统计').textContent).not.toContain('合计')
  expect(rowsOf('成本统计')).toBeGreaterThan(0)
})

test('each list has its own order, which goes into its file; 重置 and the totals begin without one', async () => {
  const { sent } = await open()
  await press('按客资数排序', grid('客资统计'))
  const order = { sortBy: 'customerNum', sortDirection: expect.any(Number) }
  expect(sent(`${rows}customer`).at(-1)).toMatchObject(order)
  await press('本周')
  expect(sent(`${rows}customer`).at(-1)).toMatchObject({ timeType: '2', ...order })
  expect(sent(`${rows}order`).at(-1)).not.toHaveProperty('sortBy')
  await press('导出客资统计')
  expect(sent(`${rows}customer/export`)).toMatchObject([{ timeType: '2', ...order }])

  await press('重置')
  expect(sent(`${rows}customer`).at(-1)).toMatchObject({ timeType: '1' })
  expect(sent(`${rows}customer`).at(-1)).not.toHaveProperty('sortBy')
  await press('汇总统计')
  expect(sent(`${rows}total`)).toHaveLength(1)
  expect(grid('汇总统计').textContent).toContain('合计')
})

test('the last row is the total, also where it is the only one', async () => {
  const { records } = openStudio()
  records.collection('channelFees').insert({ storeId: 1, channelId: 0, day: today(), amount: 1 })
  for (const { id } of records.collection('channels').where({ storeId: 1 })) records.collection('channels').remove(id)
  for (const { id } of records.collection('customers').where({ storeId: 1 })) {
    records.collection('customers').patch(id, { createTime: formatDate(0) })
  }
  await open()
  expect(grid('客资统计').textContent).toContain('合计0')
})
