import { storesOf } from '../common/organisation/access'
import { whoSignsInWith } from '../common/organisation/accounts'
import { hashPassword } from '../common/organisation/records'
import { levelOf } from '../common/organisation/rights'
import { takeTextCode, wrongTextCode } from '../common/textCodes'
import { picture } from '../demo-files'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { openSession, signInOf } from './sign-in/session'

/** Services of identities by the type of a binding. */
const bindingTypes: Record<string, string> = { 1: 'wei', 2: 'ding' }

interface Binding {
  username?: string
  clerkId?: number
  code?: string
  type?: string
}

interface PasswordChange {
  account?: string
  password?: string
  newPassword?: string
  checkPassword?: string
  smsCode?: string
}

const boundIdentity = ({ collection, clerk }: Call<unknown>, service: string) =>
  collection('identities').where({ clerkId: clerk.id, service })[0]

/** The user's own account: stores, password, identities for the sign-in by QR code, the marketing service. */
export const accountEndpoints = [
  route('get', 'sorvane/StoreClerk/findUserStore/:clerkId', 'everybody', (call) =>
    ok(storesOf(call, call.clerk).length),
  ),
  route('get', 'sorvane/StoreClerk/findUserAllStore', 'everybody', (call) => {
    const roleLevel = levelOf(call, call.clerk)
    return ok(
      storesOf(call, call.clerk).map(({ id, name, storeType }) => ({
        storeId: id,
        storeName: name,
        storeType,
        roleLevel,
      })),
    )
  }),
  route<PasswordChange>('post', 'sorvane/StoreClerk/updatePwd', 'everybody', (call) => {
    const { collection, clerk, body } = call
    const { account, password = '', newPassword = '', checkPassword, smsCode } = body
    if (account !== clerk.account) return refuse('只能修改自己的密码')
    if (hashPassword(password) !== clerk.passwordHash) return refuse('原密码错误')
    if (!newPassword) return refuse('请输入新密码')
    if (newPassword !== checkPassword) return refuse('两次输入的新密码不一致')
    if (newPassword === password) return refuse('新密码不能与原密码相同')
    if (!takeTextCode(call, account, smsCode)) return wrongTextCode()
    collection('clerks').patch(clerk.id, { passwordHash: hashPassword(newPassword) })
    // whoever signed in with the old password has to sign in again
    collection('sessions').removeWhere({ clerkId: clerk.id })
    return ok()
  }),

  route('get', 'user/findByWxInfo/:clerkId', 'everybody', (call) => {
    if (Number(call.params.clerkId) !== call.clerk.id) return refuse('只能查看自己的绑定信息')
    const weChat = boundIdentity(call, 'wei')
    const dingTalk = boundIdentity(call, 'ding')
    if (!weChat && !dingTalk) return ok()
    return ok({
      unionid: weChat ? `wei-${weChat.id}` : '',
      nickName: weChat?.name ?? '',
      profilePicture: weChat ? weChat.picture || picture('child') : '',
      dingUnionid: dingTalk ? `ding-${dingTalk.id}` : '',
      dingName: dingTalk?.name ?? '',
    })
  }),
  route<Binding>('post', 'user/binding', 'everybody', (call) => {
    const { collection, clerk, body } = call
    const { username, clerkId, code = '', type = '' } = body
    if (username !== clerk.account || clerkId !== clerk.id) return refuse('只能绑定自己的账号')
    const identity = collection('identities').find(code.split('-')[0])
    if (!identity || identity.service !== bindingTypes[type]) return refuse('二维码已失效，请重新扫码')
    if (identity.clerkId === clerk.id) return ok()
    if (identity.clerkId) return refuse(`${identity.name}已绑定其他账号`)
    if (boundIdentity(call, identity.service)) return refuse('您的账号已绑定过，不能再绑定一个')
    collection('identities').patch(identity.id, { clerkId: clerk.id })
    return ok()
  }),
  route<{ headUrl?: string }>('post', 'sorvane/StoreClerk/saveUserInfo', 'everybody', ({ collection, clerk, body }) => {
    collection('clerks').patch(clerk.id, { headUrl: body.headUrl ?? '' })
    return ok()
  }),
  // the demo's staff have the same account there
  route<{ username?: string; password?: string }>('post', 'sorvane/bindMarket', 'everybody', (call) => {
    const { username = '', password = '' } = call.body
    const clerk = whoSignsInWith(call, username)
    if (!clerk || clerk.passwordHash !== hashPassword(password)) return refuse('账号或密码不正确')
    // the rights that it brings count in stores where that person works
    const stores = storesOf(call, clerk)
    const store = stores.find(({ id }) => id === call.store.id) ?? stores[0]
    if (!store) return refuse('该账号还没有门店')
    return ok(openSession(call, call.services, clerk, store, signInOf(call)).marketLoginInfo)
  }),
]
