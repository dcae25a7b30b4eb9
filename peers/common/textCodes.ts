import { ok, refuse, route, type Call } from '../kernel/endpoint'

const lifetime = 5 * 60_000
/** After so many wrong ones a code is void: nobody finds it by trying. */
const guesses = 5
/** The page lets nobody ask again earlier, and nobody else is to flood a phone either. */
const pause = 60_000
export const isMobile = (phone: unknown): phone is string => /^1[3-9]\d{9}$/.test(String(phone))

export function sendTextCode({ collection, services }: Pick<Call, 'collection' | 'services'>, phone: string) {
  const code = String(Math.floor(Math.random() * 1_000_000)).padStart(6, '0')
  collection('textCodes').removeWhere({ phone })
  collection('textCodes').insert({ phone, code, expires: Date.now() + lifetime, misses: 0 })
  services.tell(`短信验证码 ${phone}：${code}（5 分钟内有效）`)
}

/** Whether this is the code that the phone got last; a code serves once. */
export function takeTextCode({ collection }: Pick<Call, 'collection'>, phone: unknown, code: unknown): boolean {
  const codes = collection('textCodes')
  const sent = codes.where({ phone: String(phone) })[0]
  if (!sent) return false
  const isRight = sent.code === String(code)
  const misses = sent.misses + 1
  if (isRight || misses === guesses) codes.remove(sent.id)
  else codes.patch(sent.id, { misses })
  return isRight && sent.expires >= Date.now()
}

const wasJustSent = ({ collection }: Pick<Call, 'collection'>, phone: string) =>
  collection('textCodes')
    .where({ phone })
    .some(({ expires }) => expires - lifetime > Date.now() - pause)

export const wrongTextCode = () => refuse('验证码错误或已过期')

export const textCodeEndpoints = [
  route('get', 'sorvane/sms/sendMessage', 'open', (call) => {
    const { phone } = call.query
    if (!isMobile(phone)) return refuse('手机号不正确')
    if (wasJustSent(call, phone)) return refuse('验证码刚刚已发送，请一分钟后再获取')
    sendTextCode(call, phone)
    return ok(null, '验证码已发送')
  }),
]
