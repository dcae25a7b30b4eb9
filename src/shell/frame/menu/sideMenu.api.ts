import { storeApi } from '@/common/apis'
import type { MenuGroup } from '@/common/menu'

/** The user's menu. It comes again on every route change: a failure isn't worth a message. */
export const loadMenu = (loginType: string) =>
  storeApi.get<MenuGroup[]>('sorvane/permissionList', { loginType }, { quiet: true })
