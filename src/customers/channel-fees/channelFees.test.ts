import { expect, test, vi } from 'vitest'
import { formatDate } from '@/core/helpers/dates'
import { cellsOf, dialog, field, press, rowOf, settled, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import ChannelFees from './ChannelFees.vue'

test('a fee is saved for the month of its row, and a refused one stays in its cell', async () => {
  const { records, sent, refuse } = await openScreen(ChannelFees)
  await type('选择月', '2024-02')
  await type('员工介绍 2日', '12.345')
  const day = `${formatDate(Date.now(), 'YYYY-MM')}-02`
  expect(records.collection('channelFees').where({ amount: 12.34 })).toMatchObject([{ day }])

  await press('查询')
  expect(sent('fee/list').at(-1)).toMatchObject({ year: '2024', month: '02' })
  expect(Object.keys(cellsOf('员工介绍')).at(-1)).toBe('29日')
  await type('员工介绍 1日', '0.1')
  expect(sent('fee/save').at(-1)).toMatchObject({ month: '2', day: 1, channelFee: '0.1' })
  refuse('fee/save', '该月已结账')
  await type('员工介绍 2日', '0.2')
  expect(toasts()).toContain('该月已结账')
  expect(field('员工介绍 2日').value).toBe('0.2')
  expect(cellsOf('员工介绍').总计费用).toBe('0.30')
})

test('the file has the fee that was typed last, and none is made while one is refused', async () => {
  const { hold, refuse, sent } = await openScreen(ChannelFees)
  const answer = hold('fee/save')
  await type('员工介绍 1日', '5')
  await type('员工介绍 1日', '6')
  await press('导出费用')
  expect(sent('list/export')).toEqual([])
  await answer()
  expect([sent('fee/save').at(-1), sent('list/export').length]).toEqual([
    expect.objectContaining({ channelFee: '6' }),
    1,
  ])

  const allow = refuse('fee/save', '该月已结账')
  await type('员工介绍 1日', '7')
  await press('导出费用')
  expect([toasts().at(-1), sent('list/export').length]).toEqual(['该月已结账', 1])
  allow()
  await press('导出费用')
  expect([sent('fee/save').at(-1), sent('list/export').length]).toEqual([
    expect.objectContaining({ channelFee: '7' }),
    2,
  ])
})

test('an emptied fee is sent as 0, and rows that leave out empty days keep the others in place', async () => {
  const { records, answer, sent } = await openScreen(ChannelFees)
  const fees = () => records.collection('channelFees').where({ amount: 5 })
  await type('员工介绍 2日', '5')
  expect(fees()).toHaveLength(1)
  await type('员工介绍 2日', '')
  expect(sent('fee/save').at(-1)).toMatchObject({ day: 2, channelFee: '0' })
  expect(fees()).toEqual([])

  const days = Object.fromEntries(Array.from({ length: 31 }, (_, day) => [`d${day + 1}`, null]))
  const sparing = { channelId: 2, channelName: '抖音', channelFee: 8, d3: 8, isVisible: 1 }
  const whole = { channelId: 1, channelName: '美团', channelFee: 0, ...days, isVisible: 1 }
  for (const data of [[sparing, whole], [sparing]]) {
    answer('fee/list', { code: 1, data })
    await press('查询')
    expect([field('抖音 1日').value, field('抖音 3日').value, cellsOf('抖音').总计费用]).toEqual(['', '8', '8.00'])
  }
})

test('a channel that is unticked loses its row', async () => {
  await openScreen(ChannelFees)
  await press('自定义字段')
  await vi.waitFor(() => expect(dialog()).toBeDefined(), 10_000).then(settled)
  await press('抖音', dialog())
  await press('确定')
  expect(() => rowOf('抖音')).toThrow()
  expect(rowOf('美团')).toBeDefined()
})
