import { storeApi } from '@/common/apis'
import type { UserInfo } from '@/common/session'
import type { CallResult } from '@/core/request'

/** Identities with which a staff member can sign in by QR code; empty texts where none is bound. */
export interface BoundIdentities {
  unionid: string
  nickName: string
  profilePicture: string
  dingUnionid: string
  dingName: string
}

export const loadIdentities = (clerkId: number): Promise<CallResult<BoundIdentities | null>> =>
  storeApi.get(`user/findByWxInfo/${clerkId}`)

/** Not the codes by which the sign-in tells the services apart. */
export const bindingTypes = { weChat: '1', dingTalk: '2' } as const

export interface Binding {
  username: string
  clerkId: number
  code: string
  type: (typeof bindingTypes)[keyof typeof bindingTypes]
}

export const bindIdentity = (data: Binding) => storeApi.post('user/binding', data, { quiet: true })

export const saveAccount = ({ account, headUrl, clerkId }: UserInfo) =>
  storeApi.post('sorvane/StoreClerk/saveUserInfo', { username: account, headUrl, userId: clerkId })
