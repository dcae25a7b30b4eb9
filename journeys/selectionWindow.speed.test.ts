import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { photoStages } from '../facts/photos'
import { addDemoPhotos } from '../peers/stages/demoPhotos'
import { demoRounds } from '../peers/stages/seed'
import { openClient } from './harness'
import { medianOf, medianTime, scrollWork } from './measure'
import { showSelection, windowRoute } from './selectionWindow'

/** Runs in a new page: measures from the end of the list's answer until its tiles are painted. */
async function noteFirstDraw() {
  performance.setResourceTimingBufferSize(5000)
  while (!document.querySelector('.photo-tile img')) await new Promise(requestAnimationFrame)
  await new Promise((painted) => setTimeout(painted))
  const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
  performance.measure('first draw', { start: answers.find(({ name }) => name.includes('getSelectImgs'))!.responseEnd })
}

/** Milliseconds from the right arrow until the next photo is painted in its large size. */
async function timeOfStep(page: Page) {
  const watching = await page.evaluateHandle(() => {
    const shown = () => document.querySelector<HTMLImageElement>('.big-view img:not([alt=""])')
    const before = shown()?.alt
    const time = new Promise<KeyboardEvent>((pressed) =>
      addEventListener('keydown', pressed, { capture: true, once: true }),
    ).then(async ({ timeStamp }) => {
      do await new Promise(requestAnimationFrame)
      while (shown()?.alt === before || !shown()?.naturalWidth)
      await new Promise((painted) => setTimeout(painted))
      return performance.now() - timeStamp
    })
    return { time }
  })
  await page.keyboard.press('ArrowRight')
  return watching.evaluate(({ time }) => time)
}

test('2,000 photos show at once, scroll smoothly and turn over without a wait', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser' })
  await page.setViewportSize({ width: 1920, height: 1080 })
  const { large } = demoRounds(records)
  addDemoPhotos(records, large, photoStages.beginner, 800)
  const route = windowRoute(records, large)
  const { tiles, label } = await showSelection(page, route)
  await tiles.first().waitFor()
  await page.keyboard.press('2')
  await tiles.first().locator('img').waitFor()

  await page.addInitScript(noteFirstDraw)
  const opening = await medianTime(3, async () => {
    await showSelection(page, route)
    const drawn = await page.waitForFunction(() => performance.getEntriesByName('first draw')[0]?.duration)
    return (await drawn.jsonValue())!
  })
  expect(await label()).toContain('照片:2000张')

  await tiles.first().locator('img').waitFor()
  const scrolling = []
  for (let run = 0; run < 3; run++) scrolling.push(await scrollWork(page, page.locator('.photo-wall'), 60))
  const { work, text } = scrolling.toSorted((one, other) => one.work - other.work)[0]!
  expect(await tiles.count()).toBeLessThan(100)

  await tiles.nth(20).click()
  const steps: number[] = []
  for (let step = 0; step < 21; step++) {
    await page.waitForTimeout(150) // nobody judges a photo faster
    steps.push(await timeOfStep(page))
  }
  const [median, slowest] = [medianOf(steps), Math.max(...steps)]

  console.log(
    `Selection of 2,000 photos: drawn ${opening} ms after the answer; scrolling at ${text}; ` +
      `next large photo after ${Math.round(median)} ms (slowest of 21: ${Math.round(slowest)} ms)`,
  )
  // With room for a busy computer: the goals are 150 ms, 55 frames a second and 50 ms. The browser driver watches
  // every request, which about doubles the first draw.
  expect(opening).toBeLessThan(450)
  expect(work).toBeLessThan(16)
  expect(median).toBeLessThan(100)
})
