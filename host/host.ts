import { homedir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import packageFile from '../package.json'
import type { MessagesFromHost } from '../src/core/host/bridge'
import { keepEndedSessions } from './bridge/endedSessions'
import { exists } from './bridge/files'
import { createPhotoCopier } from './bridge/photoCopies'
import { findSecretStore } from './bridge/secrets'
import { becomeOnlyInstance } from './instance'
import { Forwarder } from './server/forward'
import type { LivePage } from './server/livePage'
import { LocalFiles } from './server/localFiles'
import { startServer } from './server/server'
import { readSettings } from './settings'
import { StartError, exitCodes, prepareFolder } from './startError'
import { Releases } from './updates/releases'
import { Updates, newestRelease } from './updates/update'
import { debuggingAddress } from './windows/browser'
import { openWindows } from './windows/browserWindows'
import { KeptWindows } from './windows/keptWindows'

export interface HostOptions {
  /** File with the installation's settings. */
  settings?: string
  /** Instead of the one in the settings. */
  port?: number
  /** Folder for everything that the windows keep; one client runs per profile. */
  profile?: string
  /** Folder of the built page. */
  page?: string
  /** Shown instead of the built page. */
  livePage?: LivePage
  /** Answers for every service that the settings name no address for. */
  peers?: string
  /** The services start beside the host: requests to them wait for this. Brings the key by which their releases are checked. */
  untilPeersAnswer?: Promise<string>
  headless?: boolean
  /** Opens a debugging port, by which journeys drive the windows. */
  test?: boolean
  /** False: only serve the page, for an ordinary browser. */
  window?: boolean
}

export interface RunningHost {
  /** Of the page. */
  address: string
  /** Why there is no window although one was wanted; the page is served nevertheless. */
  problem?: string
  /** With `test`: where a browser driver connects. After a breakdown of the browser it is another one. */
  debuggingAddress(): Promise<string>
  /** The user has closed the last window, or `stop` was called. */
  ended: Promise<void>
  /** To every open page. */
  send<C extends keyof MessagesFromHost>(channel: C, payload: MessagesFromHost[C]): void
  stop(): Promise<void>
}

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** In bytes: with less it opens no window. */
const spaceForBrowser = 4 * 1024 * 1024

export async function startHost(options: HostOptions = {}): Promise<RunningHost> {
  const {
    settings = here('../settings.json'),
    page = here(options.livePage ? '..' : '../dist'),
    profile = defaultProfile(),
  } = options
  const { host, services, page: pageSettings } = await readSettings(settings)
  if (!(await exists(join(page, 'index.html')))) {
    throw new StartError(`${page} holds no index.html: the page has to be built first.`, exitCodes.notBuilt)
  }
  await prepareFolder(profile, spaceForBrowser)

  let windows: KeptWindows | undefined
  const send: RunningHost['send'] = (channel, payload) => void windows?.use((open) => open.send(channel, payload))
  const showMain = () => windows?.use((open) => open.showMain())
  const wantsWindow = options.window !== false
  const instance = wantsWindow ? await becomeOnlyInstance(profile, () => void showMain()) : undefined
  if (wantsWindow && !instance) {
    throw new StartError('Sorvane影楼 is running already; its window is in front now.', exitCodes.runningAlready)
  }
  const localFiles = new LocalFiles()
  const installed = { folder: page, version: packageFile.version }
  const releases = new Releases(
    join(profile, 'releases'),
    installed,
    async () => host.releaseKey ?? (services.storeApi ? undefined : options.untilPeersAnswer),
  )
  let shown = installed
  const forwarder = new Forwarder(services, options.peers, options.untilPeersAnswer)
  const server = await startServer({
    port: options.port ?? host.port,
    get root() {
      return shown.folder
    },
    livePage: options.livePage?.answer,
    pageSettings: {
      marketSiteBaseUrl: options.peers && `${options.peers}/marketSite/`,
      channelEntryPage:
        options.peers && !services.kestrow_open_platform
          ? `${options.peers}/kestrow_open_platform/crm/channel/entry/`
          : undefined,
      ...pageSettings,
    },
    forwarder,
    localFiles,
    untilBridged: async () => windows?.now.catch(() => {}),
  }).catch((error: unknown) => {
    instance?.close()
    throw error
  })
  const { address } = server

  let problem: string | undefined
  if (wantsWindow) {
    const secretStore = once(() => findSecretStore(join(profile, 'secrets')))
    const copyPhoto = createPhotoCopier(join(profile, 'photo-copies'))
    const endedSessions = keepEndedSessions(join(profile, 'ended-sessions'))
    const order = { ...host, profile, address, headless: options.headless === true, test: options.test === true }
    const named = new URL(String(pageSettings.storeApiBaseUrl ?? '/storeApi/'), address)
    const service = address.startsWith(named.origin) ? forwarder.addressOf(named.pathname) : named
    const updates = new Updates({
      releases,
      newest: () => newestRelease(service, String(pageSettings.signingText ?? '')),
      windows: () => windows,
      tell: send,
    })
    windows = new KeptWindows(async () => {
      shown = await releases.take().catch((error: unknown) => {
        console.error(`Updates can't be used: ${(error as Error).message}`)
        return installed
      })
      return openWindows(order, shown.version, { localFiles, copyPhoto, endedSessions, secretStore, updates })
    })
    await windows.now.catch((error: Error) => {
      problem = `${error.message} Until then the page is at ${address} for an ordinary browser.`
      windows = undefined
    })
  }

  let stopServing = () => {}
  const ended = new Promise<void>((resolve, reject) => {
    stopServing = resolve
    windows?.untilClosed().then(resolve, reject)
  }).finally(async () => {
    instance?.close()
    await server.close()
  })

  return {
    address,
    problem,
    debuggingAddress: () => debuggingAddress(profile),
    ended,
    send,
    async stop() {
      await windows?.close()
      stopServing()
      await ended
    },
  }
}

function defaultProfile() {
  const { LOCALAPPDATA, XDG_DATA_HOME } = process.env
  if (process.platform === 'win32' && LOCALAPPDATA) return join(LOCALAPPDATA, 'Sorvane Studio')
  if (process.platform === 'darwin') return join(homedir(), 'Library/Application Support/Sorvane Studio')
  return join(XDG_DATA_HOME ?? join(homedir(), '.local/share'), 'sorvane-studio')
}

function once<T>(make: () => T): () => T {
  let made: { value: T } | undefined
  return () => (made ??= { value: make() }).value
}
