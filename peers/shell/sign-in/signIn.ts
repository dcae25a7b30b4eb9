import { randomUUID } from 'node:crypto'
import { storesOf } from '../../common/organisation/access'
import { accountHolder, whoSignsInWith } from '../../common/organisation/accounts'
import { roleIds } from '../../common/organisation/defaultRoles'
import { isAtWork } from '../../common/organisation/presence'
import { blankClerk, hashPassword, type Clerk } from '../../common/organisation/records'
import { isMobile, sendTextCode, takeTextCode, wrongTextCode } from '../../common/textCodes'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { DeviceReport } from '../../organisation/stores/devices'
import { enter, signInOf } from './session'

const addVisitor = ({ collection }: Studio, account: string) =>
  collection('clerks').insert({
    ...blankClerk,
    storeId: 0,
    roleIds: [roleIds.门市],
    name: `用户${account.slice(-4)}`,
    account,
    createTime: momentText(),
  })

/** The store that someone worked in last, if they still may. */
function lastStoreOf(studio: Studio, clerk: Readonly<Clerk> | undefined) {
  const last = clerk && studio.collection('sessions').where({ clerkId: clerk.id }).at(-1)
  return last && storesOf(studio, clerk).find(({ id }) => id === last.storeId)
}

const disabled = () => refuse('该账号已禁用，请联系店长')

/** Has moved to the web client that gets new features first. */
const earlyAccessAccount = '13800000099'
const movedToEarlyAccess = 23029
const unboundIdentity = 23022

/** `type` of a sign-in without a password. */
const byTextMessage = '0'

interface SignIn extends DeviceReport {
  username?: string
  password?: string
  code?: string
  type?: string
  isLoginLastStore?: boolean
}

function signIn(call: Call<SignIn>) {
  const { username, password = '', code, type, isLoginLastStore } = call.body
  if (username === earlyAccessAccount) return refuse('该账号已升级到抢先版', { errorCode: movedToEarlyAccess })
  const clerk = whoSignsInWith(call, username)
  if (type === byTextMessage) {
    if (!isMobile(username) || !takeTextCode(call, username, code)) return wrongTextCode()
    if (!clerk && accountHolder(call, username)) return disabled()
    return enter(call, clerk ?? addVisitor(call, username))
  }
  if (!clerk || clerk.passwordHash !== hashPassword(password)) return refuse('账号或密码错误')
  return enter(call, clerk, isLoginLastStore ? lastStoreOf(call, clerk) : undefined)
}

export const signInEndpoints = [
  route('get', 'sorvane/sms/sendMessage', 'open', (call) => {
    const { phone } = call.query
    return isMobile(phone) ? sendTextCode(call, phone) : refuse('手机号不正确')
  }),
  route<SignIn>('post', 'user/login', 'open', signIn),
  route<SignIn>('post', 'user/getLastStore', 'open', (call) => {
    const store = lastStoreOf(call, whoSignsInWith(call, call.body.username))
    return ok(store && { storeId: store.id, storeName: store.name })
  }),
  route('post', 'user/logout', 'everybody', (call) => {
    const sessions = call.collection('sessions')
    const signIn = signInOf(call)
    // the records stay: they tell in which store the person worked last
    for (const session of sessions.all())
      if ((session.signIn ?? session.token) === signIn) sessions.patch(session.id, { token: randomUUID(), signIn: '' })
    return ok()
  }),
  route('get', 'user/wxLogin', 'open', (call) => {
    const { code = '', loginType } = call.query
    // the stand-in of the QR services begins its codes with the identity's number
    const identity = call.collection('identities').find(code.split('-')[0])
    if (!identity || identity.service !== (loginType === '0' ? 'wei' : 'ding'))
      return refuse('二维码已失效，请重新扫码')
    const clerk = call.collection('clerks').find(identity.clerkId)
    if (clerk && !isAtWork(clerk)) return disabled()
    return clerk ? enter(call, clerk) : refuse('暂无绑定账号', { errorCode: unboundIdentity })
  }),
]
