import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { rmSync } from 'node:fs'
import { createServer } from 'node:http'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { setTimeout as sleep } from 'node:timers/promises'
import { chromium } from 'playwright-core'
import { expect, onTestFinished, test, vi } from 'vitest'
import { freePort } from '../host/freePort'
import { debuggingAddress, findBrowser, withoutAddressBar } from '../host/windows/browser'
import { temporaryFolder } from '../test/temporaryFolder'
import { medianOf, medianTime } from './measure'

/** Milliseconds from the start of a program until the first paint of the page that it opens. */
async function timeStart(profile: string, [program, ...args]: string[]) {
  rmSync(join(profile, 'DevToolsActivePort'), { force: true })
  const start = Date.now()
  const child = spawn(program!, args, { stdio: 'ignore' })
  const ended = once(child, 'exit')
  onTestFinished(() => void child.kill())
  await sleep(1500) // a driver that attaches at once slows the start down
  const address = await vi.waitFor(() => debuggingAddress(profile), 30_000)
  const browser = await chromium.connectOverCDP(address, { isLocal: true, noDefaults: true })
  const page = await vi.waitUntil(() => browser.contexts()[0]!.pages()[0], 30_000)
  const painted = await page.waitForFunction(() => {
    const [paint] = performance.getEntriesByName('first-contentful-paint')
    return paint && document.querySelector('input') && performance.timeOrigin + paint.startTime
  })
  const time = Number(await painted.jsonValue()) - start
  await (await browser.newBrowserCDPSession()).send('Browser.close').catch(() => {}) // it may go before it answers
  child.kill()
  await ended
  return time
}

test('the client starts to its sign-in in little more time than the bare browser to a page of one field', async () => {
  const folder = temporaryFolder('start')
  const plainPage = createServer((_, response) => response.setHeader('content-type', 'text/html').end('<input />a'))
  const port = await freePort()
  plainPage.listen(port, '127.0.0.1')
  onTestFinished(() => void plainPage.close())

  const [bareProfile, profile] = [join(folder, 'bare'), join(folder, 'client')]
  const bare = [
    await findBrowser(),
    '--headless',
    '--no-sandbox',
    '--no-first-run',
    withoutAddressBar,
    '--remote-debugging-port=0',
    `--user-data-dir=${bareProfile}`,
    `http://127.0.0.1:${port}/`,
  ]
  const client = [
    process.execPath,
    '.cache/programs/host.js',
    '--headless',
    '--test',
    '--profile',
    profile,
    '--port',
    String(await freePort()),
  ]
  // The first start makes the profiles. Of a pair, both are slowed down alike by whatever else runs.
  const pairs: { bare: number; client: number }[] = []
  for (let round = 0; round < 8; round++) {
    pairs.push({ bare: await timeStart(bareProfile, bare), client: await timeStart(profile, client) })
  }
  const usual = pairs.slice(1)
  const ratio = medianOf(usual.map((pair) => pair.client / pair.bare))
  const time = Math.round(medianOf(usual.map((pair) => pair.client)))
  console.log(`Start: ${time} ms, ${ratio.toFixed(2)} times the bare browser (the goal is 1.3)`)
  expect(ratio).toBeLessThan(3) // with room for a busy computer, and for a browser that starts sooner itself
}, 240_000)

test('a demo studio that has its records answers soon after its start: until then nobody can sign in', async () => {
  const folder = temporaryFolder('studio')
  async function timeToAnswer() {
    const start = Date.now()
    const studio = spawn(process.execPath, ['.cache/programs/peers.js', '--folder', folder], {
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    onTestFinished(() => void studio.kill())
    const lines = createInterface({ input: studio.stdout })
    await new Promise<void>((isReady) => lines.on('line', (line) => line.startsWith('peers ready') && isReady()))
    const time = Date.now() - start
    studio.kill()
    await once(studio, 'exit')
    return time
  }

  await timeToAnswer() // the first start makes them
  const time = await medianTime(3, timeToAnswer)
  console.log(`Demo studio: ${time} ms`)
  expect(time).toBeLessThan(2000)
})
