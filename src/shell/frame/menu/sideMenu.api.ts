import type { MenuGroup } from '@/common/menu'
import { callApi, get, storeApi } from '@/core/request'

/** The user's menu. It comes again on every route change: a failure isn't worth a message. */
export const loadMenu = (loginType: string) =>
  callApi<MenuGroup[]>(storeApi, get('sorvane/permissionList', { loginType }), { quiet: true })
