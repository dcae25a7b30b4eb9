import type { DevTools } from './cdp'
import type { Frame } from './pages'

interface Watch {
  frame: Frame
  embeddedId: string
}

const documents = { patterns: [{ resourceType: 'Document' as const }] }

/** Reports where the pages embedded in iframes are about to go. */
export class EmbeddedPages {
  private readonly watches = new Map<string, Watch>()

  constructor(
    devTools: DevTools,
    private readonly origin: string,
  ) {
    // Pages of other sites run in processes of their own, each with a session below that of the window.
    devTools.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
      if (targetInfo.type === 'iframe') devTools.send('Fetch.enable', documents, sessionId).catch(() => {})
    })
    devTools.on('Fetch.requestPaused', ({ requestId, request, frameId }, session) => {
      const answer = this.mayGo(frameId, request.url)
        ? devTools.send('Fetch.continueRequest', { requestId }, session)
        : devTools.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' }, session)
      answer.catch(() => {}) // the page has gone in the meantime
    })
  }

  async watch(frame: Frame, held: number, topic: string) {
    const { node } = await frame.page.send('DOM.describeNode', { objectId: await frame.held(held) })
    if (!node.frameId) throw new Error('only an iframe can be watched')
    this.watches.set(topic, { frame, embeddedId: node.frameId })
    await frame.page.send('Fetch.enable', documents)
  }

  async unwatch(frame: Frame, topic: string) {
    this.watches.delete(topic)
    const isWatching = [...this.watches.values()].some((watch) => watch.frame.page === frame.page)
    if (!isWatching) await frame.page.send('Fetch.disable')
  }

  /**
   * Tells the watching pages. Sign-in pages leave by way of the whole window, which would take the application with
   * them: that counts as the embedded page's own navigation, and doesn't happen.
   */
  private mayGo(frameId: string, address: string) {
    const leavesApplication = !address.startsWith(`${this.origin}/`)
    let mayGo = true
    for (const [topic, { frame, embeddedId }] of this.watches) {
      const takesWindow = frameId === frame.page.targetId && leavesApplication
      if (takesWindow) mayGo = false
      if (takesWindow || frameId === embeddedId) void frame.emit(topic, address)
    }
    return mayGo
  }
}
