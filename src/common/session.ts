import { storedIdentity } from '@/core/session'
import { localText, type Stored } from '@/core/storage'

/** The marketing part of a sign-in; `code` 500 means there is none. */
export interface MarketLoginInfo {
  code?: number
  token: string
  isOffice: unknown
  userInfo: { isManage: string }
}

/** The signed-in user in the current store, as the store service sends it. Replaced whole, never merged. */
export interface UserInfo {
  id?: number
  storeId: number
  clerkId: number
  clerkName: string
  account: string
  /** Host and port of the studio's image server; empty when the store has none. */
  imgServer: string
  roleLevel: number
  roleName: string
  storeGroupId: number
  departmentId: number
  storeType: number
  storeName: string
  storePhone: string
  /** "2" is a user of a store; any other value a user who has no enterprise yet. Not every service writes it as a text. */
  loginType: string
  headUrl: string | null
  logo: string | null
  isSyncImg: number
  freeImport: number
  importCount: number
  selectScheduleStatus: number
  authorOrderTaking: number
  storeAttribute: number
  erpToken: string
  universityToken?: string
  touristsToken?: string
  deviceNumber?: unknown
  marketLoginInfo?: MarketLoginInfo
  /** The user's own account at the chat service, and the customer service's that they write to. */
  easeToken?: string | number
  serviceName?: string
  service?: { serverId: string | number }
}

export const storedUser = storedIdentity as Stored<UserInfo>
export const marketingToken = localText('marketToken')
export const universityToken = localText('universityToken')

export const userInfo = () => storedUser.get()

/** For screens inside the main frame, which is never shown without a signed-in user. */
export function signedInUser(): UserInfo {
  const user = userInfo()
  if (!user) throw new Error('nobody is signed in')
  return user
}

export const isStoreUser = () => Number(userInfo()?.loginType) === 2

/** The same person in the same store, whatever the session. */
export const isSamePlace = (one: UserInfo | undefined, other: UserInfo) =>
  one?.account === other.account && one.storeId === other.storeId
