import { ok, refuse, type Call } from '../kernel/endpoint'

const lifetime = 5 * 60_000
/** After so many wrong ones a code is void: nobody finds it by trying, nor gets the next one any earlier. */
const guesses = 5
/**
 * The page lets nobody ask again within a minute, which begins there a moment earlier than here; nobody else is to flood a
 * phone either.
 */
const pause = 50_000
export const isMobile = (phone: unknown): phone is string => /^1[3-9]\d{9}$/.test(String(phone))
/** Whoever pays may have a phone of Taiwan, too. */
export const isPhone = (phone: unknown): phone is string => isMobile(phone) || /^09\d{8}$/.test(String(phone))

/** Refuses while the phone has only just got one, which still counts. */
export function sendTextCode({ collection, services }: Pick<Call, 'collection' | 'services'>, phone: string) {
  const codes = collection('textCodes')
  const wasJustSent = codes.where({ phone }).some(({ expires }) => expires - lifetime > Date.now() - pause)
  if (wasJustSent) return refuse('验证码刚刚已发送，请一分钟后再获取')
  const code = String(Math.floor(Math.random() * 1_000_000)).padStart(6, '0')
  codes.removeWhere({ phone })
  codes.insert({ phone, code, expires: Date.now() + lifetime, misses: 0 })
  services.tell(`短信验证码 ${phone}：${code}（5 分钟内有效）`)
  return ok(null, '验证码已发送')
}

/** Whether this is the code that the phone got last; a code serves once. */
export function takeTextCode({ collection }: Pick<Call, 'collection'>, phone: unknown, code: unknown): boolean {
  const codes = collection('textCodes')
  const sent = codes.where({ phone: String(phone) })[0]
  if (!sent || sent.misses === guesses) return false
  const isRight = sent.code === String(code)
  if (isRight) codes.remove(sent.id)
  else codes.patch(sent.id, { misses: sent.misses + 1 })
  return isRight && sent.expires >= Date.now()
}

export const wrongTextCode = () => refuse('验证码错误或已过期')
