import { beforeEach, expect, test, vi } from 'vitest'
import { cellsOf, choose, press, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { financeScreens } from '../routes'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-15T09:30:00') })
  return () => vi.useRealTimers()
})

const list = 'flowReport/getYearList'
const openReport = () => openScreen(financeScreens, { route: '/yearReport' })
const incomeShown = () => document.querySelector('[aria-label=现金收入] dd')?.textContent

test('begins with this year, the own store and the audit state that the store has set meanwhile', async () => {
  const { records, user } = openStudio()
  const [settings] = records.collection('storeSettings').where({ storeId: user.storeId })
  records.collection('storeSettings').patch(settings!.id, { defaultAuditStatus: 1 })
  const { sent } = await openReport()
  const usual = { beginYear: '2026', beginMonth: '1', endYear: '2026', endMonth: '10' }
  const first = { ...usual, auditStatuss: [1], clerkIds: [], storeGroupIds: [user.storeId] }
  expect(sent(list)).toEqual([first])

  await choose('审核状态', '审核拒绝')
  await press('全部门店')
  await press('查询')
  expect(sent(list).at(-1)).toMatchObject({ auditStatuss: [1, 2], storeGroupIds: [1, 2, 3] })
  await press('重置')
  expect(sent(list).at(-1)).toEqual(first)
})

test('by day, the report begins with this month, and says what was paid onto cards in all', async () => {
  const { records } = openStudio()
  const { collection } = records
  const flow = collection('flows').where({ storeId: 1, collectionTypeId: 41 })[0]!
  const recharge = { ...flow, id: undefined, paymentTime: '2026-10-02 10:00:00', collectionTypeId: 41, received: 300 }
  collection('flows').insert(recharge)
  collection('flows').insert({ ...recharge, collectionTypeId: 42, received: 0.5 })
  const { sent } = await openScreen(financeScreens, { route: '/monthReport' })
  expect(sent('flowReport/getMonthList')).toMatchObject([{ beginTime: '2026-10-01', endTime: '2026-10-15' }])
  expect(document.querySelectorAll('.grid-row')).toHaveLength(15)
  expect(cellsOf('2026-10-02')).toMatchObject({
    前期充值: '300.00',
    加挑充值: '0.50',
    会员充值合计: '300.50',
    服务退款: '0',
  })

  await press('全部门店')
  await type('开始日期', '2026-09-18')
  await type('结束日期', '2026-09-20')
  expect(sent('flowReport/getMonthList').at(-1)).toMatchObject({ beginTime: '2026-09-18', endTime: '2026-09-20' })
  expect(document.querySelectorAll('.grid-row')).toHaveLength(3)
  await press('导出报表')
  expect(sent('flowReport/exportMonthReport')).toEqual([sent('flowReport/getMonthList').at(-1)])
})

test('a day without some money has 0 there, and nothing where nobody has told of it', async () => {
  const day = { date: '2026-10-02', dingJinAmount: 500, weiKuanAmount: 0, addPickAmount: null }
  openStudio().answer('flowReport/getMonthList', { code: 1, data: { title: null, list: [day] } })
  await openScreen(financeScreens, { route: '/monthReport' })
  expect(cellsOf('2026-10-02')).toMatchObject({ 订单全款: '', 订单定金: '500.00', 订单尾款: '0', 加挑收款: '0' })
})

test('a service may have a column for all that was paid onto cards in a month', async () => {
  const studio = openStudio()
  const told = { columnCode: 'memberAmount', columnName: '会员充值合计', columnStatus: 1, sort: 2 }
  studio.answer('column/getList', {
    code: 1,
    data: [{ ...told, columnCode: 'date', columnName: '月份', sort: 1 }, told],
  })
  const months = [
    { id: '1', date: '2026-09', memberAmount: 1300.5 },
    { id: '2', date: '2026-10', memberAmount: null },
  ]
  studio.answer(list, { code: 1, data: { title: null, list: months } })
  await openReport()
  expect(['2026-09', '2026-10'].map((month) => cellsOf(month).会员充值合计)).toEqual(['1300.50', '0'])
})

test('shows the money also when the settings are refused', async () => {
  openStudio().refuse('getSettingInfo', '服务维护中')
  const { sent } = await openReport()
  expect(toasts()).toContain('服务维护中')
  expect(sent(list)).toHaveLength(1)
  expect(rowOf('2026-10')).toBeDefined()
})

test('a range loads at once, a late answer to an earlier one is ignored; what fails to load is no file either', async () => {
  const { sent, hold, refuse } = await openReport()
  const thisYear = incomeShown()
  const answerLate = hold(list)
  await press('查询')
  await type('结束日期', '2026-02')
  await type('开始日期', '2025-11')
  expect(sent(list).at(-1)).toMatchObject({ beginYear: '2025', beginMonth: '11', endYear: '2026', endMonth: '02' })
  const winter = incomeShown()
  expect(winter).not.toBe(thisYear)
  expect(rowOf('2025-12')).toBeDefined()
  await answerLate()
  expect(incomeShown()).toBe(winter)

  const allow = refuse(list, '数据正在结算')
  await press('全部门店')
  await press('查询')
  expect(toasts()).toContain('数据正在结算')
  expect(incomeShown()).toBe(winter)
  await press('导出报表')
  expect(sent('flowReport/exportYearReport')).toEqual([])
  allow()
  await press('导出报表')
  expect(sent('flowReport/exportYearReport')).toEqual([sent(list).at(-1)])
})
