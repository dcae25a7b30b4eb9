import { expect, test, vi } from 'vitest'
import { formatDate, period } from '@/core/helpers/dates'
import { cellsOf, dialog, opens, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { salaryScreens } from '../routes'

const list = 'salary/getClerkSalarys'
const open = () => openScreen(salaryScreens, { route: '/salaryCalculation' })
const mask = () => document.querySelector('.el-loading-text')?.textContent

test('begins with the last month and explains it; a month that was only typed is shown and exported', async () => {
  const { sent } = await open()
  expect(sent(list)).toEqual([{ clerkIds: [], pageNumber: 1, pageSize: 10 }])
  await press('明细', rowOf('陈雨桐'))
  const text = (await opens('陈雨桐的薪资明细')).textContent
  expect(text).toContain('个人业绩（实收）')
  const told = [...dialog()!.querySelectorAll('.amount')].map(({ textContent: part }) => {
    const amount = Number(part!.match(/[\d.]+/)![0])
    return part!.includes('扣除') ? -amount : amount
  })
  expect(told).toHaveLength(7)
  expect(told.reduce((sum, amount) => sum + amount, 0)).toBeCloseTo(Number(cellsOf('陈雨桐')['合计总薪资']))
  expect(text).toContain(`工资合计（元）：${cellsOf('陈雨桐')['合计总薪资']}`)
  await press('关闭此对话框', dialog())

  await type('选择月', '2026-01')
  await press('导出')
  expect(sent(list).at(-1)).toMatchObject({ calculateDate: '2026-01' })
  expect(sent('salary/exportClerkSalary')).toEqual([{ storeId: 1, clerkIds: [], calculateDate: '2026-01' }])
})

test('a month is computed once it is chosen; meanwhile the rows are covered', async () => {
  const now = formatDate(new Date(), 'YYYY-MM')
  const { hold, sent, refuse } = await open()
  await press('计算薪资')
  expect([toasts().at(-1), sent('salary/startCalculateSalary')]).toEqual(['请选择要计算的月份', []])

  const showRows = hold(list)
  await press('查询')
  await type('选择月', now)
  const answer = hold('salary/startCalculateSalary')
  for (let time = 0; time < 2; time++) await press('计算薪资')
  expect([mask(), sent('salary/startCalculateSalary').length]).toEqual(['系统正在计算请稍后...', 1])
  await showRows()
  await answer()
  await vi.waitFor(() => expect(mask()).toBeUndefined())
  expect(sent(list).at(-1)).toMatchObject({ calculateDate: now })
  expect(document.querySelector('.list-figure')?.textContent).toContain(now)

  const month = formatDate(period('month', -1)[0], 'YYYY-MM')
  await type('选择月', month)
  const computed = sent('salary/startCalculateSalary').length
  await press('计算薪资')
  await pressInBox('取消')
  expect(sent('salary/startCalculateSalary')).toHaveLength(computed)

  await type('选择月', now)
  refuse('salary/startCalculateSalary', '薪资已锁定')
  await press('计算薪资')
  expect(toasts()).toContain('薪资已锁定')
  expect(rowOf('陈雨桐')).toBeDefined()
})
