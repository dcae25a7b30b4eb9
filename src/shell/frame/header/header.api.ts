import { storeApi } from '@/common/apis'
import type { MenuItem } from '@/common/menu'

export const loadShortcuts = (loginType: string) =>
  storeApi.get<MenuItem[]>('sorvane/permissionList', { searchType: '4', loginType })

export const countStores = (clerkId: number) =>
  storeApi.anyCode.get<number>(`sorvane/StoreClerk/findUserStore/${clerkId}`, undefined, { quiet: true })

export interface PasswordForm {
  account: string
  password: string
  newPassword: string
  checkPassword: string
  smsCode: string
}

export const savePassword = (data: PasswordForm) => storeApi.post('sorvane/StoreClerk/updatePwd', data)
