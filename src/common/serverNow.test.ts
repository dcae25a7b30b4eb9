import { expect, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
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

test('a time that nobody has chosen is that of the first try to save, and of each further one', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-31T18:20:00') })
  onTestFinished(() => void vi.useRealTimers())
  const [left, chosen, stored] = Array.from({ length: 3 }, () => reactive({ time: '2026-12-31 18:20:00' }))
  stored!.time = '2026-12-30 10:00:00'
  const { state: stamps } = await openState(() =>
    [left, chosen, stored].map((form) => useClockTime(() => form!, 'time')),
  )
  chosen!.time = '2026-12-31 17:00:00'
  for (const now of ['2027-01-01T09:10:00', '2027-01-01T09:11:00']) {
    vi.setSystemTime(new Date(now))
    for (const stamp of stamps) stamp()
  }
  expect([left, chosen, stored].map((form) => form!.time)).toEqual([
    '2027-01-01 09:10:00',
    '2026-12-31 17:00:00',
    '2026-12-30 10:00:00',
  ])
})
