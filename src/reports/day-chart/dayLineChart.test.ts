import { expect, test, vi } from 'vitest'
import { openScreen } from '@test/screen'
import { DayLineChart } from '..'

const counts = (...time: string[]) =>
  JSON.stringify({ time, msgData1: [9, 8], msgData2: [5, 7], msgData3: [1, 3], total: 33 })
const texts = () => [...document.querySelectorAll('svg text')].map(({ textContent }) => textContent)

test('draws three lines over the days of the latest message, and keeps them when one can’t be read', async () => {
  const { setProps } = await openScreen(DayLineChart, { props: { message: counts('08', '09') } })
  await vi.waitFor(() => expect(texts()).toContain('08'), 20_000)
  expect(
    new Set([...document.querySelectorAll('svg path[fill=none]')].map((line) => line.getAttribute('stroke'))).size,
  ).toBeGreaterThan(2)

  await setProps({ message: counts('10', '11') })
  await vi.waitFor(() => expect(texts()).toContain('11'))
  expect(texts()).not.toContain('08')
  await setProps({ message: 'no counts' })
  expect(texts()).toContain('11')
})
