import type { MenuGroup } from '@/core/menu'
import { callApi, requestStoreApi } from '@/core/request'

/** The user's menu. It comes again on every route change: a failure isn't worth a message. */
export const getMenu = (loginType: string) =>
  callApi<MenuGroup[] | null>(
    requestStoreApi,
    { url: 'sorvane/permissionList', method: 'get', getData: { loginType } },
    { quiet: true },
  )
