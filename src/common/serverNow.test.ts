import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { formatDate, momentPattern } from '@/core/helpers/dates'
import { openState, openStudio } from '@test/screen'
import { readServerClock, serverNow, useClockTime } from './serverNow'

test("the servers' clock goes on from its last good reading", async () => {
  const { answer } = openStudio()
  let time = '2031-03-05 08:00:00'
  const undo = answer('getSystemTime', () => Response.json({ code: 1, data: time }))
  const secondsOn = () => (serverNow().getTime() - new Date('2031-03-05T08:00:00').getTime()) / 1000

  await readServerClock()
  time = '稍后'
  await readServerClock()
  expect(secondsOn()).toBeGreaterThanOrEqual(0)
  expect(secondsOn()).toBeLessThan(20)

  undo()
  await readServerClock()
  expect(Math.abs(serverNow().getTime() - Date.now())).toBeLessThan(20_000)
})

test('a form that is left open overnight has the time of the morning, unless one was chosen or has been sent', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: new Date('2026-12-31T18:20:00') })
  onTestFinished(() => void vi.useRealTimers())
  const now = () => formatDate(serverNow(), momentPattern)
  const [left, chosen, sent, stored] = Array.from({ length: 4 }, () => reactive({ paymentTime: now() }))
  stored!.paymentTime = '2026-12-30 10:00:00'
  await openState(() => {
    const clocks = [left, chosen, sent, stored].map((form) => useClockTime(() => form!, 'paymentTime'))
    clocks[2]!.keep()
  })
  chosen!.paymentTime = '2026-12-31 17:00:00'
  vi.setSystemTime(new Date('2027-01-01T09:10:00'))
  await vi.advanceTimersByTimeAsync(10_000)
  expect([left, chosen, sent, stored].map((form) => form!.paymentTime.slice(0, 13))).toEqual([
    '2027-01-01 09',
    '2026-12-31 17',
    '2026-12-31 18',
    '2026-12-30 10',
  ])
})
