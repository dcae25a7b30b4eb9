import type { MenuGroup } from '@/common/menu'
import { callApi, get, storeApi, withLists } from '@/core/request'

/** The user's menu. It comes again on every route change: a failure isn't worth a message. */
export const loadMenu = async (loginType: string) =>
  withLists(await callApi<MenuGroup[]>(storeApi, get('sorvane/permissionList', { loginType }), { quiet: true }), 'list')
