import axios from 'axios'
import { marketingToken } from '@/common/session'
import { settings } from '@/core/settings'

declare global {
  interface Window {
    /** Where marketing pages find their service. */
    SITE_CONFIG: { baseUrl: string }
  }
}

export function setSiteConfig() {
  window.SITE_CONFIG = { baseUrl: `${settings.openPlatformBaseUrl}renren-fast/` }
}

const client = axios.create({
  timeout: 30_000,
  withCredentials: true,
  headers: { 'Content-Type': 'application/json; charset=utf-8;application/msexcel' },
})
client.interceptors.request.use((config) => {
  const token = marketingToken.get()
  if (token) config.headers.set('token', token)
  return config
})

type Fields = Record<string, unknown>
const stamped = (fields: Fields, addTime: boolean) => (addTime ? { t: Date.now(), ...fields } : fields)

/** The marketing service's own client, with the helpers that build its addresses, query parameters and bodies. */
export const marketingClient = Object.assign(client, {
  addressOf: (path: string) => window.SITE_CONFIG.baseUrl + path,
  queryOf: (params: Fields = {}, addTime = true) => stamped(params, addTime),
  bodyOf(data: Fields = {}, addTime = true, kind: 'json' | 'form' = 'json') {
    const body = stamped(data, addTime)
    return kind === 'json' ? JSON.stringify(body) : formText(body)
  },
})

/** Form encoding with nested fields and list places in (encoded) brackets: a[b]=1&c[0]=2. */
function formText(fields: Fields): string {
  const pairs: string[] = []
  const add = (name: string, value: unknown) => {
    if (value === undefined) return
    if (value !== null && typeof value === 'object') {
      for (const [key, inner] of Object.entries(value)) add(`${name}[${key}]`, inner)
    } else {
      pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(String(value ?? ''))}`)
    }
  }
  for (const [name, value] of Object.entries(fields)) add(name, value)
  return pairs.join('&')
}
