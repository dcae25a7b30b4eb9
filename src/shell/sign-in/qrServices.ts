import { onBeforeUnmount, onMounted } from 'vue'
import { settings } from '@/core/settings'

/** Services whose apps scan a QR code to sign in. `state` comes back with the code and tells them apart. */
const services = {
  weChat: () => ({ page: settings.weChatQrPage, appid: settings.weChatAppId, state: 'wei', hash: 'wechat_redirect' }),
  dingTalk: () => ({ page: settings.dingTalkQrPage, appid: settings.dingTalkAppId, state: 'ding', hash: '' }),
}
export type QrService = keyof typeof services

/** The operator's page to which a service sends the browser after a scan. */
export const redirectPage = () => new URL(settings.qrRedirectPage, location.origin)

export function qrPageOf(service: QrService): string {
  const { page, appid, state, hash } = services[service]()
  const address = new URL(page, location.origin)
  const query = { appid, redirect_uri: redirectPage().href, response_type: 'code', scope: 'snsapi_login', state }
  for (const [name, value] of Object.entries(query)) address.searchParams.set(name, value)
  address.hash = hash
  return address.href
}

export interface Scan {
  /** As it stands in the address: percent-encoded. */
  code: string
  state: string
}

export const isWeChat = ({ state }: Scan) => state.startsWith('wei')

/** What a service added to an address. */
function scanIn(address: string): Scan | undefined {
  const [, code, state] = /\?code=(.*)&state=(.*)$/s.exec(address) ?? []
  return code && state !== undefined ? { code, state } : undefined
}

/** A service may have sent the whole window to the client. Its scan counts once. */
export function takeArrivedScan(): Scan | undefined {
  const arrived = scanIn(location.search)
  if (arrived) history.replaceState(history.state, '', location.pathname + location.hash)
  return arrived
}

/**
 * Reports every scan that reaches the redirect page: the page posts its address, and the desktop host tells where a
 * frame is about to go. Give the latter to the returned function.
 */
export function useScans(found: (scan: Scan) => void) {
  let lastCode = ''

  function read(address: string) {
    const scan = address.startsWith(redirectPage().href) ? scanIn(address) : undefined
    if (!scan || scan.code === lastCode) return // both ways may report the same one
    lastCode = scan.code
    found(scan)
  }

  const listen = ({ origin, data }: MessageEvent<unknown>) => {
    if (origin === redirectPage().origin && typeof data === 'string') read(data)
  }
  onMounted(() => window.addEventListener('message', listen))
  onBeforeUnmount(() => window.removeEventListener('message', listen))
  return read
}
