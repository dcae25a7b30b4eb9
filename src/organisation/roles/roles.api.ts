import { storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { StoreShare } from '@/common/sharing'
import type { Role } from '@/common/staff'
import { ask } from '@/core/feedback'
import { notSent, type CallResult } from '@/core/request'
import { idsOf } from './ticks'

/** A list, or a text with commas. */
type SentIds = string | (number | string)[] | null
type Ids = (number | string)[]

interface RoleFields {
  name: string
  remark: string
  permissionIds: Ids
}

interface RoleShare {
  storeIds: number[]
  roleIds: number[]
  /** 1 replaces roles of the same name in the other stores. */
  isCover: 0 | 1
  originStoreId: number
  originStoreName: string
}

export const loadRole = (id: number) =>
  storeApi.get<{ model: Pick<Role, 'name' | 'remark' | 'storeId'>; permissionIds: SentIds }>(`sorvane/role/edit/${id}`)
export const addRole = (role: RoleFields) => storeApi.post('sorvane/role/addRole', role)
export const updateRole = (roleId: number, role: RoleFields) =>
  storeApi.post('sorvane/role/update', { roleId, ...role })
export const deleteRole = (id: number) => storeApi.del(`sorvane/role/${id}`)
export const shareRoles = (share: RoleShare) => storeApi.post<StoreShare[] | null>('sorvane/role/sync', share)

export const loadStaffRights = (id: number, storeId: number) =>
  storeApi.anyCode.post<{ roleIds?: SentIds; permissionList?: SentIds }>('sorvane/StoreClerk/getStoreClerkPermission', {
    storeId,
    id,
  })
/** A group's stores may grant the same role different rights: `storeId` names another one than the user's. */
export const loadRightsOfRoles = (roleIds: Ids, storeId?: number) =>
  storeApi.anyCode.post<SentIds>('sorvane/StoreClerk/getUserPermissionIdsByRoleIds', { roleIds, storeId })

/** What somebody takes from themselves may be what opens this page, and nobody else in the store may be able to give it back. */
export async function mayLose(held: Ids, next: Ids) {
  const kept = new Set(next.map(String))
  const isLosing = held.some((id) => !kept.has(String(id)))
  return !isLosing || ask('您正在取消自己的权限，保存后可能没有人能恢复。确定保存吗？', { title: '友情提示' })
}

/** `permissionIdList` is all that the person holds, what the roles grant included; `held` is what it was. */
export async function saveStaffRights(
  rights: { id: number; storeId: number; roleIds: Ids; permissionIdList: Ids },
  held: Ids,
): Promise<CallResult<unknown>> {
  const isOwn = rights.id === signedInUser().clerkId
  if (isOwn && !(await mayLose(held, rights.permissionIdList))) return notSent
  return storeApi.post('sorvane/StoreClerk/setStoreClerkPermission', rights)
}

/** Gives somebody these roles with the rights that they bring. Whoever has them already keeps their own rights. */
export async function saveRoles(id: number, storeId: number, roleIds: Ids): Promise<CallResult<unknown>> {
  const held = await loadStaffRights(id, storeId)
  if (!held.ok || idsOf(held.data.roleIds).toSorted().join() === idsOf(roleIds).toSorted().join()) return held
  const rights = await loadRightsOfRoles(roleIds, storeId)
  if (!rights.ok) return rights
  return saveStaffRights(
    { id, storeId, roleIds, permissionIdList: idsOf(rights.data) },
    idsOf(held.data.permissionList),
  )
}
