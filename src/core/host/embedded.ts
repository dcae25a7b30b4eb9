import type { MessagesToEmbedded, MessagesToEmbedder, Payload } from './bridge'

interface Reports {
  /** The page has loaded; also after each further navigation. */
  ready?: () => void
  /** The page is about to go to this address. Reported inside the desktop host only. */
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
export function embedPage(frame: HTMLIFrameElement, reports: Reports) {
  const { ready, navigate, message } = reports
  const endings: (() => void)[] = []

  if (ready) {
    frame.addEventListener('load', ready)
    endings.push(() => frame.removeEventListener('load', ready))
  }
  if (navigate && window.desktopHost) endings.push(window.desktopHost.watchFrame(frame, navigate))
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
