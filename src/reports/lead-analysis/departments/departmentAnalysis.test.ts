import { beforeEach, expect, test, vi } from 'vitest'
import { cellsOf, choose, press, rowOf } from '@test/page'
import { openScreen } from '@test/screen'
import { reportScreens } from '../../routes'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-20T09:30:00') })
  return () => vi.useRealTimers()
})

const list = 'analyse/clerk/list/total'

test('shows the month by department and person, and the file holds what the rows answer', async () => {
  const { sent, page, records } = await openScreen(reportScreens, { route: '/departAnalysis' })
  const month = { timeType: '0', startTime: '2026-12-01 00:00:00', endTime: '2027-01-01 00:00:00' }
  expect(sent(list)).toMatchObject([{ ...month, storeId: 1, clerkIdList: [], times: [month.startTime, month.endTime] }])
  const pinned = [...document.querySelectorAll('th.fixed')].map(({ textContent }) => textContent?.trim())
  expect(pinned).toEqual(['人员', '成交客户'])
  expect(cellsOf('全部门').部门).toBe('门市部')

  const [seller] = records.collection('clerks').where({ name: '陈雨桐' })
  page.getComponent({ name: 'ElCascader' }).vm.$emit('update:modelValue', [seller!.id])
  await press('查询')
  expect(rowOf('陈雨桐')).toBeDefined()
  expect(document.querySelectorAll('.grid-row')).toHaveLength(1)
  await press('导出报表')
  expect(sent(`${list}/export`)).toEqual([sent(list).at(-1)])

  await choose('门店', '晨光婚纱摄影城西店')
  page.getComponent({ name: 'Picker' }).vm.$emit('update:modelValue', null)
  await press('查询')
  expect(sent(list).at(-1)).toEqual({ timeType: '0', storeId: 2, clerkIdList: [], shotTypeList: [], times: [] })
  await press('重置')
  expect(sent(list).at(-1)).toEqual(sent(list)[0])
})
