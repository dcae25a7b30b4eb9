import { homedir } from 'node:os'
import { setTimeout as sleep } from 'node:timers/promises'
import type { MessagesFromHost } from '../../src/core/host/bridge'
import { type Facilities, bridgeCalls } from '../bridge/bridge'
import { type BridgeConstants, installBridge } from '../bridge/inject'
import { type BrowserOrder, startBrowser } from './browser'
import { showDownloads } from './browserDownloads'
import type { DevTools } from './cdp'
import { Navigation } from './navigation'
import { Pages } from './pages'
import { Windows } from './windows'

const patience = 30_000 // ms; an old computer with a virus scanner takes its time

type Lent = Pick<Facilities, 'localFiles' | 'copyPhoto' | 'endedSessions' | 'secretStore' | 'updates'>

export type BrowserWindows = Awaited<ReturnType<typeof openWindows>>

/** Starts the browser with the main window, and ends as soon as that can be given its page. */
export async function openWindows(order: BrowserOrder, version: string, lent: Lent) {
  const { origin } = new URL(order.address)
  const devTools = await startBrowser(order)
  const pages = new Pages(devTools, origin, {
    opened: (page) => windows.opened(page),
    closed: (page) => windows.closed(page),
    called: (frame, call) => void answer(frame, call),
  })
  const windows = new Windows(devTools, pages)
  const navigation = new Navigation(devTools, pages, origin)
  const hasScreen = !order.headless
  const { answer, plainNames } = bridgeCalls({ ...lent, windows, navigation, hasScreen })

  const constants: BridgeConstants = {
    origin,
    version,
    homeFolder: homedir(),
    isWindows: process.platform === 'win32',
    plainCalls: plainNames,
  }
  const ready = Promise.all([
    allowLocalNetwork(devTools, origin),
    showDownloads(devTools, pages),
    pages.follow(installBridge, constants),
  ])
  const problem = await Promise.race([
    ready.then(
      () => undefined,
      () => 'The browser ended before it opened a window. Is there a desktop session to open it in?',
    ),
    sleep(patience, 'The browser opened no window. Does a policy of this computer forbid programs to control it?', {
      ref: false,
    }),
  ])
  if (problem) {
    devTools.process.kill()
    throw new Error(problem)
  }

  return {
    exited: devTools.exited,
    showMain: () => windows.showMain(),
    closeOthers: (name: string) => windows.closeOthers(name),
    send<C extends keyof MessagesFromHost>(channel: C, payload: MessagesFromHost[C]) {
      for (const page of pages.all) for (const frame of page.frames.values()) void frame.emit(channel, payload)
    },
    async close() {
      devTools.send('Browser.close').catch(() => {})
      const killing = setTimeout(() => devTools.process.kill('SIGKILL'), patience)
      await devTools.exited
      clearTimeout(killing)
    },
  }
}

/** Studios reach their image server and printers in the local network; newer browsers would ask first. */
async function allowLocalNetwork(devTools: DevTools, origin: string) {
  const names = ['local-network-access', 'local-network', 'loopback-network']
  const granting = names.map((name) =>
    devTools.send('Browser.setPermission', { permission: { name }, setting: 'granted', origin }),
  )
  await Promise.allSettled(granting) // each browser knows only some of them
}
