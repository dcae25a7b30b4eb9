import type { DesktopHost, DownloadOrder, DownloadProgress, HostCalls, HostError } from '../../src/core/host/bridge'

/** The calls behind the richer functions of the bridge. */
export interface InnerCalls {
  /** Objects that can't travel stay in the page, held under a number, and the host looks at them there. */
  pathOf(held: number): Promise<string>
  fillFileField(held: number, paths: string[]): Promise<void>
  watchFrame(held: number, topic: string): Promise<void>
  unwatchFrame(topic: string): Promise<void>
  /** Ends with the download; progress comes under the topic. */
  download(topic: string, order: DownloadOrder): Promise<void>
  cancelDownload(topic: string): Promise<void>
  send(channel: string, payload: boolean): Promise<void>
  /** Does nothing; but for the browser every answer of the host is as good as a click. */
  touch(): Promise<void>
}

type WireCalls = HostCalls & InnerCalls

export interface WireCall {
  id: number
  name: string
  args: unknown[]
}

export type WireError = Pick<HostError, 'message' | 'code' | 'status'>

/** What the host needs of a page; not meant for the page's own scripts. */
export interface HostEntrance {
  reply(id: number, error: WireError | null, result: unknown): void
  emit(topic: string, payload: unknown): void
  held(id: number): object | undefined
}

export interface BridgeConstants {
  origin: string
  version: string
  homeFolder: string
  isWindows: boolean
  plainCalls: (keyof HostCalls)[]
}

declare global {
  interface Window {
    /** The way out, given by the browser; taken away before the page's scripts run. */
    __hostCall?: (call: string) => void
    readonly __hostEntrance?: HostEntrance
  }
}

/** Runs in every frame before the page's own scripts. Travels as text: it can use nothing from outside itself. */
export function installBridge({ origin, version, homeFolder, isWindows, plainCalls }: BridgeConstants) {
  const callOut = window.__hostCall
  delete window.__hostCall
  if (!callOut || window.origin !== origin) return

  let lastId = 0
  const waiting = new Map<number, { resolve: (result: never) => void; reject: (error: Error) => void }>()
  const held = new Map<number, object>()
  const listeners = new Map<string, Set<(payload: never) => void>>()

  const call = <K extends keyof WireCalls>(name: K, ...args: Parameters<WireCalls[K]>) =>
    new Promise<Awaited<ReturnType<WireCalls[K]>>>((resolve, reject) => {
      const id = ++lastId
      waiting.set(id, { resolve, reject })
      callOut(JSON.stringify({ id, name, args } satisfies WireCall))
    })

  const hold = async <T>(object: object, use: (id: number) => Promise<T>) => {
    const id = ++lastId
    held.set(id, object)
    try {
      return await use(id)
    } finally {
      held.delete(id)
    }
  }

  const listen = <P>(topic: string, listener: (payload: P) => void) => {
    const ofTopic = listeners.get(topic) ?? new Set()
    listeners.set(topic, ofTopic.add(listener))
    return () => void ofTopic.delete(listener)
  }

  const calls = Object.fromEntries(
    plainCalls.map((name) => [name, (...args: Parameters<HostCalls[typeof name]>) => call(name, ...args)]),
  ) as unknown as HostCalls

  const desktopHost: DesktopHost = {
    ...calls,
    version,
    homeFolder,
    joinPath(...parts) {
      const path = parts.filter((part) => part !== '').join('/')
      // Two separators may begin a Windows path: it leads to a computer in the network.
      return isWindows ? path.replace(/(?!^)[\\/]+/g, '\\') : path.replace(/\/+/g, '/')
    },
    pathOf: (file) => hold(file, (id) => call('pathOf', id)),
    async filesOf(paths) {
      const field = Object.assign(document.createElement('input'), { type: 'file', multiple: true })
      if (paths.length) await hold(field, (id) => call('fillFileField', id, paths))
      return [...field.files!]
    },
    downloadFile(order, onProgress = () => {}) {
      const topic = crypto.randomUUID()
      const stop = listen<DownloadProgress>(topic, onProgress)
      return {
        finished: call('download', topic, order).finally(stop),
        cancel: () => void call('cancelDownload', topic),
      }
    },
    watchFrame(frame, onNavigate) {
      const topic = crypto.randomUUID()
      const stop = listen(topic, onNavigate)
      const watching = hold(frame, (id) => call('watchFrame', id, topic))
      return () => {
        stop()
        void watching.then(() => call('unwatchFrame', topic))
      }
    },
    send: (channel, payload = false) => void call('send', channel, payload),
    on: listen,
  }
  const entrance: HostEntrance = {
    reply(id, error, result) {
      const { resolve, reject } = waiting.get(id) ?? {}
      waiting.delete(id)
      if (error) reject?.(Object.assign(new Error(error.message), error))
      else resolve?.(result as never)
    },
    emit(topic, payload) {
      for (const listener of listeners.get(topic) ?? []) listener(payload as never)
    },
    held: (id) => held.get(id),
  }
  Object.defineProperty(window, 'desktopHost', { value: Object.freeze(desktopHost), enumerable: true })
  Object.defineProperty(window, '__hostEntrance', { value: Object.freeze(entrance) })

  openInOwnWindows()

  /** Without a size the browser would open a window with tabs and an address bar. */
  function openInOwnWindows() {
    const size = 'popup,width=1280,height=720'
    const open = window.open.bind(window)
    window.open = (address, target, features = '') => {
      const openSized = () => open(address, target, features.includes('width') ? features : `${size},${features}`)
      if (navigator.userActivation.isActive) return openSized()
      // No page opens a window without a click, but ours may have waited long for an address.
      void call('touch').then(openSized)
      return null
    }
    window.addEventListener('click', (event) => {
      const link = event.composedPath().find((node) => node instanceof HTMLAnchorElement)
      if (event.defaultPrevented || !link || link.target !== '_blank' || link.download) return
      event.preventDefault()
      open(link.href, '_blank', `${size},noopener`)
    })
  }
}
