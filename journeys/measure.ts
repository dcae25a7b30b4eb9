import type { Locator, Page } from 'playwright-core'

export const medianOf = (values: number[]) => values.toSorted((one, other) => one - other)[values.length >> 1]!

/** What a user waits for as a rule, in whole milliseconds. */
export async function medianTime(tries: number, measure: () => Promise<number>) {
  const times = []
  for (let turn = 0; turn < tries; turn++) times.push(await measure())
  return Math.round(medianOf(times))
}

/**
 * Milliseconds from the end of the answer that `act` asks for, until an element with the text is painted. Begins once what
 * was shown before has gone.
 */
export async function timeAfterAnswer(page: Page, path: string, selector: string, text: string, act: () => unknown) {
  await page.waitForFunction(([place, words]) => !document.querySelector(place)?.textContent?.includes(words), [
    selector,
    text,
  ] as const)
  const watching = await page.evaluateHandle(
    (wanted) => {
      performance.clearResourceTimings()
      const frame = () => new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
      const isThere = () => document.querySelector(wanted.selector)?.textContent?.includes(wanted.text)
      async function measure() {
        while (!isThere()) await new Promise(requestAnimationFrame)
        await frame()
        const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
        return performance.now() - answers.findLast(({ name }) => name.includes(wanted.path))!.responseEnd
      }
      return { time: measure() }
    },
    { path, selector, text },
  )
  await act()
  return watching.evaluate(({ time }) => time)
}

const frames = 80

/** Scrolls down by `step` pixels in each frame: frames a second, and the page's own work in each without its waits. */
export async function scrollWork(page: Page, grid: Locator, step = 40) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' })
  const worked = async () =>
    (await browser.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000

  const before = await worked()
  const rate = await grid.evaluate(
    async (box, { count, pixels }) => {
      box.scrollTop = 0
      await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))
      const start = performance.now()
      for (let frame = 0; frame < count; frame++) {
        box.scrollTop += pixels
        await new Promise(requestAnimationFrame)
      }
      return (count * 1000) / (performance.now() - start)
    },
    { count: frames, pixels: step },
  )
  const work = ((await worked()) - before) / frames
  await browser.detach()
  return { work, text: `${Math.round(rate)} frames a second, ${work.toFixed(1)} ms of work in each` }
}
