import { expect, onTestFinished, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { latestWrite } from './latestWrite'

test('what could not be written is tried again by itself, until it is written, replaced, dropped or left', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const written: string[] = []
  let isAway = true
  const scope = effectScope()
  const writer = scope.run(() =>
    latestWrite(async ({ name }: { name: string }, isAgain) => {
      written.push(name + (isAgain ? ' again' : ''))
      return !isAway
    }),
  )!
  const later = async () => {
    await vi.advanceTimersByTimeAsync(11_000)
    return written.splice(0)
  }

  expect(await writer.write({ name: 'a' })).toBe(false)
  expect(await later()).toEqual(['a', 'a again'])
  isAway = false
  expect([await later(), await later()]).toEqual([['a again'], []])

  isAway = true
  await writer.write({ name: 'b' })
  writer.drop()
  expect(await later()).toEqual(['b'])
  await writer.write({ name: 'c' })
  scope.stop()
  expect(await later()).toEqual(['c'])
})
