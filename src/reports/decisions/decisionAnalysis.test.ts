import { beforeEach, expect, test, vi } from 'vitest'
import { askStudio } from '@test/askStudio'
import { choose, press, settled } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { exportedBy } from '@test/sheets'
import { reportScreens } from '../routes'
import { unitOf } from './useDecisions'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-20T09:30:00') })
  return () => vi.useRealTimers()
})

const open = () => openScreen(reportScreens, { route: '/decisionAnalysis' })
const yesterday = { startDate: '2026-12-19', endDate: '2026-12-19' }
const calls = {
  revenue: 'getRevenueData',
  orders: 'v2/getOrderData',
  selections: 'getSelectData',
  shootings: 'v2/getPhotoAnalyzeData',
  selectionStaff: 'getSelectAnalyzeData',
  pickup: 'getPickUpData',
}
const names = (title: string) =>
  [...document.querySelectorAll(`[aria-label=${title}] .grid-row`)].map((row) =>
    row.firstElementChild!.textContent!.trim(),
  )
const accountant = 13

test('all analyses begin with yesterday, and a quick period goes for all of them', async () => {
  const { sent } = await open()
  for (const call of Object.values(calls)) expect(sent(call), call).toMatchObject([yesterday])
  expect(sent(calls.selectionStaff)[0]).toMatchObject({ type: '7' })
  expect(sent(calls.selectionStaff)[0]).not.toHaveProperty('clerkStatus')
  await press('本周')
  const week = { startDate: '2026-12-14', endDate: '2026-12-20' }
  for (const call of Object.values(calls)) expect(sent(call).at(-1), call).toMatchObject(week)
})

test('whoever may see some analyses loads only those, and the studio gives no others', async () => {
  const studio = openStudio()
  studio.records.collection('clerks').patch(studio.user.clerkId, { roleIds: [accountant] })
  studio.signIn()
  const { sent } = await open()
  await press('查询全部')
  expect(sent(calls.revenue)).toHaveLength(2)
  expect(sent(calls.shootings)).toHaveLength(0)
  const tabs = [...document.querySelectorAll('[role=tab]')].map(({ textContent }) => textContent!.trim())
  expect(tabs).toEqual(['营收分析', '会员储值分析', '订单分析', '前期销售分析'])

  const { ask, records } = askStudio()
  const { id } = records
    .collection('clerks')
    .where({ storeId: 1 })
    .find(({ roleIds }) => roleIds.includes(accountant))!
  expect(await ask(id, `post dataReport/${calls.revenue}`, {})).toMatchObject({ code: 1 })
  expect(await ask(id, `post dataReport/${calls.shootings}`, {})).toMatchObject({ code: 0 })
})

test('重置 empties one analysis, which loads as it began', async () => {
  const { sent } = await open()
  await press('发件取件分析')
  await choose('岗位', '取件师')
  await choose('统计类型', '产品')
  await press('查询')
  expect(sent(calls.pickup).at(-1)).toMatchObject({ ...yesterday, type: '13', timeType: 2 })
  await press('重置')
  const sentOnReset = sent(calls.pickup).at(-1)!
  expect(sentOnReset).toMatchObject({ type: '12', timeType: 1 })
  expect(sentOnReset).not.toHaveProperty('startDate')
  expect(sent(calls.revenue)).toHaveLength(1)
  expect(document.querySelector('[aria-pressed=true]')).toBeNull()
})

test('the switch of the selections loads them alone', async () => {
  const { sent, page } = await open()
  await press('订单分析')
  page.getComponent({ name: 'Picker' }).vm.$emit('update:modelValue', null)
  await press('查询')
  await press('只计最后一次选片')
  expect(sent(calls.selections).map(({ isLastChooseAchievement }) => isLastChooseAchievement)).toEqual([1, 1, 0])
  expect(sent(calls.orders)).toHaveLength(2)
  expect(sent(calls.orders)[0]).not.toHaveProperty('isLastChooseAchievement')
})

test('the total stays last, also in the file', async () => {
  const { page } = await open()
  await press('订单分析')
  page.getComponent({ name: 'Picker' }).vm.$emit('update:modelValue', null)
  await press('查询')
  const found = names('订单数据')
  expect(found.length).toBeGreaterThan(1)
  for (let turn = 0; turn < 2; turn++) {
    await press('按订单数排序', document.querySelector('[aria-label=订单数据]')!)
    expect(names('订单数据').toSorted()).toEqual(found.toSorted())
    expect(document.querySelector('[aria-label=订单数据] tfoot')!.textContent).toContain('合计')
  }
  const { name, lines } = await exportedBy('导出')
  expect(name).toBe('选片数据.xlsx')
  expect(lines.at(-1)).toMatchObject({ 员工: '合计' })
})

test('of several totals each has its line', async () => {
  const { answer } = openStudio()
  const totals = ['合计', '人均'].map((clerkName) => ({ clerkId: -1, clerkName, orderNum: 3 }))
  answer(calls.orders, { code: 1, data: [{ clerkId: 1, clerkName: '周慧敏', orderNum: 3 }, ...totals] })
  await open()
  await press('订单分析')
  const lines = [...document.querySelectorAll('[aria-label=订单数据] tfoot tr')]
  expect(lines.map(({ firstElementChild }) => firstElementChild!.textContent!.trim())).toEqual(['合计', '人均'])
})

test('a refusal is told, and leaves no rows of another period', async () => {
  const { refuse, page } = await open()
  page.getComponent({ name: 'Picker' }).vm.$emit('update:modelValue', null)
  await press('查询')
  expect(names('营收分析').length).toBeGreaterThan(0)
  refuse(calls.revenue, '正在统计')
  await press('本周')
  await settled()
  expect(names('营收分析')).toEqual([])
  expect(document.querySelector('[aria-label=营收分析]')!.textContent).toContain('加载失败')
})

test('figures that a service names otherwise are shown under its own names', async () => {
  openStudio().answer('getRevenueData', { code: 1, data: [{ serviceTypeName: '儿童', total: 1200, clerkId: 0 }] })
  await open()
  const table = document.querySelector('[aria-label=营收分析]')!
  expect(['服务类型', '儿童', 'total', '1200'].filter((text) => !table.textContent.includes(text))).toEqual([])
  expect(table.textContent).not.toContain('订单全款')
})

test('a first row without figures takes none from those after it', async () => {
  const rows = [{ serviceTypeName: '写真' }, { serviceTypeName: '儿童', whole: 1200 }]
  openStudio().answer('getRevenueData', { code: 1, data: rows })
  await open()
  const table = document.querySelector('[aria-label=营收分析]')!
  expect(['订单全款', '1200', '退款'].filter((text) => !table.textContent.includes(text))).toEqual([])
})

test('words in place of rows are no rows', async () => {
  const { answer } = openStudio()
  answer(calls.revenue, { code: 0, data: '暂无营收' })
  await open()
  expect(document.querySelector('[aria-label=营收分析]')!.textContent).toContain('暂无数据')
})

test.each([
  ['', '', ''],
  ['2026-12-20', '2026-12-20', '天'],
  ['2026-12-14', '2026-12-20', '周'],
  ['2024-03-03', '2024-03-09', '（2024-03-03-2024-03-09）'],
])('an average from %s to %s is one by “%s”', (startDate, endDate, unit) =>
  expect(unitOf({ startDate, endDate })).toBe(unit),
)
