import { expect, test, vi } from 'vitest'
import { settled } from '@test/page'
import { openScreen } from '@test/screen'
import { dayChips, onlyToday, PeriodChips } from '.'

test('left open overnight, a day keeps its range and takes its name of the next day', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: new Date('2026-12-28T23:59:30') })
  try {
    await openScreen(PeriodChips, { props: { modelValue: onlyToday(), chips: dayChips } })
    const marked = () => document.querySelector('[aria-pressed=true]')?.textContent?.trim()
    expect(marked()).toBe('今天')
    vi.advanceTimersByTime(60_000)
    await settled()
    expect(marked()).toBe('昨天')
  } finally {
    vi.useRealTimers()
  }
})
