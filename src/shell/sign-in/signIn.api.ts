import { callApi, requestStoreApi, type CallResult } from '@/core/request'
import type { UserInfo } from '@/core/session'
import type { ChosenRegion } from '@/core/fields'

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

export const signIn = (data: SignInRequest): Promise<CallResult<UserInfo>> =>
  callApi(requestStoreApi, { url: 'user/login', method: 'post', data }, { quiet: true })

export const signInByQrCode = (code: string, byWeChat: boolean): Promise<CallResult<UserInfo>> =>
  callApi(
    requestStoreApi,
    { url: 'user/wxLogin', method: 'get', getData: { code, loginType: byWeChat ? '0' : '1' } },
    { quiet: true },
  )

export interface LastStore {
  storeId: number | ''
  storeName: string
}

export const findLastStore = (data: SignInRequest): Promise<CallResult<LastStore | null>> =>
  callApi(requestStoreApi, { url: 'user/getLastStore', method: 'post', data }, { quiet: true })

export const sendMessage = (phone: string) =>
  callApi(
    requestStoreApi,
    { url: 'sorvane/sms/sendMessage', method: 'get', getData: { phone } },
    { okText: '发送成功' },
  )

export interface SignUpRequest extends ChosenRegion {
  manageName: string
  telephone: string
  validCode: string
  operateType: number | ''
  storeName: string
}

export const addFreeStore = (data: SignUpRequest) =>
  callApi(requestStoreApi, { url: 'sorvane/store/addFreeStore', method: 'post', data })

export const forgetPassword = (account: { username: string; code: string; password: string }) =>
  callApi(requestStoreApi, { url: 'user/forgetPassword', method: 'post', data: { ...account, identity: 1 } })
