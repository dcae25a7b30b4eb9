import { settings } from '@/core/settings'

const pingEvery = 10_000
const longestPause = 30_000

/** The push channel of one session. It holds the session token: never show or log it. */
export function reminderAddress(token: string): string {
  const address = new URL(`websocket/message/${token}`, new URL(settings.crmApiBaseUrl, location.href))
  address.protocol = address.protocol.replace('http', 'ws')
  return address.href
}

interface Listener {
  message: (text: string) => void
  /** The connection broke; it is being opened again. */
  lost: () => void
  /** The connection is back after it was lost. */
  regained: () => void
}

/**
 * Opens a socket and opens it again whenever it breaks: at once, then after growing pauses. A socket that the service
 * closes in good order stays closed. Returns what ends it.
 */
export function openReminderSocket(address: string, listener: Listener): () => void {
  let socket: WebSocket
  let attempts = 0
  let retry: ReturnType<typeof setTimeout> | undefined
  let ended = false

  function connect() {
    const own = new WebSocket(address)
    let ping: ReturnType<typeof setInterval> | undefined
    let failed = false
    socket = own
    own.addEventListener('open', () => {
      if (attempts) listener.regained()
      ping = setInterval(() => {
        attempts = 0 // it holds
        own.send('ping')
      }, pingEvery)
    })
    own.addEventListener('message', ({ data }) => listener.message(String(data)))
    own.addEventListener('error', () => (failed = true))
    own.addEventListener('close', ({ wasClean }) => {
      clearInterval(ping)
      if (ended || (wasClean && !failed)) return
      listener.lost()
      const pause = attempts ? Math.min(1000 * 2 ** (attempts - 1), longestPause) : 0
      attempts++
      retry = setTimeout(connect, pause)
    })
  }
  connect()

  return () => {
    ended = true
    clearTimeout(retry)
    socket.close()
  }
}
