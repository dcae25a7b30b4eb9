import { ok, refuse, route } from '../kernel/endpoint'
import { hashPassword } from '../records/organisation'
import { storesOf } from './session'
import { takeTextCode, wrongTextCode } from './textCodes'

interface PasswordChange {
  account?: string
  password?: string
  newPassword?: string
  checkPassword?: string
  smsCode?: string
}

/** What the account menu asks for. */
export const headerEndpoints = [
  route('get', 'sorvane/StoreClerk/findUserStore/:clerkId', (call) => ok(storesOf(call, call.clerk).length)),
  route('get', 'sorvane/StoreClerk/findUserAllStore', (call) => {
    const { roleLevel } = call.collection('roles').find(call.clerk.roleId)!
    return ok(
      storesOf(call, call.clerk).map(({ id, name, storeType }) => ({
        storeId: id,
        storeName: name,
        storeType,
        roleLevel,
      })),
    )
  }),
  route<PasswordChange>('post', 'sorvane/StoreClerk/updatePwd', (call) => {
    const { collection, clerk, body } = call
    const { account, password = '', newPassword = '', checkPassword, smsCode } = body
    if (account !== clerk.account) return refuse('只能修改自己的密码')
    if (hashPassword(password) !== clerk.passwordHash) return refuse('原密码错误')
    if (newPassword !== checkPassword) return refuse('两次输入的新密码不一致')
    if (newPassword === password) return refuse('新密码不能与原密码相同')
    if (!takeTextCode(call, account, smsCode)) return wrongTextCode()
    collection('clerks').patch(clerk.id, { passwordHash: hashPassword(newPassword) })
    // whoever signed in with the old password has to sign in again
    collection('sessions').removeWhere({ clerkId: clerk.id })
    return ok()
  }),
]
