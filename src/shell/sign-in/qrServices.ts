import { onBeforeUnmount, onMounted } from 'vue'
import { settings } from '@/core/settings'
import { sessionText } from '@/core/storage'

/** Services whose apps scan a QR code to sign in. `state` begins what comes back with the code, and tells them apart. */
const services = {
  weChat: () => ({ page: settings.weChatQrPage, appid: settings.weChatAppId, state: 'wei', hash: 'wechat_redirect' }),
  dingTalk: () => ({ page: settings.dingTalkQrPage, appid: settings.dingTalkAppId, state: 'ding', hash: '' }),
}
export type QrService = keyof typeof services

/** The operator's page to which a service sends the browser after a scan. */
export const redirectPage = () => new URL(settings.qrRedirectPage, location.origin)

/**
 * What the next scan has to bring back. Anybody can lead a window to the client with a code of their own: whoever works in
 * it would then enter everything into a foreign account. Kept while the window itself is at the service.
 */
export const awaitedState = sessionText('qrState')

/** A service's page with a new QR code; no earlier one counts any more. */
export function openQrCode(service: QrService): string {
  const { page, appid, state: kind, hash } = services[service]()
  const state = kind + crypto.randomUUID().replaceAll('-', '')
  awaitedState.set(state)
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

/** What a service added to an address, if it belongs to the QR code that this window shows. It counts once. */
function takeScan(address: string): Scan | undefined {
  const [, code, state] = /\?code=(.*)&state=([^#&]*)/s.exec(address) ?? []
  if (!code || !state || state !== awaitedState.get()) return undefined
  awaitedState.remove()
  return { code, state }
}

/** A service may have sent the whole window to the client. */
export function takeArrivedScan(): Scan | undefined {
  const { search, pathname, hash } = location
  if (search.includes('code=')) history.replaceState(history.state, '', pathname + hash)
  return takeScan(search)
}

/**
 * Reports every scan that reaches the redirect page: the page posts its address, and the desktop host tells where a
 * frame is about to go. Give the latter to the returned function.
 */
export function useScans(found: (scan: Scan) => void) {
  function read(address: string) {
    const scan = address.startsWith(redirectPage().href) ? takeScan(address) : undefined
    if (scan) found(scan)
  }

  const listen = ({ origin, data }: MessageEvent<unknown>) => {
    if (origin === redirectPage().origin && typeof data === 'string') read(data)
  }
  onMounted(() => window.addEventListener('message', listen))
  onBeforeUnmount(() => window.removeEventListener('message', listen))
  return read
}
