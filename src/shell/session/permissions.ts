import { callApi, get, requestStoreApi } from '@/core/request'
import { localStore } from '@/core/storage'

interface Permissions {
  authPer: Record<string, number>
  permissionCss: string
}

/**
 * Fetches what the user may do. Screens read the flags when they are next created; the stylesheet counts from the next
 * start of the page. Without an answer everything stays as it was.
 */
export async function refreshPermissions() {
  const token = localStore.get('erpToken')
  const result = await callApi<Permissions>(requestStoreApi, get('sorvane/permission/getPermissionCss'), {
    quiet: true,
  })
  // the rights of one session are not those of the next
  if (!result.ok || localStore.get('erpToken') !== token) return
  const { authPer, permissionCss } = result.data
  const flags = Object.entries(authPer).map(([flag, allowed]) => [flag.replace(/\s/g, ''), allowed])
  localStore.set('permissionCss', `<style>${permissionCss}</style>`)
  localStore.set('authPer', Object.fromEntries(flags))
}
