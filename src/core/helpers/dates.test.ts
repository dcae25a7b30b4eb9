import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  disablePastDates,
  formatDate,
  getDateStrByFormat,
  getDays,
  getLastQuarter,
  getMonth,
  getThisQuarter,
  getWeekDay,
  getYear,
  mergeDatePickerShortcuts,
  rangePickerOptions,
} from './dates'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

const clock = 'Y-m-d H:i:s'
const day = (date: Date) => getDateStrByFormat(date)
const range = (text: string) => {
  const [start, end] = rangePickerOptions()
    .shortcuts.find((shortcut) => shortcut.text === text)!
    .value()
  expect([start.getMilliseconds(), end.getMilliseconds()]).toEqual([0, 0])
  expect([getDateStrByFormat(start, 'H:i:s'), getDateStrByFormat(end, 'H:i:s')]).toEqual(['00:00:00', '23:59:59'])
  return `${day(start)} ${day(end)}`
}

it.each([
  // a Sunday closes its week, a Monday opens one
  ['2024-03-10T15:30:12.345', '本周', '2024-03-04 2024-03-10'],
  ['2024-03-10T15:30:12.345', '上周', '2024-02-26 2024-03-03'],
  ['2024-03-11T00:00:00', '本周', '2024-03-11 2024-03-17'],
  ['2024-01-01T23:59:59.999', '昨天', '2023-12-31 2023-12-31'],
  ['2024-01-01T23:59:59.999', '今天', '2024-01-01 2024-01-01'],
  ['2024-01-31T12:00', '上月', '2023-12-01 2023-12-31'],
  ['2024-03-31T12:00', '上月', '2024-02-01 2024-02-29'],
  ['2000-02-05T12:00', '本月', '2000-02-01 2000-02-29'],
  ['2100-02-05T12:00', '本月', '2100-02-01 2100-02-28'],
  ['2024-05-15T12:00', '本季度', '2024-04-01 2024-06-30'],
  ['2024-12-31T12:00', '本季度', '2024-10-01 2024-12-31'],
  ['2024-05-15T12:00', '本年度', '2024-01-01 2024-12-31'],
])('at %s the range "%s" is %s', (now, text, expected) => {
  vi.setSystemTime(new Date(now))
  expect(range(text)).toBe(expected)
})

it('moves by days and weeks with the clock time kept, by months, quarters and years to midnight', () => {
  vi.setSystemTime(new Date('2024-02-14T15:30:12'))
  const at = (date: Date) => getDateStrByFormat(date, clock)
  expect(at(getDays(-45))).toBe('2023-12-31 15:30:12')
  expect(at(getWeekDay('e', 2))).toBe('2024-03-03 15:30:12')
  expect(at(getMonth('s', 13))).toBe('2025-03-01 00:00:00')
  expect(at(getMonth('e', -12))).toBe('2023-02-28 00:00:00')
  expect(at(getYear('e', '-1'))).toBe('2023-12-31 00:00:00')
  expect(at(getThisQuarter().endDate)).toBe('2024-03-31 00:00:00')
  expect([at(getLastQuarter().startDate), at(getLastQuarter().endDate)]).toEqual([
    '2023-10-01 00:00:00',
    '2023-12-31 00:00:00',
  ])
})

it("puts a screen's own shortcuts first and drops the standard ones of the same name", () => {
  const own = ['今天', '近三天'].map((text) => ({ text, value: (): [Date, Date] => [getDays(0), getDays(0)] }))
  const { shortcuts } = mergeDatePickerShortcuts({ shortcuts: own })
  expect(shortcuts.map(({ text }) => text).join()).toBe('今天,近三天,昨天,本周,上周,本月,上月,本季度,本年度')
  expect(shortcuts[0]).toBe(own[0])
})

it('writes dates as text', () => {
  vi.setSystemTime(new Date('2024-03-05T07:08:09'))
  expect(getDateStrByFormat()).toBe('2024-03-05')
  expect(getDateStrByFormat(0, 'Y年m月d日 H:i:s T')).toBe('2024年03月05日 07:08:09 T')
  // a day without a clock time is that day's midnight here
  expect(getDateStrByFormat('2021-01-02', clock)).toBe('2021-01-02 00:00:00')

  const date = new Date('2021-03-05T17:08:09.042')
  expect(formatDate(date, 'yyyy-MM-dd hh:mm:ss')).toBe('2021-03-05 17:08:09')
  expect(formatDate(date, 'yy/M/d h:m:s.S')).toBe('21/3/5 17:8:9.42')
  expect(['', null, undefined].map((none) => formatDate(none, 'yyyy'))).toEqual(['--', '--', '--'])
})

it('refuses past days only where they are not offered', () => {
  const [yesterday, dayBefore] = [new Date('2024-03-04T00:00'), new Date('2024-03-03T00:00')]
  const refused = disablePastDates('2024-03-04 12:00:00', false)
  expect([refused(yesterday), refused(dayBefore)]).toEqual([false, true])
  expect(disablePastDates('2024-03-04 12:00:00')(dayBefore)).toBe(false)
})
