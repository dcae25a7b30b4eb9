import { storeApi } from '@/common/apis'
import type { ChosenRegion } from '@/common/regions'
import type { UserInfo } from '@/common/session'
import type { CallResult } from '@/core/request'

/** The body of every sign-in by account. The request layer leaves out what is empty. */
export interface SignInRequest {
  sorvaneStudioVersion: string
  /** The network adapter's address. */
  device: string
  /** The account, or the mobile number for a sign-in by text message. */
  username: string
  password: string
  type: string
  identity: 1
  code: string
  isLoginLastStore: boolean
}

export const signInTypes = { password: '1', textMessage: '0' } as const

/** Reasons of a refusal that the sign-in acts on. */
export const refusals = { unboundIdentity: 23022, movedToEarlyAccess: 23029 }

const how = { fields: { code: 'number', errorCode: 'number' }, quiet: true } as const

export const signIn = (data: SignInRequest): Promise<CallResult<UserInfo>> => storeApi.post('user/login', data, how)

export const signInByQrCode = (code: string, byWeChat: boolean): Promise<CallResult<UserInfo>> =>
  storeApi.get('user/wxLogin', { code, loginType: byWeChat ? '0' : '1' }, how)

export interface LastStore {
  storeId: number | ''
  storeName: string
}

export const findLastStore = (data: SignInRequest): Promise<CallResult<LastStore | null>> =>
  storeApi.post('user/getLastStore', data, { quiet: true })

export const requestCode = (phone: string) => storeApi.get('sorvane/sms/sendMessage', { phone }, { okText: '发送成功' })

export interface SignUpRequest extends ChosenRegion {
  manageName: string
  telephone: string
  validCode: string
  operateType: number | ''
  storeName: string
}

export const registerStore = (data: SignUpRequest) => storeApi.post('sorvane/store/addFreeStore', data)

export const resetPassword = (account: { username: string; code: string; password: string }) =>
  storeApi.post('user/forgetPassword', { ...account, identity: 1 })
