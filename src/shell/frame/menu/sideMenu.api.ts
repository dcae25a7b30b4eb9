import type { MenuGroup } from '@/common/menu'
import { callApi, get, requestStoreApi } from '@/core/request'

/** The user's menu. It comes again on every route change: a failure isn't worth a message. */
export const loadMenu = (loginType: string) =>
  callApi<MenuGroup[] | null>(requestStoreApi, get('sorvane/permissionList', { loginType }), { quiet: true })
