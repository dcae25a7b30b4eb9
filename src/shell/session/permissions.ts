import { storeApi } from '@/common/apis'
import { addPermissionStyles, permissionRules } from '@/core/page'
import { sessionKey, storedRights } from '@/core/session'

interface Permissions {
  /** Nothing for somebody to whom no flag was given. */
  authPer: Record<string, number> | null
  permissionCss: string | null
}

/** Fetches what the user may do, which counts at once. Without an answer everything stays as it was. */
export async function refreshPermissions() {
  const session = sessionKey()
  const result = await storeApi.get<Permissions | null>('sorvane/permission/getPermissionCss', undefined, {
    quiet: true,
  })
  // the rights of one session are not those of the next
  if (!result.ok || !result.data || sessionKey() !== session) return
  const { authPer, permissionCss } = result.data
  const flags = Object.entries(authPer ?? {}).map(([flag, allowed]) => [flag.replace(/\s/g, ''), allowed])
  permissionRules.set(`<style>${permissionCss ?? ''}</style>`)
  storedRights.set(Object.fromEntries(flags))
  addPermissionStyles()
}
