import { Forwarder } from '../server/forward'
import type { DevTools } from './cdp'
import type { Frame, Pages } from './pages'

interface Watch {
  frame: Frame
  embeddedId: string
}

const documents = { patterns: [{ resourceType: 'Document' as const }] }

/**
 * Keeps the application in its windows: they have no address bar, so another page in its place could pass for it. And
 * reports where the pages embedded in iframes are about to go.
 */
export class Navigation {
  private readonly watches = new Map<string, Watch>()
  /** Sessions of windows that show the application at present. */
  private readonly own = new Set<string>()

  constructor(
    private readonly devTools: DevTools,
    pages: Pages,
    private readonly origin: string,
  ) {
    // Pages of other sites run in processes of their own, each with a session below that of the window.
    devTools.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
      if (/^(page|iframe)$/.test(targetInfo.type)) devTools.send('Fetch.enable', documents, sessionId).catch(() => {})
    })
    devTools.on('Target.detachedFromTarget', ({ sessionId }) => this.own.delete(sessionId))
    devTools.on('Page.frameNavigated', ({ frame }, session) => {
      if (frame.parentId) return
      if (this.isOwn(frame.url)) this.own.add(session)
      else this.own.delete(session)
    })
    devTools.on('Fetch.requestPaused', ({ requestId, request, frameId }, session) => {
      const takesWindow = pages.bySession(session)?.targetId === frameId && !this.isOwn(request.url)
      const isReported = this.report(frameId, request.url, takesWindow)
      const mayGo = !takesWindow || !(isReported || this.own.has(session))
      const answer = mayGo
        ? devTools.send('Fetch.continueRequest', { requestId }, session)
        : devTools.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' }, session)
      answer.catch(() => {}) // the page has gone in the meantime
      if (!mayGo && !isReported && request.method === 'GET') this.openBeside(request.url + (request.urlFragment ?? ''))
    })
  }

  async watch(frame: Frame, held: number, topic: string) {
    const { node } = await frame.page.send('DOM.describeNode', { objectId: await frame.held(held) })
    if (!node.frameId) throw new Error('only an iframe can be watched')
    this.watches.set(topic, { frame, embeddedId: node.frameId })
    frame.gone.addEventListener('abort', () => this.unwatch(topic))
  }

  unwatch(topic: string) {
    this.watches.delete(topic)
  }

  /**
   * Tells the watching pages. Sign-in pages leave by way of the whole window: that counts as the embedded page's own
   * navigation. True when somebody watches for it.
   */
  private report(frameId: string, address: string, takesWindow: boolean) {
    let isExpected = false
    for (const [topic, { frame, embeddedId }] of this.watches) {
      const isOfWindow = takesWindow && frameId === frame.page.targetId
      if (isOfWindow) isExpected = true
      if (isOfWindow || frameId === embeddedId) void frame.emit(topic, address)
    }
    return isExpected
  }

  /** What services answer under the application's address isn't the application. */
  private isOwn(address: string) {
    return address.startsWith(`${this.origin}/`) && !Forwarder.serviceOf(address.slice(this.origin.length))
  }

  /** In an ordinary window of the browser, which shows whose page it is. */
  private openBeside(url: string) {
    this.devTools.send('Target.createTarget', { url, newWindow: true }).catch(console.error)
  }
}
