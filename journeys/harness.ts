import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium, type Browser, type BrowserContext, type BrowserContextOptions, type Page } from 'playwright-core'
import { expect, onTestFinished } from 'vitest'
import { freePort } from '../host/freePort'
import { startHost } from '../host/host'
import { openLivePage, type LivePage } from '../host/server/livePage'
import { readSettings, serviceNames } from '../host/settings'
import { findBrowser, withoutAddressBar } from '../host/windows/browser'
import { demoAccounts, type Clerk } from '../peers/common/organisation/records'
import { flagsOf, hidingRules } from '../peers/common/organisation/shownMenu'
import type { Records } from '../peers/kernel/records'
import { startPeers } from '../peers/server'
import { openSession } from '../peers/shell/sign-in/session'
import { knownAnswers } from '../peers/told'
import type { UserInfo } from '../src/common/session'
import { lead, moveClock } from '../test/clock'
import { temporaryFolder } from '../test/temporaryFolder'

type Peers = Awaited<ReturnType<typeof startPeers>>

export interface JourneyOptions {
  /** Whose session is in place at the start; nobody's unless given. */
  as?: '店长' | '前台' | '平台运营'
  /**
   * An ordinary browser instead of the client's own window: enough for a screen that needs no windows, files or
   * printers of the host, and there at once, as the journeys of a worker share it.
   */
  in?: 'window' | 'browser'
  /** The first page, such as "#/home". */
  route?: string
  /** Changes the demo studio before the first page opens. */
  prepare?: (records: Records) => void
  /** Errors of the page that belong to this journey; any other one fails it. */
  expectedErrors?: RegExp
  /** Folder of another build of the page. */
  dist?: string
  /** What the journey needs beyond the answers that the real services are known to give, as for `openStudio`. */
  beyond?: string[]
  /** The services do no save twice whose key they know; the real ones aren't known to. */
  keepsKeys?: boolean
  /** False: everything that the demo studio can. */
  plain?: boolean
  /** Addresses of services that answer in place of the demo studio's. */
  services?: Record<string, string>
}

/** With `LIVE=1` nothing is built: the page comes from its sources, as with `npm start -- --dev`. */
let livePage: Promise<LivePage> | undefined

let ordinary: Browser | undefined
/** Lives as long as its worker. Each journey has contexts of its own in it, as fresh as new profiles. */
async function ordinaryBrowser() {
  if (!ordinary?.isConnected())
    ordinary = await chromium.launch({ executablePath: await findBrowser(), args: [withoutAddressBar] })
  return ordinary
}

/** Its pages have the time of the host and the demo studio, which `TODAY` may have moved. */
export const keepTime = async (context: BrowserContext) => lead && context.addInitScript(moveClock, lead)

/** Opens the client on a fresh demo studio of its own. Everything ends with the test. */
export async function openClient({
  as,
  in: place = 'window',
  route = '',
  prepare,
  beyond = [],
  plain = true,
  keepsKeys = !plain,
  expectedErrors,
  dist,
  services,
}: JourneyOptions = {}) {
  const folder = temporaryFolder('journey')

  // The settings for the page count, not those of a developer's own services.
  const { page: pageSettings } = await readSettings('settings.json')
  const settings = join(folder, 'settings.json')
  writeFileSync(settings, JSON.stringify({ ...pageSettings, services }))

  const told: string[] = []
  const studio = {
    signingText: String(pageSettings.signingText),
    folder: join(folder, 'studio'),
    known: plain ? [knownAnswers, ...beyond].join('\n') : undefined,
    keepsKeys,
    tell: (line: string) => void told.push(line),
  }
  let peers = await startPeers(studio)
  onTestFinished(() => peers.stop())
  prepare?.(peers.records)
  const host = await startHost({
    settings,
    page: dist,
    livePage: process.env.LIVE && !dist ? await (livePage ??= openLivePage()) : undefined,
    port: await freePort(),
    profile: join(folder, 'profile'),
    peers: peers.address,
    untilPeersAnswer: Promise.resolve(peers.releaseKey),
    headless: true,
    test: true,
    window: place === 'window',
  })
  onTestFinished(host.stop)
  if (host.problem) throw new Error(host.problem)

  let browser =
    place === 'window'
      ? await chromium.connectOverCDP(await host.debuggingAddress(), { isLocal: true, noDefaults: true })
      : await ordinaryBrowser()
  onTestFinished(async () => {
    if (place === 'window') return browser.close()
    for (const used of browser.contexts()) await used.close()
  })
  const context =
    place === 'window' ? browser.contexts()[0]! : await browser.newContext({ viewport: { width: 1366, height: 768 } })
  await keepTime(context)
  failOnErrors(context, expectedErrors)
  // left alone, the browser driver lets every page go that wants to stay open; that is for the host to answer
  if (place === 'window') context.on('dialog', () => {})

  const page = context.pages()[0] ?? (await context.newPage())
  let user: UserInfo | undefined
  if (as) {
    await page.goto(`${host.address}settings.json`) // of the client's origin, without its scripts
    user = await keepSession(page, peers, as)
  }
  await page.goto(`${host.address}${route}`)

  return {
    page,
    context,
    host,
    /** Who is signed in at the start. */
    user,
    /** Read it again after `withoutServers`: servers that come back have loaded their records anew. */
    get records() {
      return peers.records
    },
    /** A colleague takes the computer over. */
    async continueAs(role: NonNullable<typeof as>, at = '#/home') {
      await page.goto(`${host.address}settings.json`)
      const colleague = await keepSession(page, peers, role)
      await page.evaluate(() => sessionStorage.clear())
      await page.goto(`${host.address}${at}`)
      return colleague
    },
    /** A colleague at another computer; of a journey `in` a browser. */
    async openFor(role: NonNullable<typeof as>, at = '#/home', screen: BrowserContextOptions = {}) {
      const other = await browser.newContext({ viewport: { width: 1366, height: 768 }, ...screen })
      await keepTime(other)
      failOnErrors(other, expectedErrors)
      const theirs = await other.newPage()
      await theirs.goto(`${host.address}settings.json`)
      await keepSession(theirs, peers, role)
      await theirs.goto(`${host.address}${at}`)
      return theirs
    },
    /** The browser dies in the middle of its work; `openFor` opens the next one. Of a journey `in` a browser. */
    async killBrowser() {
      const driver = await browser.newBrowserCDPSession()
      const gone = new Promise((resolve) => browser.once('disconnected', resolve))
      await Promise.race([driver.send('Browser.crash'), gone]).catch(() => {}) // the dead give no answer
      await gone
      browser = await ordinaryBrowser()
    },
    /** What the demo studio told whoever runs it: text-message codes, say. */
    told,
    /** Something happens around the customers of everybody who is signed in. */
    remind: () => peers.remind(),
    /** The chat services lose everybody for a moment. */
    breakChats: () => peers.breakChats(),
    /** For files of this journey. */
    folder,
    /** The servers are gone while `action` runs, and come back at the same address. */
    async withoutServers(action: () => Promise<unknown>) {
      const { port } = new URL(peers.address)
      await peers.stop()
      await action()
      peers = await startPeers({ ...studio, port: Number(port), imagePort: Number(peers.imageServer.split(':')[1]) })
    },
  }
}

/** Errors on any page of the client fail the test. Of a failed test, pictures of all pages are kept. */
export function failOnErrors(context: BrowserContext, expected?: RegExp) {
  const errors: string[] = []
  // browsers note every request that a service doesn't know
  const unknownToServices = new RegExp(`status code 404|404 .*/(${[...serviceNames].join('|')})/`)
  const isHarmless = (text: string) =>
    expected?.test(text) || unknownToServices.test(text) || text.endsWith('/favicon.ico')
  const note = (text: string) => isHarmless(text) || errors.push(text)
  context.on('weberror', (error) => note(error.error().stack || String(error.error())))
  context.on('console', (message) => message.type() === 'error' && note(`${message.text()} ${message.location().url}`))

  onTestFinished(async ({ task }) => {
    if (errors.length || task.result?.state === 'fail') {
      for (const [index, page] of context.pages().entries()) {
        const path = `.cache/journeys/${task.name.replaceAll(/[^\p{L}\p{N}]+/gu, '-')}-${index + 1}.png`
        await page
          .screenshot({ path, timeout: 5000 })
          .then(() => console.log(`Picture of the page: ${path}`), console.error)
      }
    }
    expect(errors, 'errors on the page').toEqual([])
  })
}

/** Opens a session in the user's own store; `keepIn` puts it in place without the way through the sign-in page. */
export function sessionOf(records: Records, imageServer: string, clerk: Readonly<Clerk>) {
  const store = records.collection('stores').find(clerk.storeId)!
  const user = openSession(records, { imageServer }, clerk, store)
  const flags = flagsOf(records, clerk)
  const kept = {
    userinfo: JSON.stringify(user),
    erpToken: user.erpToken,
    authPer: JSON.stringify(flags),
    permissionCss: `<style>${hidingRules(records, flags)}</style>`,
  }
  const keepIn = (page: Page) =>
    page.evaluate((values) => {
      for (const [key, value] of Object.entries(values)) localStorage.setItem(key, value)
    }, kept)
  return { user, keepIn }
}

async function keepSession(page: Page, { records, imageServer }: Peers, role: string) {
  const { account } = demoAccounts.find((demo) => demo.role === role)!
  const { user, keepIn } = sessionOf(records, imageServer, records.collection('clerks').where({ account })[0]!)
  await keepIn(page)
  return user
}
