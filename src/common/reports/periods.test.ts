import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { idsByLevel } from './categories'
import { anyTime, chipOf, chosenDays, dayChips, quickChips, sentDays } from './periods'

beforeEach(() => vi.useFakeTimers({ now: new Date('2026-03-05T09:30:00') }))
afterEach(() => vi.useRealTimers())

const range = (start: string, end: string) => ({ choice: '', start, end })
const chip = (choice: keyof typeof dayChips) => ({ ...anyTime(), choice })

test.each([
  [chip('today'), { beforeDay: 1 }],
  [chip('three'), { beforeDay: 3 }],
  [chip('month'), { beforeDay: 5 }],
  [chip('yesterday'), { beginTime: '2026-03-04 00:00:00', endTime: '2026-03-04 23:59:59' }],
  [range('2026-02-01', '2026-02-05'), { beginTime: '2026-02-01 00:00:00', endTime: '2026-02-05 23:59:59' }],
  [
    range('2026-02-01 08:00:00', '2026-02-05 09:00:00'),
    { beginTime: '2026-02-01 08:00:00', endTime: '2026-02-05 09:00:00' },
  ],
  [anyTime(), { beginTime: '', endTime: '' }],
])('%j is sent as %j', (period, sent) => expect(sentDays(period)).toEqual(sent))

test.each([
  ['yesterday', '2026-03-04', '2026-03-04'],
  ['lastWeek', '2026-02-23', '2026-03-01'],
  ['month', '2026-03-01', '2026-03-31'],
  ['quarter', '2026-01-01', '2026-03-31'],
])('the quick choice %s stands for whole days', (choice, start, end) => {
  expect(chosenDays({ ...anyTime(), choice }, quickChips)).toEqual({ start, end })
  expect(chipOf(range(start, end), quickChips)).toBe(choice)
})

test('a range of the same days marks a chip', () => {
  expect(chipOf(range('2026-03-03', '2026-03-05'), dayChips)).toBe('three')
  expect(chipOf(range('2026-03-03', '2026-03-04'), dayChips)).toBeUndefined()
  expect(chipOf(anyTime(), dayChips)).toBeFalsy()
})

test('paths of categories become a list for each level, every id once', () =>
  expect(idsByLevel([[12, 14, 20], [12, 15], [13]])).toEqual([[12, 13], [14, 15], [20]]))
