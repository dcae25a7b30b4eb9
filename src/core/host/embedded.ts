import type { MessagesToEmbedded, MessagesToEmbedder, Payload } from './bridge'
import { desktopHost } from './desktopHost'

interface Reports {
  /** The page has loaded; also after each further navigation. */
  ready?: () => void
  /** The page, one of another site, is about to go to this address. Reported inside the desktop host only. */
  navigate?: (address: string) => void
  message?: (channel: keyof MessagesToEmbedder) => void
}

interface Envelope {
  embeddedChannel: string
  payload: unknown
}

const isEnvelope = (data: unknown): data is Envelope =>
  typeof data === 'object' && data !== null && 'embeddedChannel' in data

/** Follows the page shown in an iframe. Messages pass only between pages of the application itself. */
export function embedPage(frame: HTMLIFrameElement, { ready, navigate, message }: Reports) {
  const host = desktopHost()
  const endings: (() => void)[] = []

  if (ready) {
    frame.addEventListener('load', ready)
    endings.push(() => frame.removeEventListener('load', ready))
  }
  if (navigate && host) {
    endings.push(host.watchFrame(frame, navigate))
    // Sign-in pages leave by way of the whole window. Let them: the host keeps the window and reports the address.
    frame.sandbox.value = 'allow-scripts allow-same-origin allow-forms allow-popups allow-top-navigation'
    frame.setAttribute('src', frame.src) // the permission counts from the next navigation on
  }
  if (message) {
    const receive = ({ source, origin, data }: MessageEvent) => {
      if (source !== frame.contentWindow || origin !== window.location.origin || !isEnvelope(data)) return
      message(data.embeddedChannel as keyof MessagesToEmbedder)
    }
    window.addEventListener('message', receive)
    endings.push(() => window.removeEventListener('message', receive))
  }

  return {
    send<C extends keyof MessagesToEmbedded>(channel: C, ...[payload]: Payload<MessagesToEmbedded[C]>) {
      frame.contentWindow?.postMessage({ embeddedChannel: channel, payload }, window.location.origin)
    },
    stop() {
      for (const end of endings) end()
    },
  }
}

/** From an embedded page to the page that shows it. */
export function sendToEmbedder(channel: keyof MessagesToEmbedder) {
  if (window.parent === window) return
  window.parent.postMessage({ embeddedChannel: channel, payload: undefined }, window.location.origin)
}

/** In an embedded page: listens to the page that shows it. Returns what ends the listening. */
export function onEmbedderMessage<C extends keyof MessagesToEmbedded>(
  channel: C,
  listener: (payload: MessagesToEmbedded[C]) => void,
) {
  const receive = ({ source, origin, data }: MessageEvent) => {
    if (source !== window.parent || origin !== window.location.origin || !isEnvelope(data)) return
    if (data.embeddedChannel === channel) listener(data.payload as MessagesToEmbedded[C])
  }
  window.addEventListener('message', receive)
  return () => window.removeEventListener('message', receive)
}
