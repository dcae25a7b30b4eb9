import { randomUUID } from 'node:crypto'
import type { UserInfo } from '../../src/core/session'
import { ok, refuse, route, type Services } from '../kernel/endpoint'
import { flagsOf, menu } from '../menu'
import type { Studio } from '../records'
import { hashPassword, type Clerk, type Store } from '../records/organisation'

/** Opens a session of the staff member in a store and returns the user record that the client keeps. */
export function openSession(
  { collection }: Studio,
  { imageServer }: Pick<Services, 'imageServer'>,
  clerk: Readonly<Clerk>,
  store: Readonly<Store>,
): UserInfo {
  const token = randomUUID()
  collection('sessions').insert({ token, clerkId: clerk.id, storeId: store.id })
  const role = collection('roles').find(clerk.roleId)!
  return {
    storeId: store.id,
    clerkId: clerk.id,
    clerkName: clerk.name,
    account: clerk.account,
    imgServer: imageServer,
    roleLevel: role.roleLevel,
    roleName: role.name,
    storeGroupId: store.storeGroupId,
    departmentId: clerk.departmentId,
    storeType: store.storeType,
    storeName: store.name,
    storePhone: store.phone,
    loginType: '2',
    headUrl: clerk.headUrl,
    logo: store.logoUrl,
    isSyncImg: 1,
    freeImport: 0,
    importCount: 0,
    selectScheduleStatus: 1,
    authorOrderTaking: 1,
    storeAttribute: 1,
    erpToken: token,
    universityToken: token,
    marketLoginInfo: { code: 0, token, isOffice: 0, userInfo: { isManage: role.roleLevel === 0 ? '0' : '1' } },
  }
}

export const sessionEndpoints = [
  route<{ username?: string; password?: string }>(
    'post',
    'user/login',
    (call) => {
      const { collection, body, services } = call
      const clerk = collection('clerks').where({ account: body.username ?? '', status: 1 })[0]
      if (!clerk || clerk.passwordHash !== hashPassword(body.password ?? '')) return refuse('账号或密码错误')
      return ok(openSession(call, services, clerk, collection('stores').find(clerk.storeId)!))
    },
    { open: true },
  ),
  route('get', 'sorvane/permissionList', () => ok(menu)),
  route('get', 'sorvane/permission/getPermissionCss', (call) => {
    const authPer = flagsOf(call, call.clerk)
    const hidden = Object.keys(authPer).filter((flag) => authPer[flag] === 0)
    return ok({ authPer, permissionCss: hidden.map((flag) => `.${flag}{display:none!important}`).join('') })
  }),
]
