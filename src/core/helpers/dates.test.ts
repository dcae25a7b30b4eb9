import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { formatDate, lastDays, momentPattern, period, rangeShortcuts, today, type Period } from './dates'

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

function daysOf([start, end]: Period) {
  expect([formatDate(start, 'HH:mm:ss.SSS'), formatDate(end, 'HH:mm:ss.SSS')]).toEqual(['00:00:00.000', '23:59:59.000'])
  return `${formatDate(start)} ${formatDate(end)}`
}
const range = (text: string) =>
  daysOf(
    rangeShortcuts()
      .find((shortcut) => shortcut.text === text)!
      .value(),
  )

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

it('counts periods over the ends of months and years', () => {
  vi.setSystemTime(new Date('2024-02-14T15:30:12'))
  expect([period('week', 2), period('month', -12), period('quarter', -1), lastDays(46)].map(daysOf)).toEqual([
    '2024-02-26 2024-03-03',
    '2023-02-01 2023-02-28',
    '2023-10-01 2023-12-31',
    '2023-12-31 2024-02-14',
  ])
})

it("puts a screen's own shortcuts first and drops the usual ones of the same name", () => {
  const own = ['今天', '近三天'].map((text) => ({ text, value: () => lastDays(3) }))
  const shortcuts = rangeShortcuts(own)
  expect(shortcuts.map(({ text }) => text).join()).toBe('今天,近三天,昨天,本周,上周,本月,上月,本季度,本年度')
  expect(shortcuts[0]).toBe(own[0])
})

it('writes dates as text, and nothing for what is none', () => {
  vi.setSystemTime(new Date('2024-03-05T07:08:09'))
  expect(today()).toBe('2024-03-05')
  expect(formatDate('2021-01-02', momentPattern)).toBe('2021-01-02 00:00:00')
  expect(formatDate('2021-03-05 17:08:09', 'M月D日 HH:mm')).toBe('3月5日 17:08')
  expect(['', null, undefined, '待定'].map((none) => formatDate(none))).toEqual(['', '', '', ''])
})
