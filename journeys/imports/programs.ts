import { fork, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { chromium, type Browser, type Page } from 'playwright-core'
import { expect, onTestFailed, onTestFinished, vi } from 'vitest'
import { freePort } from '../../host/freePort'
import { readSettings } from '../../host/settings'
import { debuggingAddress } from '../../host/windows/browser'
import type { RecordKinds } from '../../peers/kernel/records'
import { openRecords } from '../../peers/studio'
import { temporaryFolder } from '../../test/temporaryFolder'
import { sessionOf } from '../harness'

const patience = { timeout: 30_000, interval: 25 }
const isRunning = (program: ChildProcess) => program.exitCode === null && program.signalCode === null

/** Starts a built program and waits for the line by which it says that it is ready. */
async function start(program: string, options: Record<string, string | number | true>, ready: string) {
  const words = Object.entries(options).flatMap(([name, value]) => [
    `--${name}`,
    ...(value === true ? [] : [`${value}`]),
  ])
  const started = fork(program, words, { execArgv: [], stdio: ['ignore', 'pipe', 'pipe', 'ipc'] })
  let said = ''
  // they complain of every blow
  started.stderr!.on('data', (text: Buffer) => (said += text.toString()))
  onTestFailed(() => console.log(`${program} said: ${said}`))
  await new Promise<void>((isReady, ended) => {
    started.stdout!.on('data', (text: Buffer) => {
      said += text.toString()
      if (said.includes(ready)) isReady()
    })
    started.once('exit', () => ended(new Error(`${program} has ended: ${said}`)))
  })
  return started
}

async function end(program: ChildProcess, signal: NodeJS.Signals) {
  if (!isRunning(program)) return
  program.kill(signal)
  await once(program, 'exit')
}

export type Servers = Awaited<ReturnType<typeof openServers>>

/** A fresh demo studio in a process of its own. Its `records` are for preparing it, before the first `start`. */
export async function openServers() {
  const folder = temporaryFolder('imports')
  const studio = join(folder, 'studio')
  const recordsFile = join(studio, 'records.jsonl')
  const settings = join(folder, 'settings.json')
  writeFileSync(settings, JSON.stringify((await readSettings('settings.json')).page))
  const [port, imagePort] = [await freePort(), await freePort()]
  let program: ChildProcess | undefined
  const kill = async () => program && end(program, 'SIGKILL')
  onTestFinished(kill)

  return {
    /** For files of this journey. */
    folder,
    studio,
    recordsFile,
    settings,
    port,
    imagePort,
    records: openRecords(recordsFile),
    kill,
    async start() {
      const options = { folder: studio, settings, port, 'image-port': imagePort }
      program = await start('.cache/programs/peers.js', options, 'peers ready')
    },
    /** What has reached the disk of the records of these kinds, all as of one moment. */
    read<Kind extends keyof RecordKinds>(...kinds: Kind[]) {
      const lines = readFileSync(recordsFile, 'utf8').split('\n').slice(0, -1)
      function recordsOf(kind: Kind) {
        const own = lines.filter((line) => line.startsWith(`["${kind}",`))
        const latest = new Map(own.map((line) => (JSON.parse(line) as unknown[]).slice(1) as [number, unknown]))
        return [...latest.values()].filter(Boolean)
      }
      return Object.fromEntries(kinds.map((kind) => [kind, recordsOf(kind)])) as { [K in Kind]: RecordKinds[K][] }
    },
  }
}

export type Desktop = Awaited<ReturnType<typeof openDesktop>>

interface DesktopOrder {
  /** Its manager is signed in. */
  storeId: number
  route: string
  /** Where the client looks for the servers, if something stands in between. */
  ports?: { port: number; imagePort: number }
}

/** The client in a process of its own, with a profile that outlasts it. Called before the servers start. */
export async function openDesktop(servers: Servers, { storeId, route, ports = servers }: DesktopOrder) {
  const { collection } = servers.records
  const [manager] = collection('clerks').where({ storeId, name: collection('stores').find(storeId)!.managerName })
  const session = sessionOf(servers.records, `127.0.0.1:${ports.imagePort}`, manager!)
  const profile = join(servers.folder, 'profile')
  const port = await freePort()
  const address = `http://127.0.0.1:${port}/`
  const errors: string[] = []
  let host: ChildProcess | undefined
  let browser: Browser
  let page: Page

  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') {
      for (const [index, shown] of (browser?.contexts()[0]?.pages() ?? []).entries()) {
        const path = `.cache/journeys/imports-${storeId}-${index + 1}.png`
        await shown
          .screenshot({ path, timeout: 5000 })
          .then(() => console.log(`Picture of the page: ${path}`), console.error)
      }
    }
    if (host) await end(host, 'SIGTERM')
    expect(errors, 'errors on the page').toEqual([])
  })

  async function connect() {
    if (!host || !isRunning(host)) {
      const { settings } = servers
      const options = {
        settings,
        port,
        profile,
        peers: `http://127.0.0.1:${ports.port}`,
        headless: true,
        test: true,
      } as const
      host = await start('.cache/programs/host.js', options, 'Debugging address')
    }
    return chromium.connectOverCDP(await debuggingAddress(profile), { isLocal: true, noDefaults: true })
  }

  async function processes() {
    const control = await browser.newBrowserCDPSession()
    const { processInfo } = await control.send('SystemInfo.getProcessInfo')
    await control.detach()
    return processInfo.map(({ id }) => id)
  }
  const findImportWindow = () =>
    page
      .context()
      .pages()
      .find((other) => other.url().endsWith('#/import'))
  const untilGone = () => vi.waitUntil(() => !browser.isConnected(), patience)

  return {
    user: session.user,
    profile,
    /** The ids of the browser's processes, its own first. */
    processes,
    get hostProcess() {
      return host!.pid!
    },
    get page() {
      return page
    },
    /** Also where it can't be seen. */
    get importWindow() {
      return findImportWindow()
    },

    /** Starts what doesn't run, and goes to the route. The host opens a killed browser again by itself, up to a point. */
    async start() {
      browser = await vi.waitFor(connect, patience)
      const context = browser.contexts()[0]!
      context.on('weberror', (error) => errors.push(error.error().stack || String(error.error())))
      context.on('dialog', () => {}) // for the host to answer
      page = await vi.waitUntil(() => context.pages().find((open) => /#\/(?!import)\w/.test(open.url())), patience)
      // a killed browser has lost the last changes of its local store, and with them a sign-in that is only seconds old
      if (await page.evaluate(() => !localStorage.getItem('userinfo'))) {
        await page.goto(`${address}settings.json`)
        await session.keepIn(page)
      }
      await page.goto(address + route)
    },

    async killBrowser() {
      for (const id of await processes()) {
        try {
          process.kill(id, 'SIGKILL')
        } catch {
          // it has followed the first
        }
      }
      await untilGone()
    },

    /** Only its page dies. The driver has no use for a page that has crashed, so it lets go until the next `start`. */
    async crashImportWindow() {
      const dying = await vi.waitUntil(findImportWindow, patience) // it may have sent something before it is known
      const control = await page.context().newCDPSession(dying)
      control.send('Page.crash').catch(() => {}) // never answered
      await dying.waitForEvent('crash')
      await browser.close()
    },

    /** The browser ends by itself when it finds the host gone. */
    async killHost() {
      await end(host!, 'SIGKILL')
      await untilGone()
    },
  }
}
