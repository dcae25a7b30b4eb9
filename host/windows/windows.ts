import type { MessagesFromHost, WindowOrder } from '../../src/core/host/bridge'
import type { DevTools, Protocol } from './cdp'
import type { Frame, Page, Pages } from './pages'

interface NamedWindow {
  page: Page
  /** Opened out of sight, shown and hidden by messages, and there for as long as any other window. */
  isPanel: boolean
}

const mainWindow = 'main'
const patience = 10_000 // ms

/** The application's windows: one per name, and the rules by which they close. */
export class Windows {
  private readonly named = new Map<string, NamedWindow>()
  private readonly reloading = new Set<Page>()
  /** Pages that were asked to close, each with who wants to know whether it did. */
  private readonly asked = new Map<Page, (closed: boolean) => void>()
  /** Where pages are about to go, for the moment in which they may refuse. Any other is being closed. */
  private readonly leaving = new WeakMap<Page, MessagesFromHost['unloadRefused']>()
  /** The client starts with its main window; others that pages open by themselves have no name. */
  private reportOpened = (page: Page) => {
    this.named.set(mainWindow, { page, isPanel: false })
    this.reportOpened = () => {}
  }
  private opening: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly devTools: DevTools,
    private readonly pages: Pages,
  ) {
    devTools.on('Page.javascriptDialogOpening', ({ type, hasBrowserHandler }, session) => {
      if (type !== 'beforeunload' && hasBrowserHandler) return
      const page = pages.bySession(session)
      if (page) this.answerUnload(page).catch(() => {}) // the page has gone in the meantime
    })
    this.followWishes()
    devTools.on('Page.loadEventFired', (_, session) => {
      const page = pages.bySession(session)
      if (!page || !this.isPanel(page)) return
      this.reloading.delete(page)
      // Pages that nobody has touched may not refuse to close, and a call from here counts as a touch.
      // One that has gone on in the meantime loads again.
      page.main?.run(refuseToClose).catch(() => {})
    })
  }

  opened(page: Page) {
    this.reportOpened(page)
  }

  /** The last window that the user can see takes the others with it. */
  closed(page: Page) {
    this.asked.get(page)?.(true)
    this.asked.delete(page)
    for (const [name, window] of this.named) if (window.page === page) this.named.delete(name)
    if (this.pages.all.every((other) => this.isPanel(other))) this.devTools.send('Browser.close').catch(() => {})
  }

  /** One at a time: a new window is known by its opener only. */
  open(opener: Frame, order: WindowOrder) {
    const opening = this.opening.then(() => this.openNext(opener, order))
    this.opening = opening.catch(() => {})
    return opening
  }

  /** For a user who starts the client again; a main window closed in the meantime is opened again. */
  async showMain() {
    const main = this.named.get(mainWindow)
    if (main) return this.show(main.page)
    const opener = this.pages.all.map((page) => page.main).find((frame) => frame !== undefined)
    if (opener) await this.open(opener, { name: mainWindow, route: '#/' })
  }

  /** The page's own answer to whoever has asked it to close. */
  staysOpen(page: Page) {
    this.asked.get(page)?.(false)
    this.asked.delete(page)
  }

  /**
   * Closes every window that the user can see but the named one; false when a page has its reasons to stay. Where work is
   * unsaved, its user is asked first, however long that takes.
   */
  async closeOthers(name: string) {
    const others = this.pages.all.filter((page) => page !== this.named.get(name)?.page && !this.isPanel(page))
    const closing = others.map((page) => {
      const closed = new Promise<boolean>((resolve) => this.asked.set(page, resolve))
      page.send('Page.close').catch(() => {}) // gone already
      return closed
    })
    return (await Promise.all(closing)).every(Boolean)
  }

  async showPanels(visible: boolean) {
    const panels = [...this.named.values()].filter(({ isPanel }) => isPanel)
    await Promise.all(panels.map(({ page }) => (visible ? this.show(page) : this.setState(page, 'minimized'))))
  }

  /** The browser tells in one way of what a page's script began, in another of what the user did. */
  private followWishes() {
    const { devTools, pages, leaving } = this
    function note(session: string, frameId: string, kind?: string, address = '') {
      const page = pages.bySession(session)
      if (page?.targetId !== frameId) return
      if (!kind || /sameDocument/i.test(kind)) leaving.delete(page)
      else leaving.set(page, kind.startsWith('reload') ? { to: 'reload' } : { to: 'leave', address })
    }
    devTools.on('Page.frameRequestedNavigation', ({ frameId, reason, url, disposition }, session) => {
      if (disposition === 'currentTab') note(session, frameId, reason, url)
    })
    devTools.on('Page.frameStartedNavigating', ({ frameId, navigationType, url }, session) => {
      note(session, frameId, navigationType, url)
    })
    devTools.on('Page.frameStoppedLoading', ({ frameId }, session) => note(session, frameId))
  }

  private async openNext(opener: Frame, order: WindowOrder) {
    const known = this.named.get(order.name)
    if (known) return this.reuse(known.page, order)

    const { route, name, hidden = false, width = 1280, height = 720 } = order
    const page = await new Promise<Page>((resolve, reject) => {
      this.reportOpened = (opened) => opened.openerId === opener.page.targetId && resolve(opened)
      opener.run(openPopup, route, width, height).catch(reject)
      // one that its user forbids would hold up all later ones
      setTimeout(reject, patience, new Error('浏览器拦截了新窗口，请允许本页面打开窗口')).unref()
    })
    this.named.set(name, { page, isPanel: hidden })
    if (hidden) await this.setState(page, 'minimized')
  }

  private async reuse(page: Page, { route, reload, hidden }: WindowOrder) {
    await page.main?.run((hash) => void (window.location.hash = hash), route)
    if (reload) {
      if (this.isPanel(page)) this.reloading.add(page)
      await page.send('Page.reload')
    }
    if (!hidden) await this.show(page)
  }

  private async show(page: Page) {
    const { windowId, bounds } = await this.devTools.send('Browser.getWindowForTarget', { targetId: page.targetId })
    if (bounds.windowState === 'minimized') {
      await this.devTools.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } })
    }
    await this.devTools.send('Target.activateTarget', { targetId: page.targetId })
  }

  private async setState(page: Page, windowState: Protocol.Browser.WindowState) {
    const { windowId } = await this.devTools.send('Browser.getWindowForTarget', { targetId: page.targetId })
    await this.devTools.send('Browser.setWindowBounds', { windowId, bounds: { windowState } })
  }

  /**
   * A page that refuses to go has its reasons, such as running imports; the browser's question would only tempt the
   * user. It is told, and may ask in its own words. A panel goes out of sight instead.
   */
  private async answerUnload(page: Page) {
    const accept = this.reloading.has(page)
    const wish = this.leaving.get(page) ?? { to: 'close' }
    this.leaving.delete(page)
    await page.send('Page.handleJavaScriptDialog', { accept })
    if (accept) return
    if (this.isPanel(page)) await this.setState(page, 'minimized')
    else if (page.main) await page.main.emit('unloadRefused', wish)
    else this.staysOpen(page)
  }

  private isPanel(page: Page) {
    return [...this.named.values()].some((window) => window.page === page && window.isPanel)
  }
}

/** In the page: over its middle, without the opener's session. */
function openPopup(route: string, width: number, height: number) {
  const left = window.screenX + Math.max(0, (window.outerWidth - width) / 2)
  const top = window.screenY + Math.max(0, (window.outerHeight - height) / 2)
  window.open(`/${route}`, '_blank', `popup,noopener,width=${width},height=${height},left=${left},top=${top}`)
}

/** In the page. */
function refuseToClose() {
  window.addEventListener('beforeunload', (event) => event.preventDefault())
}
