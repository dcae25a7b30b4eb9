import { expect, test } from 'vitest'
import { anyTime } from '@/common/reports'
import { cycleNames, sentCycle } from './cycles'

test.each([
  [{ ...anyTime(), choice: 'week' }, { timeType: '2', startTime: '', endTime: '', times: [] }, '上一周'],
  [
    { choice: '', start: '2026-02-01', end: '2026-02-05' },
    {
      timeType: 0,
      startTime: '2026-02-01 00:00:00',
      endTime: '2026-02-05 23:59:59',
      times: ['2026-02-01 00:00:00', '2026-02-05 23:59:59'],
    },
    '上周期',
  ],
])('%j is compared with the period before it', (period, sent, before) => {
  expect(sentCycle(period)).toEqual(sent)
  expect(cycleNames(period).before).toBe(before)
})
