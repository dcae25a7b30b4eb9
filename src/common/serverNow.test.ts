import { expect, test } from 'vitest'
import { openStudio } from '@test/screen'
import { readServerClock, serverNow } from './serverNow'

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
