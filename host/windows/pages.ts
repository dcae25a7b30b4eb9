import type { HostEntrance } from '../bridge/inject'
import type { DevTools, Protocol } from './cdp'

// The compiler names inner functions by a helper that a page does not have.
const inPage = (run: (...args: never[]) => unknown) =>
  `function (...args) { const __name = (named) => named; return (${run})(...args) }`

/** One place where scripts of the application run: a window's page, or a page embedded in it. */
export class Frame {
  private readonly ending = new AbortController()
  /** Aborted when the page has gone. */
  readonly gone = this.ending.signal

  constructor(
    readonly page: Page,
    /** The browser's name of the frame; that of a window's own page is the window's. */
    readonly id: string,
    private readonly contextId: number,
  ) {}

  end() {
    this.ending.abort()
  }

  /** Calls a function in the page. It travels as text: it can use nothing from outside itself. */
  async run<A extends unknown[], R>(run: (...args: A) => R, ...args: A): Promise<Awaited<R>> {
    const { result } = await this.call(run, args, true)
    return result.value as Awaited<R>
  }

  /** The browser's handle of an object that the page holds for the host. */
  async held(id: number) {
    const { result } = await this.call((held: number) => window.__hostEntrance?.held(held), [id], false)
    return result.objectId
  }

  emit(topic: string, payload: unknown) {
    return this.tell('emit', topic, payload)
  }

  /** A page that has gone in the meantime needs no answer. */
  tell<K extends 'emit' | 'reply'>(name: K, ...args: Parameters<HostEntrance[K]>) {
    return this.run(
      (entry: K, values: unknown[]) => {
        const entrance = window.__hostEntrance as Record<K, (...values: unknown[]) => void> | undefined
        entrance?.[entry](...values)
      },
      name,
      args,
    ).catch(() => {})
  }

  private async call(run: (...args: never[]) => unknown, args: unknown[], returnByValue: boolean) {
    const reply = await this.page.send('Runtime.callFunctionOn', {
      functionDeclaration: inPage(run),
      arguments: args.map((value) => ({ value })),
      executionContextId: this.contextId,
      awaitPromise: true,
      userGesture: true,
      returnByValue,
    })
    const failure = reply.exceptionDetails
    if (failure) throw new Error(failure.exception?.description ?? failure.text)
    return reply
  }
}

/** The content of one window. */
export class Page {
  /** By the number of their script context. */
  readonly frames = new Map<number, Frame>()

  constructor(
    private readonly devTools: DevTools,
    readonly sessionId: string,
    readonly targetId: string,
    readonly openerId: string | undefined,
  ) {}

  /** Without a number: all of them. */
  endFrames(contextId?: number) {
    for (const [id, frame] of this.frames) {
      if (contextId !== undefined && id !== contextId) continue
      frame.end()
      this.frames.delete(id)
    }
  }

  send<M extends Parameters<DevTools['send']>[0]>(method: M, params?: Protocol.CommandParameters[M]) {
    return this.devTools.send(method, params, this.sessionId)
  }

  async openDevTools() {
    await this.devTools.send('Target.openDevTools', { targetId: this.targetId })
  }

  /** The window's own page; undefined while it shows something else than the application. */
  get main() {
    return [...this.frames.values()].find((frame) => frame.id === this.targetId)
  }
}

interface Reports {
  opened: (page: Page) => void
  closed: (page: Page) => void
  /** A page of the application calls the host. */
  called: (frame: Frame, call: string) => void
}

/** Follows all pages of the browser, and puts the bridge into those of the application. */
export class Pages {
  private readonly sessions = new Map<string, Page>()

  constructor(
    private readonly devTools: DevTools,
    private readonly origin: string,
    private readonly reports: Reports,
  ) {}

  get all() {
    return [...this.sessions.values()]
  }

  bySession(session: string) {
    return this.sessions.get(session)
  }

  /** Ends as soon as the first page can be served. */
  async follow(bridge: (...args: never[]) => void, constants: unknown) {
    const { devTools } = this
    const script = `(${inPage(bridge)})(${JSON.stringify(constants)})`

    const first = new Promise<void>((resolve) => {
      devTools.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
        if (targetInfo.type !== 'page') return
        const page = new Page(devTools, sessionId, targetInfo.targetId, targetInfo.openerId)
        this.sessions.set(sessionId, page)
        void this.setUp(page, script).then(() => {
          this.reports.opened(page)
          resolve()
        })
      })
    })
    devTools.on('Target.detachedFromTarget', ({ sessionId }) => {
      const page = this.sessions.get(sessionId)
      this.sessions.delete(sessionId)
      page?.endFrames()
      if (page) this.reports.closed(page)
    })
    void devTools.exited.then(() => this.all.forEach((page) => page.endFrames()))
    this.followFrames()
    this.reloadCrashed()

    await devTools.send('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'page' }],
    })
    await first
  }

  /** All commands leave at once: the page stands still until the last, and some answer only when it goes on. */
  private async setUp(page: Page, script: string) {
    await Promise.allSettled([
      page.send('Runtime.enable'),
      page.send('Runtime.addBinding', { name: '__hostCall' }),
      page.send('Page.enable'),
      page.send('Page.addScriptToEvaluateOnNewDocument', { source: script, runImmediately: true }),
      // Dates read as in China, also where the browser has no Chinese texts.
      page.send('Emulation.setLocaleOverride', { locale: 'zh-CN' }),
      // From the start: a page that is being embedded when this begins may never load.
      page.send('Target.setAutoAttach', {
        autoAttach: true,
        waitForDebuggerOnStart: false,
        flatten: true,
        filter: [{ type: 'iframe' }],
      }),
      page.send('Runtime.runIfWaitingForDebugger'),
    ])
  }

  /** Only pages of the application become frames, so nothing else is ever heard or spoken to. */
  private followFrames() {
    const { devTools, sessions, origin } = this
    devTools.on('Runtime.executionContextCreated', ({ context }, session) => {
      const page = sessions.get(session)
      const { isDefault, frameId } = context.auxData as unknown as { isDefault: boolean; frameId: string }
      if (!page || !isDefault || context.origin !== origin) return
      page.frames.set(context.id, new Frame(page, frameId, context.id))
    })
    devTools.on('Runtime.executionContextDestroyed', ({ executionContextId }, session) => {
      sessions.get(session)?.endFrames(executionContextId)
    })
    devTools.on('Runtime.executionContextsCleared', (_, session) => sessions.get(session)?.endFrames())
    devTools.on('Runtime.bindingCalled', ({ payload, executionContextId }, session) => {
      const frame = sessions.get(session)?.frames.get(executionContextId)
      if (frame) this.reports.called(frame, payload)
    })
    // The browser keeps what a page has logged for tools that may ask for it.
    devTools.on('Runtime.consoleAPICalled', (_, session) => {
      devTools.send('Runtime.releaseObjectGroup', { objectGroup: 'console' }, session).catch(() => {})
    })
  }

  /** One that crashes again waits, but isn't given up: nobody sees that the import window is dead. */
  private reloadCrashed() {
    const pause = 10_000
    const crashes = new Map<string, number>()
    this.devTools.on('Inspector.targetCrashed', (_, session) => {
      const page = this.sessions.get(session)
      if (!page) return
      page.endFrames()
      const isRepeated = Date.now() - (crashes.get(session) ?? 0) < pause
      crashes.set(session, Date.now())
      // its user may have loaded it anew by then
      const reload = () => void (page.main ?? page.send('Page.reload').catch(() => {}))
      setTimeout(reload, isRepeated ? pause : 0).unref()
    })
  }
}
