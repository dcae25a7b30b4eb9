import { isAbsolute } from 'node:path'
import type {
  DownloadOrder,
  HostCalls,
  MessagesToHost,
  OpenDialogKind,
  UnpackOrder,
  WindowOrder,
} from '../../src/core/host/bridge'
import type { LocalFiles } from '../server/localFiles'
import { type Updates, updateWindow } from '../updates/update'
import type { Navigation } from '../windows/navigation'
import type { Frame } from '../windows/pages'
import type { Windows } from '../windows/windows'
import { download } from './download'
import type { EndedSessions } from './endedSessions'
import * as files from './files'
import type { InnerCalls, WireCall, WireError } from './inject'
import { openDialog } from './openDialog'
import type { SecretStore } from './secrets'
import { checkArchive, unpack } from './unpack'

export interface Facilities {
  windows: Windows
  navigation: Navigation
  localFiles: LocalFiles
  copyPhoto: HostCalls['copyPhoto']
  endedSessions: EndedSessions
  /** Undefined when this computer has none. */
  secretStore: () => Promise<SecretStore | undefined>
  /** False when nobody could see a dialog of the system. */
  hasScreen: boolean
  updates: Updates
}

type Check<T> = (value: unknown) => value is T

/** What each argument has to be, and what the call does. */
interface Call<A extends unknown[], R> {
  takes: { [I in keyof A]: Check<A[I]> }
  run: (frame: Frame, ...args: A) => R
}

type Calls<T extends Record<keyof T, (...args: never[]) => unknown>> = {
  [K in keyof T]: Call<Parameters<T[K]>, ReturnType<T[K]>>
}

const flag = (value: unknown) => typeof value === 'boolean'
const number = (value: unknown) => typeof value === 'number'
const text = (value: unknown) => typeof value === 'string'
const path = (value: unknown): value is string => text(value) && isAbsolute(value) && !value.includes('\0')
const webAddress = (value: unknown): value is string => text(value) && /^https?:\/\//i.test(value)
const paths = (value: unknown): value is string[] => Array.isArray(value) && value.every(path)
const route = (value: unknown): value is string => text(value) && value.startsWith('#/')
const dialogKinds = (value: unknown): value is OpenDialogKind[] =>
  Array.isArray(value) && value.length > 0 && value.every((kind) => kind === 'openFile' || kind === 'openDirectory')

const optional =
  <T>(check: Check<T>) =>
  (value: unknown): value is T | undefined =>
    value === undefined || check(value)

const fields =
  <T extends object>(checks: { [K in keyof Required<T>]: Check<T[K]> }) =>
  (value: unknown): value is T =>
    typeof value === 'object' &&
    value !== null &&
    Object.entries<Check<unknown>>(checks).every(([name, check]) => check((value as Record<string, unknown>)[name]))

const windowOrder = fields<WindowOrder>({
  route,
  name: text,
  width: optional(number),
  height: optional(number),
  hidden: optional(flag),
  reload: optional(flag),
})
const downloadOrder = fields<DownloadOrder>({ address: webAddress, path, resume: optional(flag) })

function plainCalls({
  windows,
  localFiles,
  copyPhoto,
  endedSessions,
  secretStore,
  hasScreen,
}: Facilities): Calls<HostCalls> {
  const secrets = async () => {
    const store = await secretStore()
    if (!store) throw new Error('这台电脑没有受保护的密码存储')
    return store
  }
  return {
    exists: { takes: [path], run: (_, file) => files.exists(file) },
    readText: { takes: [path], run: (_, file) => files.readText(file) },
    writeText: { takes: [path, text], run: (_, file, content) => files.writeText(file, content) },
    list: { takes: [path], run: (_, folder) => files.list(folder) },
    stat: { takes: [path], run: (_, file) => files.fileStat(file) },
    makeFolder: { takes: [path], run: (_, folder) => files.makeFolder(folder) },
    moveFile: { takes: [path, path], run: (_, from, to) => files.moveFile(from, to) },
    removeFile: { takes: [path], run: (_, file) => files.removeFile(file) },
    removeFolder: { takes: [path], run: (_, folder) => files.removeFolder(folder) },
    checkArchive: { takes: [path], run: (_, file) => checkArchive(file) },
    unpack: { takes: [fields<UnpackOrder>({ path, folder: path })], run: (_, order) => unpack(order) },
    copyPhoto: { takes: [path], run: (_, file) => copyPhoto(file) },

    localAddress: { takes: [path], run: (_, file) => localFiles.address(file) },
    showInFolder: { takes: [path], run: (_, file) => files.showInFolder(file) },
    openDialog: { takes: [dialogKinds], run: (frame, kinds) => openDialog(frame, kinds, hasScreen) },
    hardwareAddress: { takes: [], run: () => files.hardwareAddress() },

    openWindow: { takes: [windowOrder], run: (frame, order) => windows.open(frame, order) },
    closeWindow: { takes: [], run: async ({ page }) => void (await page.send('Page.close')) },
    openDevTools: { takes: [], run: ({ page }) => page.openDevTools() },

    noteEndedSession: { takes: [text], run: (_, token) => endedSessions.add(token) },
    isEndedSession: { takes: [text], run: (_, token) => endedSessions.has(token) },

    hasSecretStore: { takes: [], run: async () => (await secretStore()) !== undefined },
    saveSecret: { takes: [text, text], run: async (_, key, secret) => (await secrets()).save(key, secret) },
    readSecret: { takes: [text], run: async (_, key) => (await secrets()).read(key) },
    deleteSecret: { takes: [text], run: async (_, key) => (await secrets()).delete(key) },
  }
}

function innerCalls({ windows, navigation, updates }: Facilities): Calls<InnerCalls> {
  const downloads = new Map<string, AbortController>()
  const messages = new Map<keyof MessagesToHost, (frame: Frame, payload: boolean) => unknown>([
    ['isOnShow', (_, visible) => windows.showPanels(visible)],
    ['started', () => updates.started()],
    ['handleUpdate', (frame) => windows.open(frame, updateWindow)],
    ['updateWindowReady', () => updates.fetch()],
    ['restart', () => updates.restart()],
    ['staysOpen', ({ page }) => windows.staysOpen(page)],
  ])
  return {
    pathOf: {
      takes: [number],
      async run(frame, held) {
        const objectId = (await frame.held(held)) ?? ''
        return (await frame.page.send('DOM.getFileInfo', { objectId })).path
      },
    },
    fillFileField: {
      takes: [number, paths],
      async run(frame, held, files) {
        await frame.page.send('DOM.setFileInputFiles', { objectId: await frame.held(held), files })
      },
    },
    download: {
      takes: [text, downloadOrder],
      async run(frame, topic, order) {
        const stop = new AbortController()
        downloads.set(topic, stop)
        try {
          const signal = AbortSignal.any([stop.signal, frame.gone])
          await download(order, (progress) => void frame.emit(topic, progress), signal)
        } finally {
          downloads.delete(topic)
        }
      },
    },
    cancelDownload: { takes: [text], run: async (_, topic) => downloads.get(topic)?.abort() },
    watchFrame: { takes: [number, text], run: (frame, held, topic) => navigation.watch(frame, held, topic) },
    unwatchFrame: { takes: [text], run: async (_, topic) => navigation.unwatch(topic) },
    touch: { takes: [], run: async () => {} },
    send: {
      takes: [text, flag],
      async run(frame, channel, payload) {
        await messages.get(channel as keyof MessagesToHost)?.(frame, payload)
      },
    },
  }
}

/** Everything that a page can have done; there is no other way in. */
export function bridgeCalls(facilities: Facilities) {
  const plain = plainCalls(facilities)
  const calls = { ...plain, ...innerCalls(facilities) } as Record<string, Call<unknown[], Promise<unknown>>>

  const answer = async (frame: Frame, callText: string) => {
    const { id, name, args } = JSON.parse(callText) as WireCall
    try {
      const call = Object.hasOwn(calls, name) ? calls[name] : undefined
      if (!call) throw new Error(`the host has no call "${name}"`)
      if (!call.takes.every((check, i) => check(args[i]))) throw new Error(`"${name}" can't take these arguments`)
      await frame.tell('reply', id, null, await call.run(frame, ...args.slice(0, call.takes.length)))
    } catch (error) {
      await frame.tell('reply', id, wireError(error), null)
    }
  }
  return { answer, plainNames: Object.keys(plain) as (keyof HostCalls)[] }
}

function wireError(error: unknown): WireError {
  const { name, cause } = error as Error
  if (name === 'AbortError') return { message: 'aborted', code: 'ABORT_ERR' }
  // Network faults hide behind a general error that says nothing.
  const { message, code, status } = cause instanceof Error ? (cause as WireError) : (error as WireError)
  return { message, code, status }
}
