import type { MenuGroup } from '@/common/menu'
import { storeApi } from '@/core/request'

/** The user's menu. It comes again on every route change: a failure isn't worth a message. */
export const loadMenu = (loginType: string) =>
  storeApi.get<MenuGroup[]>('sorvane/permissionList', { loginType }, { quiet: true })
