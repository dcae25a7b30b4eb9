import { desktopHost } from './desktopHost'

export type * from './bridge'
export { desktopHost } from './desktopHost'
export { embedPage, onEmbedderMessage, sendToEmbedder } from './embedded'

interface WindowOptions {
  width?: number
  height?: number
  /** Opened out of sight; only the desktop host can do so. */
  hidden?: boolean
  /** A window that is open already loads its page anew. */
  reload?: boolean
}

/** Opens a route such as "#/orderTaking" in a window of its own; one window per name. */
export async function openAppWindow(route: string, name: string, options: WindowOptions = {}) {
  const host = desktopHost()
  if (host) return host.openWindow({ route, name, ...options })
  const { width = 1280, height = 720 } = options
  const address = new URL(route, window.location.href).href
  if (!window.open(address, name, `popup,width=${width},height=${height}`)) {
    throw new Error('浏览器拦截了新窗口，请允许本页面打开窗口')
  }
}

/** Closes this window; a browser lets a page close only windows that a page opened. */
export async function closeAppWindow() {
  const host = desktopHost()
  if (host) await host.closeWindow()
  else window.close()
}

/** Saves a data or blob address as a file among the user's downloads. */
export function saveDownload(address: string, fileName: string) {
  const link = document.createElement('a')
  link.href = address
  link.download = fileName
  link.click()
}

/** The same for a file that the page holds. */
export function saveFile(file: Blob, fileName: string) {
  const address = URL.createObjectURL(file)
  saveDownload(address, fileName)
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
