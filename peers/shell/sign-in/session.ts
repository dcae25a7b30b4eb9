import { randomUUID } from 'node:crypto'
import type { UserInfo } from '../../../src/core/session'
import { picture, type Motif } from '../../demo-files'
import { ok, refuse, route, type Call, type Services } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { accountHolder, whoSignsInWith } from '../../common/organisation/accounts'
import { isLeader, storesOf } from '../../common/organisation/access'
import { isAtWork } from '../../common/organisation/presence'
import { roleIds } from '../../common/organisation/defaultRoles'
import {
  flagsOf,
  hidingRules,
  isVisitor,
  levelOf,
  menuOf,
  rolesOf,
  shortcutsOf,
} from '../../common/organisation/rights'
import type { Studio } from '../../kernel/records'
import {
  blankClerk,
  hashPassword,
  levels,
  type Clerk,
  type Store,
  type StoreGroup,
} from '../../common/organisation/records'
import { imageServerOf } from '../../common/stages/imageServer'
import { chatTokenOf, serviceAccount } from '../../messaging/chat/records'
import { noteDevice, type DeviceReport } from '../../organisation/stores/devices'
import { isMobile, takeTextCode, wrongTextCode } from '../../common/textCodes'

/** The sign-in behind a call: all sessions that follow from it end together. */
export const signInOf = ({ collection, token }: Pick<Call, 'collection' | 'token'>) =>
  collection('sessions').where({ token })[0]?.signIn ?? token

/** Opens a session of the staff member in a store and returns the user record that the client keeps. */
export function openSession(
  studio: Studio,
  services: Pick<Services, 'imageServer'>,
  clerk: Readonly<Clerk>,
  store: Readonly<Store>,
  signIn?: string,
): UserInfo {
  const token = randomUUID()
  studio.collection('sessions').insert({ token, clerkId: clerk.id, storeId: store.id, signIn })
  return userRecord(studio, services, clerk, store, token)
}

function userRecord(
  studio: Studio,
  { imageServer }: Pick<Services, 'imageServer'>,
  clerk: Readonly<Clerk>,
  store: Readonly<Store>,
  token: string,
): UserInfo {
  const roleLevel = levelOf(studio, clerk)
  const server = store.hasImageServer ? imageServerOf(studio, store.id).setup : undefined
  const user: UserInfo = {
    storeId: store.id,
    clerkId: clerk.id,
    clerkName: clerk.name,
    account: clerk.account,
    imgServer: server ? server.imgServer || imageServer : '',
    roleLevel,
    roleName: rolesOf(studio, clerk)[0]?.name ?? '',
    storeGroupId: store.storeGroupId,
    departmentId: clerk.departmentId,
    storeType: store.storeType,
    storeName: store.name,
    storePhone: store.telephone, // text-message codes go to it, which the customer service's landline can't get
    loginType: '2',
    headUrl: clerk.headUrl,
    logo: store.logoUrl,
    isSyncImg: 1,
    freeImport: Number(server !== undefined),
    importCount: server?.importCount ?? 0,
    selectScheduleStatus: 1,
    authorOrderTaking: store.isActivedOrderSystem,
    storeAttribute: store.storeAttribute,
    erpToken: token,
    universityToken: token,
    easeToken: chatTokenOf(studio, clerk.id),
    ...(roleLevel > levels.platformStaff && {
      serviceName: serviceAccount.serviceName,
      service: { serverId: serviceAccount.serverId },
    }),
    marketLoginInfo: {
      code: 0,
      token,
      isOffice: 0,
      userInfo: { isManage: roleLevel <= levels.platformStaff ? '0' : '1' },
    },
  }
  if (!isVisitor(clerk)) return user
  return { ...user, loginType: '1', storeId: 0, storeGroupId: 0, storeName: '', touristsToken: token }
}

const addVisitor = ({ collection }: Studio, account: string) =>
  collection('clerks').insert({
    ...blankClerk,
    storeId: 0,
    roleIds: [roleIds.门市],
    name: `用户${account.slice(-4)}`,
    account,
    createTime: momentText(),
  })

/** The store that someone worked in last. */
function lastStoreOf(studio: Studio, clerk: Readonly<Clerk> | undefined) {
  const last = clerk && studio.collection('sessions').where({ clerkId: clerk.id }).at(-1)
  return last && storesOf(studio, clerk).find(({ id }) => id === last.storeId)
}

/** Into the given store, or else the one that employs the person; visitors look around in the first. */
function enter(call: Call<DeviceReport>, clerk: Readonly<Clerk>, wanted?: Store, from?: string) {
  const stores = call.collection('stores')
  const store = wanted ?? stores.find(clerk.storeId) ?? stores.all()[0]!
  if (!isVisitor(clerk)) noteDevice(call, store.id, clerk.name, call.body)
  return ok(openSession(call, call.services, clerk, store, from))
}

const disabled = () => refuse('该账号已禁用，请联系店长')

/** Has moved to the web client that gets new features first. */
const earlyAccessAccount = '13800000099'
const movedToEarlyAccess = 23029
const unboundIdentity = 23022

interface SignIn extends DeviceReport {
  username?: string
  password?: string
  code?: string
  /** "1" by password, "0" by text-message code. */
  type?: string
  isLoginLastStore?: boolean
}

function signIn(call: Call<SignIn>) {
  const { username, password = '', code, type, isLoginLastStore } = call.body
  if (username === earlyAccessAccount) return refuse('该账号已升级到抢先版', { errorCode: movedToEarlyAccess })
  const clerk = whoSignsInWith(call, username)
  if (type === '0') {
    if (!isMobile(username) || !takeTextCode(call, username, code)) return wrongTextCode()
    if (!clerk && accountHolder(call, username)) return disabled()
    return enter(call, clerk ?? addVisitor(call, username))
  }
  if (!clerk || clerk.passwordHash !== hashPassword(password)) return refuse('账号或密码错误')
  return enter(call, clerk, isLoginLastStore ? lastStoreOf(call, clerk) : undefined)
}

/** A store group or a store to choose from. */
const card = ({ id, name, managerName, logoUrl, createTime }: Readonly<StoreGroup>, motif: Motif) => ({
  id,
  name,
  managerName,
  logoUrl: logoUrl || picture(motif),
  createTime,
})
const storeMotifs: Motif[] = ['child', 'couple', 'camera']

/** `searchType` of the header's shortcuts. */
const forHeader = '4'

export const sessionEndpoints = [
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
  route('get', 'user/getGroupStoreList', 'everybody', (call) => {
    const groups = call.collection('storeGroups').where({ id: call.store.storeGroupId })
    return ok({
      groupList: isLeader(call, call.clerk) ? groups.map((group) => card(group, 'family')) : [],
      storeList: storesOf(call, call.clerk).map((store) => card(store, storeMotifs[store.storeType] ?? 'camera')),
    })
  }),
  route('get', 'sorvane/StoreClerk/switchBusiness', 'everybody', (call) => {
    const { userId, storeId } = call.query
    const store = storesOf(call, call.clerk).find(({ id }) => id === Number(storeId))
    if (!store || Number(userId) !== call.clerk.id) return refuse('您没有进入该门店的权限')
    return enter(call, call.clerk, store, signInOf(call))
  }),
  // the record as it is now: rights and addresses may have changed since the sign-in
  route('get', 'user/refreshUserInfo', 'everybody', (call) =>
    ok(userRecord(call, call.services, call.clerk, call.store, call.token)),
  ),
  route('get', 'sorvane/permissionList', 'everybody', (call) =>
    ok((call.query.searchType === forHeader ? shortcutsOf : menuOf)(call, call.clerk, call.store.id)),
  ),
  route('get', 'sorvane/permission/getPermissionCss', 'everybody', (call) => {
    const authPer = flagsOf(call, call.clerk, call.store.id)
    return ok({ authPer, permissionCss: hidingRules(call, authPer) })
  }),
]
