import { randomUUID } from 'node:crypto'
import type { UserInfo } from '../../../src/common/session'
import { levels, type Clerk, type Store } from '../../common/organisation/records'
import { isVisitor, levelOf, rolesOf } from '../../common/organisation/rights'
import { imageServerOf } from '../../common/stages/imageServer'
import { ok, type Call, type Services } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { chatTokenOf, serviceAccount } from '../../messaging/chat/records'
import { noteDevice, type DeviceReport } from '../../organisation/stores/devices'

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

/** What the client keeps of whoever works in a store. */
export function userRecord(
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

/** Lets somebody into the given store, or else the one that employs them; visitors look around in the first. */
export function enter(call: Call<DeviceReport>, clerk: Readonly<Clerk>, wanted?: Store, from?: string) {
  const stores = call.collection('stores')
  const store = wanted ?? stores.find(clerk.storeId) ?? stores.all()[0]!
  if (!isVisitor(clerk)) noteDevice(call, store.id, clerk.name, call.body)
  return ok(openSession(call, call.services, clerk, store, from))
}
