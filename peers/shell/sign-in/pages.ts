import { html } from 'hono/html'
import QRCode from 'qrcode'
import { route } from '../../kernel/endpoint'
import { htmlPage } from '../../kernel/htmlPage'
import type { Identity } from './records'

const services: Record<string, string> = { wei: '微信', ding: '钉钉' }

/** What the QR services hand back: it names the identity and differs with every scan. */
const scanCode = ({ id }: Identity) => `${id}-${crypto.randomUUID().slice(0, 8)}`

/** In place of the QR sign-in pages of WeChat and DingTalk, with buttons for the phones that could scan. */
const qrPage = route('get', 'demo/qr/:service', 'open', async ({ collection, params, query, request }) => {
  const service = services[params.service ?? ''] ?? ''
  const back = URL.parse(query.redirect_uri ?? '', request.url)
  if (!service || !back || !back.protocol.startsWith('http')) return new Response(null, { status: 404 })
  const scanned = (identity: Identity) => {
    const address = new URL(back)
    address.search = String(new URLSearchParams({ code: scanCode(identity), state: query.state ?? '' }))
    return address.href
  }
  const picture = await QRCode.toDataURL(`${service}演示登录`, { margin: 1, width: 200 })
  return htmlPage(
    `${service}扫码登录`,
    html`<h1>${service}扫码登录</h1>
      <img src="${picture}" width="200" height="200" alt="二维码" />
      <p>演示环境不连接${service}，请选择一部手机代替扫码</p>
      ${collection('identities')
        .where({ service: params.service })
        .map((identity) => {
          const owner = collection('clerks').find(identity.clerkId)
          return html`<a href="${scanned(identity)}">${identity.name}${owner ? '' : '（未绑定账号）'}</a>`
        })}`,
  )
})

/** In place of the operator's redirect page: tells the window around it where the QR service led. */
const redirectPage = route('get', 'demo/qrReturn', 'open', ({ query }) =>
  htmlPage(
    '扫码登录',
    query.code
      ? html`<h1>扫码成功</h1>
          <p>正在登录…</p>
          <script>
            if (parent === window) location.replace('/' + location.search + '#/login')
            else parent.postMessage(location.href, location.origin)
          </script>`
      : html`<h1>二维码已失效</h1>
          <p>请关闭后重新打开</p>`,
  ),
)

const earlyAccessPage = route('get', 'sorvane_manage_micro/', 'open', () =>
  htmlPage(
    '抢先版',
    html`<h1>抢先版网页客户端</h1>
      <p>演示环境没有安装抢先版。</p>
      <a href="/">返回客户端</a>`,
  ),
)

export const signInPages = [qrPage, redirectPage, earlyAccessPage]
