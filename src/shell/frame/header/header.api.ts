import type { MenuItem } from '@/common/menu'
import { callApi, get, post, storeApi } from '@/core/request'

export const loadShortcuts = (loginType: string) =>
  callApi<MenuItem[]>(storeApi, get('sorvane/permissionList', { searchType: '4', loginType }))

export const countStores = (clerkId: number) =>
  callApi<number>(storeApi, get(`sorvane/StoreClerk/findUserStore/${clerkId}`), { quiet: true })

export interface PasswordForm {
  account: string
  password: string
  newPassword: string
  checkPassword: string
  smsCode: string
}

export const savePassword = (data: PasswordForm) => callApi(storeApi, post('sorvane/StoreClerk/updatePwd', data))
