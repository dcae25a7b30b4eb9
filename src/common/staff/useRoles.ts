import { storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { optionSource, reloadOptions, useOptions, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

/** A named set of rights. One of another store than the user's is a default role. */
export interface Role {
  id: number
  name: string
  remark: string
  storeId: number
  /** The store that it came from. */
  originStoreName: string
  createTime: string
  /** "SUPER_MANAGER" marks the super administrator's role. */
  perms: string | null
  /** How many of the store's staff have it. */
  count?: number
}

export const loadRoles = (query: PageRequest & { roleName?: string; storeId?: number }) =>
  storeApi.anyCode.post<Page<Role>>('sorvane/role/roleList', query)

const source = optionSource(async (storeId: number) => {
  const isOwn = storeId === signedInUser().storeId
  const page = await loadRoles({ pageNumber: 1, pageSize: 9999, ...(!isOwn && { storeId }) })
  return mapData(page, (found) => found?.content)
})

/** All roles that a store sees. Everybody shares them, and each newcomer has them fetched again. */
export function useRoles(storeId = signedInUser().storeId) {
  const roles = useOptions(source, storeId)
  if (!roles.loading) void roles.reload()
  return roles
}

/** Roles were added, changed or deleted. */
export const reloadRoles = () => reloadOptions(source)
