import type { Hono } from 'hono'
import { defineWebSocketHelper, WSContext } from 'hono/ws'

interface PageEnd extends EventTarget {
  readyState: number
  receive?: (data: unknown) => void
  ended?: () => void
}

/** The service's end of a socket that never leaves the process. */
export const upgradeInProcess = defineWebSocketHelper((context, events) => {
  const { page } = context.env as { page: PageEnd }
  const socket = new WSContext({
    readyState: 1,
    send: (data) => queueMicrotask(() => page.dispatchEvent(new MessageEvent('message', { data }))),
    close: () => closePage(page, true),
  })
  page.receive = (data) => events.onMessage?.(new MessageEvent('message', { data }) as never, socket)
  page.ended = () => events.onClose?.(new Event('close') as CloseEvent, socket)
  queueMicrotask(() => {
    page.readyState = 1
    page.dispatchEvent(new Event('open'))
    events.onOpen?.(new Event('open'), socket)
  })
  return new Response(null, { status: 200 })
})

function closePage(page: PageEnd, wasClean: boolean) {
  if (page.readyState === 3) return
  page.readyState = 3
  page.ended?.()
  if (!wasClean) page.dispatchEvent(new Event('error'))
  page.dispatchEvent(Object.assign(new Event('close'), { wasClean }))
}

/** Takes the place of the page's `WebSocket`; `open` holds the sockets that the page has open. */
export function socketsInProcess(app: Hono) {
  const open = new Set<PageSocket>()

  class PageSocket extends EventTarget implements PageEnd {
    readyState = 0
    receive?: (data: unknown) => void
    ended?: () => void

    constructor(readonly url: string | URL) {
      super()
      open.add(this)
      this.addEventListener('close', () => open.delete(this))
      const request = String(url).replace(/^ws/, 'http')
      void Promise.resolve(app.request(request, {}, { page: this })).then(({ ok }) => ok || this.lose())
    }
    send(data: unknown) {
      queueMicrotask(() => this.receive?.(data))
    }
    close() {
      closePage(this, true)
    }
    /** The connection breaks. */
    lose() {
      closePage(this, false)
    }
  }
  return { open, PageSocket }
}
